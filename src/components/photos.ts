import { checkPermission } from '@/api/permissions'
import { choose, during, tell, toast } from '@/platform/dialogs'
import { pickPhotos, shrink, takePhoto } from '@/platform/pictures'

export interface PickOptions {
  from?: 'both' | 'album' | 'camera'
  /** From 0 to 1. */
  quality?: number
  /** At most, in px. */
  width?: number
  /** Keeps the middle. */
  square?: boolean
  /** A photo below this size, in bytes, is sent as good and as large as it was taken. */
  compressFrom?: number
  minBytes?: number
  maxBytes?: number
}

const sources = {
  album: { permission: 'album', quality: 0.5, get: pickPhotos },
  camera: { permission: 'camera', quality: 0.3, get: async () => [await takePhoto()] },
} as const

/** A photo of the user's choice, ready to be sent. Nothing when none was chosen, or when it was told why it can't be had. */
export const checkUploadWay = async (options?: PickOptions): Promise<File | undefined> => (await choosePhotos(1, options))[0]

/** The same for several, which the album gives at once. */
export async function choosePhotos(most: number, options: PickOptions = {}): Promise<File[]> {
  const { from = 'both' } = options
  const source = from === 'both' ? await chooseSource() : from
  if (!source) return []
  const { permission, quality, get } = sources[source]
  if (!(await checkPermission(permission))) return []
  const chosen = await get(most).catch(() => void tell(`最多只能选择${most}张图片`))
  if (!chosen?.[0]) return []
  const photos = await during(Promise.all(chosen.map(photo => photo && ready(photo, { quality, ...options }))))
  return photos.filter(photo => !!photo)
}

async function chooseSource() {
  const chosen = await choose(['从手机相册选择', '拍照'])
  return chosen === undefined ? undefined : (['album', 'camera'] as const)[chosen]
}

/** Drawn anew in any case: a photo tells where it was taken. */
function ready(
  photo: File,
  { compressFrom = 0, minBytes = 0, maxBytes = Infinity, ...options }: PickOptions & { quality: number },
) {
  if (photo.size < minBytes) return void toast(`图片需大于${minBytes / 1024}KB,请重新上传`)
  if (photo.size > maxBytes) return void toast(`图片大于${Math.round(maxBytes / 1024 ** 2)}M,请重新上传`)
  const { square } = options
  return shrink(photo, photo.size < compressFrom ? { quality: 0.95, square } : options).catch(
    () => void toast('图片无法读取，请换一张'),
  )
}
