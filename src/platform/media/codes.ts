import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { PhoneError } from '../errors'
import { openMedia } from '../system/questions'

/** `qr_code`, `code_128` and others. */
export interface Code {
  text: string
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
 * Shows in `view` what the camera sees, and looks for codes until the signal ends it; after each code it rests until `resume`.
 * That one, or the one `known` before, counts again once it has been out of sight.
 * Rejects with `refused` or `unavailable` where there is no camera to be had.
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
    /** `anew`: that code counts again, though it was never out of sight. */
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
