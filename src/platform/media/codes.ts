import readerAddress from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { PhoneError } from '../errors'
import { openMedia } from '../system/questions'

export interface Code {
  text: string
  /** `qr_code`, `code_128` and others. */
  kind: string
}

async function makeDetector() {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill')
  await prepareZXingModule({ overrides: { locateFile: () => readerAddress }, fireImmediately: true })
  return new BarcodeDetector()
}

let detector: ReturnType<typeof makeDetector> | undefined

/** Loads the detector once. If that fails, the next call tries again. */
const getDetector = () =>
  (detector ??= makeDetector().catch(fault => {
    detector = undefined
    throw fault
  }))

/** Returns the first code in a picture; `undefined` if there is none. */
export async function readCode(picture: Blob | HTMLVideoElement): Promise<Code | undefined> {
  const [found] = await (await getDetector()).detect(picture)
  return found && { text: found.rawValue, kind: found.format }
}

/**
 * Shows the camera's picture in `view`, and calls `found` with each code in it, until `signal` aborts. After a code, scanning
 * pauses until `resume`. While a code stays in sight, it isn't reported again; nor is the code given as `known`. Rejects with
 * `refused` or `unavailable` if the camera can't be opened.
 */
export async function scan(view: HTMLVideoElement, found: (code: Code) => void, signal: AbortSignal, known = '') {
  // Loads the detector while the camera starts.
  getDetector().catch(() => {})
  const camera = await openCamera(signal)
  view.srcObject = camera
  await view.play()

  let paused = false
  let misses = 0
  async function look() {
    const code = paused ? undefined : await readCode(view).catch(() => undefined)
    if (signal.aborted) return
    if (!paused) misses = code ? 0 : misses + 1
    if (misses > 10) known = ''
    if (code && code.text !== known) {
      paused = true
      known = code.text
      found(code)
    }
    setTimeout(look, 100)
  }
  look()

  return {
    /** `acceptsSame`: the same code is reported again even if it has stayed in sight. */
    resume(acceptsSame = false) {
      paused = false
      if (acceptsSame) known = ''
    },
    /** Has no effect on cameras without a lamp. */
    torch: (on: boolean) =>
      camera
        .getVideoTracks()[0]
        .applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] })
        .catch(() => {}),
  }
}

async function openCamera(signal: AbortSignal) {
  const constraints = { facingMode: 'environment', width: 1280, height: 720 }
  const camera = await openMedia({ video: constraints }).catch(({ name }) => {
    throw new PhoneError(name === 'NotAllowedError' ? 'refused' : 'unavailable')
  })
  const close = () => camera?.getTracks().forEach(track => track.stop())
  signal.addEventListener('abort', close)
  if (signal.aborted) close()
  if (!camera || signal.aborted) throw new PhoneError('unavailable')
  return camera
}
