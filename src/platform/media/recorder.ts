import { Mp3Encoder } from '@breezystack/lamejs'
import { PhoneError } from '../errors'
import { openMedia } from '../system/questions'
import hearing from './hearing.js?url&no-inline'

/** These values are good enough for speech. */
const RATE = 44_100
const KBPS = 64

/** In ms. */
const TIMEOUT = 5000

/** Starts a recording of any length, which is encoded as it goes. If `left` aborts before `stop`, it is dropped. */
export async function listen(left?: AbortSignal) {
  const sound = await openMedia({ audio: true }).catch(({ message }: Error) => {
    throw new PhoneError('microphone', message)
  })
  if (!sound) throw new PhoneError('unavailable', 'microphone')
  const context = new AudioContext({ sampleRate: RATE })
  // Some phones start it only when asked, and a phone call interrupts it.
  const wake = () => void context.resume().catch(() => {})
  context.onstatechange = wake
  wake()
  const end = async () => {
    sound.getTracks().forEach(track => track.stop())
    if (context.state !== 'closed') await context.close()
  }
  left?.addEventListener('abort', end, { once: true })
  if (left?.aborted) end()

  const encoder = new Mp3Encoder(1, RATE, KBPS)
  const parts: BlobPart[] = []
  const keep = (encoded: ArrayLike<number>) => parts.push(new Uint8Array(encoded))
  try {
    await context.audioWorklet.addModule(hearing)
    await hears(context, sound, levels => keep(encoder.encodeBuffer(levels)))
  } catch (fault) {
    end()
    throw fault
  }

  return {
    async stop() {
      await end()
      keep(encoder.flush())
      return new File(parts, 'recording.mp3', { type: 'audio/mpeg' })
    },
  }
}

/** Settles when the recording has really begun, so that the first word isn't lost. */
const hears = (context: AudioContext, sound: MediaStream, take: (levels: Int16Array) => void) =>
  new Promise<void>((resolve, reject) => {
    const ear = new AudioWorkletNode(context, 'hearing', { channelCount: 1, channelCountMode: 'explicit' })
    ear.port.onmessage = ({ data }) => {
      take(data)
      resolve()
    }
    // Some browsers run a node only if it is connected to an output. This one outputs silence.
    context.createMediaStreamSource(sound).connect(ear).connect(context.destination)
    setTimeout(() => reject(new PhoneError('microphone')), TIMEOUT)
  })
