import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { PhoneError } from '../errors'
import { openMedia } from '../system/questions'

export interface Code {
  text: string
  /** `qr_code`, `code_128` and others. */
  kind: string
}

async function makeDetector() {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill')
  await prepareZXingModule({ overrides: { locateFile: () => reader }, fireImmediately: true })
  return new BarcodeDetector()
}

let detector: ReturnType<typeof makeDetector> | undefined

/** If it fails to load, the next call tries again. */
const getDetector = () =>
  (detector ??= makeDetector().catch(fault => {
    detector = undefined
    throw fault
  }))

/** The first code in a picture. */
export async function readCode(picture: Blob | HTMLVideoElement): Promise<Code | undefined> {
  const [found] = await (await getDetector()).detect(picture)
  return found && { text: found.rawValue, kind: found.format }
}

/**
 * Shows the camera's picture in `view`, and looks for codes until `ending` aborts. After each code it pauses until `resume`. The
 * same code, or the one given as `known`, isn't reported again before it was out of sight. Rejects with `refused` or
 * `unavailable` if the camera can't be opened.
 */
export async function scan(view: HTMLVideoElement, found: (code: Code) => void, ending: AbortSignal, known = '') {
  // Loads the detector while the camera starts.
  getDetector().catch(() => {})
  const camera = await openCamera(ending)
  view.srcObject = camera
  await view.play()

  let resting = false
  let misses = 0
  async function look() {
    const code = resting ? undefined : await readCode(view).catch(() => undefined)
    if (ending.aborted) return
    misses = code ? 0 : misses + 1
    if (misses > 10) known = ''
    if (code && code.text !== known) {
      resting = true
      known = code.text
      found(code)
    }
    setTimeout(look, 100)
  }
  look()

  return {
    /** `anew`: reports the same code again, even if it was never out of sight. */
    resume(anew = false) {
      resting = false
      if (anew) known = ''
    },
    /** Has no effect on cameras without a lamp. */
    torch: (on: boolean) =>
      camera
        .getVideoTracks()[0]
        .applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] })
        .catch(() => {}),
  }
}

async function openCamera(ending: AbortSignal) {
  const wish = { facingMode: 'environment', width: 1280, height: 720 }
  const camera = await openMedia({ video: wish }).catch(({ name }) => {
    throw new PhoneError(name === 'NotAllowedError' ? 'refused' : 'unavailable')
  })
  const close = () => camera?.getTracks().forEach(track => track.stop())
  ending.addEventListener('abort', close)
  if (ending.aborted) close()
  if (!camera || ending.aborted) throw new PhoneError('unavailable')
  return camera
}
