import { Mp3Encoder } from '@breezystack/lamejs'
import { PhoneError } from '../errors'
import { openMedia } from '../system/questions'
import workletAddress from './hearing.js?url&no-inline'

/** Samples per second. This and the bit rate are good enough for speech. */
const SAMPLE_RATE = 44_100
/** In kbit/s. */
const BIT_RATE = 64

/** In ms: how long the microphone may take to deliver its first samples. */
const TIMEOUT = 5000

/** Starts a recording, which is encoded while it runs. If `signal` aborts before `stop` is called, the recording is dropped. */
export async function startRecording(signal?: AbortSignal) {
  const microphone = await openMedia({ audio: true }).catch(({ message }: Error) => {
    throw new PhoneError('microphone', message)
  })
  if (!microphone) throw new PhoneError('unavailable', 'microphone')
  const context = new AudioContext({ sampleRate: SAMPLE_RATE })
  // Some phones start an audio context only when asked, and a phone call suspends it.
  const resume = () => void context.resume().catch(() => {})
  context.onstatechange = resume
  resume()
  const end = async () => {
    microphone.getTracks().forEach(track => track.stop())
    if (context.state !== 'closed') await context.close()
  }
  signal?.addEventListener('abort', end, { once: true })
  if (signal?.aborted) end()

  const encoder = new Mp3Encoder(1, SAMPLE_RATE, BIT_RATE)
  const parts: BlobPart[] = []
  const addPart = (encoded: ArrayLike<number>) => parts.push(new Uint8Array(encoded))
  try {
    await context.audioWorklet.addModule(workletAddress)
    await startHearing(context, microphone, samples => addPart(encoder.encodeBuffer(samples)))
  } catch (fault) {
    end()
    throw fault
  }

  return {
    async stop() {
      await end()
      addPart(encoder.flush())
      return new File(parts, 'recording.mp3', { type: 'audio/mpeg' })
    },
  }
}

/** Passes on what the microphone hears. Settles when the first samples have arrived, so that the user's first word isn't lost. */
const startHearing = (context: AudioContext, microphone: MediaStream, onSamples: (samples: Int16Array) => void) =>
  new Promise<void>((resolve, reject) => {
    const node = new AudioWorkletNode(context, 'hearing', { channelCount: 1, channelCountMode: 'explicit' })
    node.port.onmessage = ({ data }) => {
      onSamples(data)
      resolve()
    }
    // Some browsers run a node only if it is connected to the speaker. This one plays silence.
    context.createMediaStreamSource(microphone).connect(node).connect(context.destination)
    setTimeout(() => reject(new PhoneError('microphone')), TIMEOUT)
  })
