import { capture, type Fault, type Kind } from './capture'

export interface Encoding {
  width: number
  height: number
  frameRate: number
  /** In kbit/s. */
  bitrate: number
}

/** Camera and microphone of one call. Each track is given to `started` as it begins to run. */
export function openCamera(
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
    const sight = { width, height, frameRate, facingMode: front ? 'user' : 'environment' }
    try {
      const track = await capture(kind, kind === 'video' ? sight : {})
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
    /** Changes to the other camera, unless one is still opening. Returns whether the front camera is used now. */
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
