import { Mp3Encoder } from '@breezystack/lamejs'
import { PhoneError } from '../errors'
import { openMedia } from '../system/questions'

/** These values are good enough for speech. */
const RATE = 44_100
const KBPS = 64

/** Starts recording. An unfinished recording is dropped when its page closes. */
export async function listen(left?: AbortSignal) {
  const sound = await openMedia({ audio: true }).catch(({ message }: Error) => {
    throw new PhoneError('microphone', message)
  })
  if (!sound) throw new PhoneError('unavailable', 'microphone')
  const recorder = new MediaRecorder(sound)
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  const ended = new Promise<void>(resolve => (recorder.onstop = () => resolve()))
  const end = () => {
    if (recorder.state !== 'inactive') recorder.stop()
    sound.getTracks().forEach(track => track.stop())
  }
  left?.addEventListener('abort', end, { once: true })
  if (left?.aborted) end()
  await hears(recorder).catch(fault => {
    end()
    throw fault
  })

  return {
    async stop() {
      end()
      await ended
      return toMp3(new Blob(parts))
    },
  }
}

/** In ms. */
const PATIENCE = 5000

/** Settles when the recording has really begun, so that the first word isn't lost. */
const hears = (recorder: MediaRecorder) =>
  new Promise<void>((resolve, reject) => {
    recorder.onstart = () => resolve()
    setTimeout(() => reject(new PhoneError('microphone')), PATIENCE)
    recorder.start()
  })

/** Encodes one second at a time, so that the page stays responsive. */
async function toMp3(recorded: Blob) {
  // Decoding also converts the sound to this rate.
  const sound = await new OfflineAudioContext(1, 1, RATE).decodeAudioData(await recorded.arrayBuffer()).catch(() => {
    throw new PhoneError('unreadable')
  })
  const levels = Int16Array.from(sound.getChannelData(0), level => Math.max(-1, Math.min(1, level)) * 0x7fff)
  const encoder = new Mp3Encoder(1, RATE, KBPS)
  const parts: BlobPart[] = []
  for (let start = 0; start < levels.length; start += RATE) {
    parts.push(new Uint8Array(encoder.encodeBuffer(levels.subarray(start, start + RATE))))
    await new Promise(resolve => setTimeout(resolve))
  }
  parts.push(new Uint8Array(encoder.flush()))
  return new File(parts, 'recording.mp3', { type: 'audio/mpeg' })
}
