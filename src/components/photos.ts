import { checkPermission } from '@/api/permissions'
import { choose, during, toast } from '@/platform/dialogs'
import { pickPhotos, shrink, takePhoto } from '@/platform/pictures'

export interface PickOptions {
  from?: 'both' | 'album' | 'camera'
  /** From 0 to 1. */
  quality?: number
  /** At most, in px. */
  width?: number
  /** A photo below this size, in bytes, goes as it was taken; `Infinity`: each one. */
  compressFrom?: number
  maxBytes?: number
}

const sources = {
  album: { permission: 'album', quality: 0.5, get: async () => (await pickPhotos())[0] },
  camera: { permission: 'camera', quality: 0.3, get: () => takePhoto() },
} as const

/** A photo of the user's choice, ready to be sent. Nothing when none was chosen, or when it was told why it can't be had. */
export async function checkUploadWay(options: PickOptions = {}): Promise<File | undefined> {
  const { from = 'both', width, compressFrom = 0, maxBytes = Infinity } = options
  const source = from === 'both' ? await chooseSource() : from
  if (!source) return
  const { permission, quality, get } = sources[source]
  const photo = (await checkPermission(permission)) && (await get())
  if (!photo) return
  if (photo.size > maxBytes) return void toast(`图片大于${Math.round(maxBytes / 1024 ** 2)}M,请重新上传`)
  if (photo.size < compressFrom) return photo
  const shrunk = during(shrink(photo, { quality: options.quality ?? quality, width }))
  return shrunk.catch(() => void toast('图片无法读取，请换一张'))
}

async function chooseSource() {
  const chosen = await choose(['从手机相册选择', '拍照'])
  return chosen === undefined ? undefined : (['album', 'camera'] as const)[chosen]
}
