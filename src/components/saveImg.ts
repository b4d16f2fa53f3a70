import { choose, during, toast } from '@/platform/dialogs'
import type { PhoneError } from '@/platform/errors'
import { exists, keep } from '@/platform/files'
import { download } from '@/platform/network'
import { saveToAlbum } from '@/platform/pictures'

/** Offers to save a picture in the phone's album. */
export async function sheetImg(address: string) {
  if ((await choose(['保存该图片'])) === 0) await saveImg(address)
}

export async function saveImg(address: string) {
  const mark = `cache/saved/${address}`
  if (await exists(mark)) return toast('图片已存在')
  try {
    await saveToAlbum(await during(download(address)))
    await keep(new Blob(), mark)
    toast('保存成功')
  } catch (fault) {
    toast((fault as PhoneError).code === 'unavailable' ? '当前环境不支持保存图片' : '保存失败，请重试！')
  }
}
