import { agent } from '../app'
import { choose } from '../dialogs'
import { PhoneError } from '../errors'
import { silenceAll } from './oneSound'
import { shell } from '../system/shell'
import { interruptionOver } from '../navigation/stack'

/** Album and camera. Browsers open them only right after a tap; otherwise these functions reject with `untouched`. */

/**
 * Returns `undefined` if the user leaves the camera without a photo. If answering the permission request took so long that the
 * tap no longer counts, the user is asked to tap again, unless the page `hasButton` for that.
 */
export async function takePhoto({ front, hasButton }: { front?: boolean; hasButton?: boolean } = {}): Promise<File | undefined> {
  const shoot = () => chooseFiles({ capture: front ? 'user' : 'environment' })
  const [photo] = await shoot().catch(async (fault: PhoneError) => {
    if (fault.code !== 'untouched' || hasButton) throw fault
    return (await choose(['拍照'])) === undefined ? [] : shoot()
  })
  return photo
}

/** Photos from the album, none if the user cancels. Browsers can't limit their number: rejects with `many` if there are more. */
export async function pickPhotos(most = 1): Promise<File[]> {
  const photos = await chooseFiles({ multiple: most > 1 })
  if (photos.length > most) throw new PhoneError('many')
  return photos
}

/** Returns `undefined` if the user leaves the camera without a video. Browsers can't limit its length. Pauses all sounds. */
export async function takeVideo(): Promise<File | undefined> {
  silenceAll()
  const [film] = await chooseFiles({ accept: 'video/*', capture: 'environment' })
  return film
}

/** A video from the album. */
export async function pickVideo(): Promise<File | undefined> {
  const [film] = await chooseFiles({ accept: 'video/*' })
  return film
}

/** The time at which the camera or album was opened; 0 if none is open. */
let opened = 0

/** The input stays in the document until it has answered: some phones drop the answer otherwise. */
async function chooseFiles(how: { accept?: string; capture?: string; multiple?: boolean }): Promise<File[]> {
  await interruptionOver()
  if (navigator.userActivation?.isActive === false) throw new PhoneError('untouched')
  // A double tap opens one camera, and its second half waits for nothing.
  if (Date.now() < opened + 1000) return new Promise(() => {})
  opened = Date.now()
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', hidden: true, ...how })
  document.body.append(input)
  const answered = new AbortController()
  return new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = () => resolve([])
    if (hidesCancel(agent)) onEmptyReturn(() => resolve([]), answered.signal)
    input.click()
  }).finally(() => {
    opened = 0
    answered.abort()
    input.remove()
  })
}

/** Web views before Chrome 113 and iOS 16.4 don't tell that the user has left camera or album without a file. */
export function hidesCancel(agent: string) {
  const [, chrome] = /Chrome\/(\d+)/.exec(agent) ?? []
  const [, ios, minor] = /OS (\d+)_(\d+)\S* like Mac/.exec(agent) ?? []
  return Number(chrome) < 113 || Number(ios) + Number(minor) / 100 < 16.04
}

/** In ms. A file may come so much later than the user does. */
const FILE_FOLLOWS = 5000

/** Calls `cancelled` if the user is back and no file follows. On iPhones a touch may be the only sign that they are back. */
function onEmptyReturn(cancelled: () => void, signal: AbortSignal) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const look = () => {
    // The tap that opens the camera may be a double one.
    if (Date.now() < opened + 1000) return
    if (document.visibilityState === 'visible' && document.hasFocus()) timer ??= setTimeout(cancelled, FILE_FOLLOWS)
    else timer = void clearTimeout(timer)
  }
  for (const event of ['focus', 'blur', 'visibilitychange', 'pointerdown'])
    addEventListener(event, look, { signal, capture: true })
}

/** The largest canvas that phones support. */
const MOST_PIXELS = 4096 ** 2

/** Makes a JPEG, upright and without location data. `square` crops it to the middle. Of a video it takes the current frame. */
export async function shrink(picture: Blob | HTMLVideoElement, { quality, width = Infinity, square }: Shrinking): Promise<File> {
  const drawn = await createImageBitmap(picture).catch(() => {
    throw new PhoneError('unreadable')
  })
  const side = Math.min(drawn.width, drawn.height)
  const [wide, high] = square ? [side, side] : [drawn.width, drawn.height]
  const scale = Math.min(1, width / wide, Math.sqrt(MOST_PIXELS / (wide * high)))

  const canvas = document.createElement('canvas')
  canvas.width = Math.round(wide * scale)
  canvas.height = Math.round(high * scale)
  const paper = canvas.getContext('2d')!
  paper.fillStyle = '#fff'
  paper.fillRect(0, 0, canvas.width, canvas.height)
  paper.drawImage(
    drawn,
    Math.floor((drawn.width - wide) / 2),
    Math.floor((drawn.height - high) / 2),
    wide,
    high,
    0,
    0,
    canvas.width,
    canvas.height,
  )
  drawn.close()

  const jpeg = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!jpeg) throw new PhoneError('unreadable')
  const name = picture instanceof File ? picture.name.replace(/\.\w+$/, '') : 'photo'
  return new File([jpeg], `${name}.jpg`, { type: jpeg.type })
}

interface Shrinking {
  /** From 0 to 1. */
  quality: number
  /** At most, in px. */
  width?: number
  square?: boolean
}

/** Rejects with `unavailable` in a phone's shell, which downloads nothing. */
export async function saveToAlbum(picture: Blob) {
  if (shell) throw new PhoneError('unavailable')
  const address = URL.createObjectURL(picture)
  const name = picture instanceof File ? picture.name : `${Date.now()}.jpg`
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
