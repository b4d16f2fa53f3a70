import { capture, type Fault, type Kind } from './capture'

export interface Encoding {
  width: number
  height: number
  frameRate: number
  /** In kbit/s. */
  bitrate: number
}

/** Opens the microphone for a call, and the camera for a video call. `started` is called with each track that begins to run. */
export function openDevices(
  video: boolean,
  { width, height, frameRate }: Encoding,
  started: (track: MediaStreamTrack) => void,
  failed: (fault: Fault) => void,
) {
  const stream = new MediaStream()
  const wanted = new Set<Kind>(video ? ['audio', 'video'] : ['audio'])
  const opening = new Set<Kind>()
  let front = true

  async function open(kind: Kind) {
    opening.add(kind)
    const picture = { width, height, frameRate, facingMode: front ? 'user' : 'environment' }
    try {
      const track = await capture(kind, kind === 'video' ? picture : {})
      if (!wanted.has(kind)) return track.stop()
      stream.addTrack(track)
      started(track)
    } catch (fault) {
      if (wanted.has(kind)) failed(fault as Fault)
    } finally {
      opening.delete(kind)
    }
  }
  wanted.forEach(open)

  return {
    stream,
    /** Switches between front and back camera, unless one is still opening. Returns whether the front camera is used now. */
    turn() {
      if (wanted.has('video') && !opening.has('video')) {
        front = !front
        // A phone opens one camera at a time.
        stop(stream, 'video')
        open('video')
      }
      return front
    },
    end(...kinds: Kind[]) {
      for (const kind of kinds) {
        wanted.delete(kind)
        stop(stream, kind)
      }
    },
  }
}

export function stop(stream: MediaStream, kind: string) {
  for (const track of stream.getTracks().filter(track => track.kind === kind)) {
    track.stop()
    stream.removeTrack(track)
  }
}
