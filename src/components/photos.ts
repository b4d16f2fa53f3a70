import { checkPermission } from '@/api/permissions'
import { isRetried, unansweredText } from '@/api/answers'
import { RequestFailure } from '@/api/server'
import { useRetries, useTask, type Failure } from '@/composables/requests'
import { choose, withIndicator, showAlert, toast } from '@/platform/dialogs'
import type { PhoneError } from '@/platform/errors'
import { toDataUrl } from '@/platform/files'
import { pickPhotos, shrink, takePhoto } from '@/platform/media/pictures'
import { download } from '@/platform/network'
import { rememberFront } from '@/platform/pages'
import { handleImgUrl } from './pictures'

export interface PickOptions {
  from?: 'both' | 'album' | 'camera'
  /** Texts of the choice between album and camera, in the order of the keys. */
  offered?: Record<keyof typeof sources, string>
  /** JPEG quality from 0 to 1. */
  quality?: number
  /** Maximum width in px. */
  width?: number
  /** Crops to a square around the centre. */
  square?: boolean
  /** Photos below this size in bytes are not reduced. */
  compressFrom?: number
  minBytes?: number
  maxBytes?: number
  /** Message for an unreadable picture. */
  unreadable?: string
  /** Message if there is no photo, also after the user has cancelled. */
  missed?: string
}

const sources = {
  album: { permission: 'album', quality: 0.5, get: pickPhotos },
  camera: { permission: 'camera', quality: 0.3, get: () => takePhoto().then(photo => (photo ? [photo] : [])) },
} as const

/** Lets the user choose a photo, and prepares it for the upload. `undefined` if there is none; errors have been shown. */
export const choosePhoto = async (options?: PickOptions): Promise<File | undefined> => (await choosePhotos(1, options))[0]

/** Lets the user choose up to `max` photos from the album, or take one. */
export async function choosePhotos(max: number, options: PickOptions = {}): Promise<File[]> {
  const { from = 'both', offered, unreadable = '图片无法读取，请换一张' } = options
  const isInFront = rememberFront()
  const say = (text: string) => void (isInFront() && toast(text))
  const source = from === 'both' ? await chooseSource(offered) : from
  if (!source) return []
  const { permission, quality, get } = sources[source]
  if (!(await checkPermission(permission))) return []
  const chosen = await get(max).catch((fault: PhoneError) => {
    if (fault.code === 'many') showAlert(`最多只能选择${max}张图片`)
    else say('图片获取失败，请重试')
    return []
  })
  const photos = await withIndicator(prepareAll(chosen, { ...options, quality: options.quality ?? quality, unreadable, say }))
  if (!photos.length && options.missed) say(options.missed)
  return photos
}

async function chooseSource(offered: PickOptions['offered'] = { album: '从手机相册选择', camera: '拍照' }) {
  const chosen = await choose(Object.values(offered))
  return chosen === undefined ? undefined : (Object.keys(offered) as (keyof typeof sources)[])[chosen]
}

type PrepareOptions = PickOptions & { quality: number; unreadable: string; say(text: string): void }

/** One after the other, because many full-size photos don't fit into a phone's memory. */
async function prepareAll(chosen: File[], options: PrepareOptions) {
  const photos: File[] = []
  for (const photo of chosen) {
    const fault = faultOf(photo, options)
    const file = fault ? undefined : await encodeAgain(photo, options).catch(() => undefined)
    if (file) photos.push(file)
    else options.say(fault ?? options.unreadable)
  }
  return photos
}

function faultOf({ size }: File, { minBytes = 0, maxBytes = Infinity }: PickOptions) {
  if (size < minBytes) return `图片需大于${minBytes / 1024}KB,请重新上传`
  if (size > maxBytes) return `图片大于${Math.round(maxBytes / 1024 ** 2)}M,请重新上传`
}

/** Every photo is encoded again, because the original may contain the place where it was taken. */
const encodeAgain = (photo: File, { compressFrom = 0, quality, width, square }: PrepareOptions) =>
  shrink(photo, photo.size < compressFrom ? { quality: 0.95, square } : { quality, width, square })

/**
 * Like `useTask`, for an upload. If it has found the session or the link to the charging account expired, it runs again afterwards, so
 * that nobody has to take a photo twice.
 */
export function useUpload<A extends unknown[]>(upload: (...input: A) => Promise<unknown>, waiting: string) {
  let unsent: A
  let failure: Failure | undefined
  const task = useTask(async (...input: A) => {
    failure = undefined
    return upload(...input).catch(fault => {
      if (fault instanceof RequestFailure && !unansweredText(fault)) {
        unsent = input
        // Sign-in may have been unable to open over the page in front. Then the next try opens it.
        failure = isRetried(fault) ? 'unanswered' : 'refused'
      }
      throw fault
    })
  }, waiting)
  useRetries(
    () => failure,
    () => task.run(...unsent),
  )
  return task
}

/** Downloads the photo of an identity paper as a data URL. Loaded by its address, it would stay in the phone's cache. */
export async function downloadPaperPhoto(path: string | undefined, signal: AbortSignal) {
  const address = handleImgUrl(path)
  const photo = address && (await download(address, { signal }).catch(() => undefined))
  return photo ? toDataUrl(photo) : undefined
}
