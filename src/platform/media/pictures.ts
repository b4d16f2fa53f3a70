import { agent } from '../app'
import { choose } from '../dialogs'
import { PhoneError } from '../errors'
import { silenceAll } from './oneSound'
import { shell } from '../system/shell'
import { urgentPageClosed } from '../navigation/stack'

/** Album and camera. Browsers open them only right after a tap: otherwise the functions below reject with `untouched`. */

/**
 * Returns `undefined` if the user leaves the camera without a photo. If answering the permission request took so long that the
 * tap no longer counts, the user is asked to tap again, unless the page `hasButton` for taking the photo.
 */
export async function takePhoto({ front, hasButton }: { front?: boolean; hasButton?: boolean } = {}): Promise<File | undefined> {
  const shoot = () => chooseFiles({ capture: front ? 'user' : 'environment' })
  const [photo] = await shoot().catch(async (fault: PhoneError) => {
    if (fault.code !== 'untouched' || hasButton) throw fault
    return (await choose(['拍照'])) === undefined ? [] : shoot()
  })
  return photo
}

/** Photos from the album; none if the user cancels. Rejects with `many` if the user has chosen more than `max`. */
export async function pickPhotos(max = 1): Promise<File[]> {
  const photos = await chooseFiles({ multiple: max > 1 })
  if (photos.length > max) throw new PhoneError('many')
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
let openedAt = 0

/** The input element stays in the document until it has reported the files: otherwise some phones lose them. */
async function chooseFiles(how: { accept?: string; capture?: string; multiple?: boolean }): Promise<File[]> {
  // Camera and album must not cover a call from the home care office.
  await urgentPageClosed()
  if (navigator.userActivation?.isActive === false) throw new PhoneError('untouched')
  // The second tap of a double tap opens nothing, and its promise never settles.
  if (Date.now() < openedAt + 1000) return new Promise(() => {})
  openedAt = Date.now()
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', hidden: true, ...how })
  document.body.append(input)
  const answered = new AbortController()
  return new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = () => resolve([])
    if (hidesCancel(agent)) onReturnWithoutFile(() => resolve([]), answered.signal)
    input.click()
  }).finally(() => {
    openedAt = 0
    answered.abort()
    input.remove()
  })
}

/** Whether the browser is too old to report that the user has left camera or album without a file. */
export function hidesCancel(agent: string) {
  const [, chrome] = /Chrome\/(\d+)/.exec(agent) ?? []
  const [, ios, minor] = /OS (\d+)_(\d+)\S* like Mac/.exec(agent) ?? []
  return Number(chrome) < 113 || Number(ios) + Number(minor) / 100 < 16.04
}

/** In ms. The file may arrive this long after the user has returned. */
const FILE_DELAY = 5000

/** Calls `onCancel` if the user returns and no file arrives. On iPhones a touch may be the only sign that they have returned. */
function onReturnWithoutFile(onCancel: () => void, signal: AbortSignal) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const check = () => {
    // The second tap of the double tap that has opened the camera isn't a sign.
    if (Date.now() < openedAt + 1000) return
    if (document.visibilityState === 'visible' && document.hasFocus()) timer ??= setTimeout(onCancel, FILE_DELAY)
    else timer = void clearTimeout(timer)
  }
  for (const event of ['focus', 'blur', 'visibilitychange', 'pointerdown'])
    addEventListener(event, check, { signal, capture: true })
}

/** The largest canvas that phones support. */
const MOST_PIXELS = 4096 ** 2

/** Makes a JPEG of a picture or of a video's current frame, upright and without location data. */
export async function shrink(picture: Blob | HTMLVideoElement, { quality, width = Infinity, square }: Shrinking): Promise<File> {
  const bitmap = await createImageBitmap(picture).catch(() => {
    throw new PhoneError('unreadable')
  })
  const side = Math.min(bitmap.width, bitmap.height)
  const [wide, high] = square ? [side, side] : [bitmap.width, bitmap.height]
  const scale = Math.min(1, width / wide, Math.sqrt(MOST_PIXELS / (wide * high)))

  const canvas = document.createElement('canvas')
  canvas.width = Math.round(wide * scale)
  canvas.height = Math.round(high * scale)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(
    bitmap,
    Math.floor((bitmap.width - wide) / 2),
    Math.floor((bitmap.height - high) / 2),
    wide,
    high,
    0,
    0,
    canvas.width,
    canvas.height,
  )
  bitmap.close()

  const jpeg = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!jpeg) throw new PhoneError('unreadable')
  const name = picture instanceof File ? picture.name.replace(/\.\w+$/, '') : 'photo'
  return new File([jpeg], `${name}.jpg`, { type: jpeg.type })
}

interface Shrinking {
  /** From 0 to 1. */
  quality: number
  /** The greatest width, in px. */
  width?: number
  /** Crops the picture to a square in its middle. */
  square?: boolean
}

/** Downloads the picture. Rejects with `unavailable` in a phone's shell, which supports no downloads. */
export async function saveToAlbum(picture: Blob) {
  if (shell) throw new PhoneError('unavailable')
  const address = URL.createObjectURL(picture)
  const name = picture instanceof File ? picture.name : `${Date.now()}.jpg`
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
