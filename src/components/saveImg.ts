/*
 * Saves a picture to the phone's album once the user has agreed, either in an action sheet or in a
 * dialog. Both ways download the picture first and share the wording of failures, but only the
 * action sheet's way remembers saved addresses and skips them next time.
 */
import { system } from '@/platform/app'
import { ask, choose, withIndicator, showAlert, toast } from '@/platform/dialogs'
import type { PhoneError } from '@/platform/errors'
import { fileExists, keepFile } from '@/platform/files'
import { download } from '@/platform/network'
import { frontSignal } from '@/platform/pages'
import { saveToAlbum } from '@/platform/media/pictures'

/** Offers to save a picture in the phone's album by an action sheet. */
export async function sheetImg(address: string, offer = '保存该图片') {
  if ((await choose([offer])) === 0) await saveImg(address)
}

async function saveImg(address: string) {
  const savedMark = `cache/saved/${address}`
  if (await fileExists(savedMark)) return toast('图片已存在')
  try {
    await saveToAlbum(await withIndicator(download(address)))
    // Written only after the album has taken the picture, so a failed attempt leaves no mark and
    // can be repeated.
    await keepFile(new Blob(), savedMark)
    toast('保存成功')
  } catch (fault) {
    toast(reasonOf(fault))
  }
}

const reasonOf = (fault: unknown) =>
  (fault as PhoneError).code === 'unavailable' ? '当前环境不支持保存图片' : '保存失败，请重试！'

/** Offers to save a picture by a dialog. */
export async function askToSave(address: string) {
  const pageSignal = frontSignal()
  if (!(await ask('是否保存该图片？', { title: '提示' }))) return
  // Stays silent if the page's signal has been aborted in the meantime.
  const say = (text: string) => !pageSignal?.aborted && showAlert(text)
  try {
    const picture = await withIndicator(download(address))
    await saveToAlbum(new File([picture], system === 'ios' ? picture.name : `image${picture.name}`, { type: picture.type }))
    say('保存图片成功！')
  } catch (fault) {
    say(reasonOf(fault))
  }
}
