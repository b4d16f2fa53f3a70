import { toast } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { exists, open } from '@/platform/pages'
import { open as openView, type Opening } from '@/platform/views'
import { showUpdateTip } from './update'

/** How pages open one another: what this version of the app lacks leads to the update prompt. */

/** Shows pages of the hybrid layer on the whole screen. */
export const HOST = '/pages/WebviewTemplateNoHeader'

export function notOpened(fault: unknown) {
  if (fault instanceof PhoneError && fault.code === 'missing') showUpdateTip()
  else toast('网络错误！')
}

export const openRoute = (route: string, params?: object) => open(route, params).catch(notOpened)

/** A page of the hybrid layer or the main server, from the newer layer. */
export const openHosted = (link: string, extras?: object) =>
  exists(link) || /^https?:/.test(link) ? openRoute(HOST, { link, extras }) : showUpdateTip()

/** The same from within the hybrid layer: a named window over the page. */
export const openWindow = (address: string, opening?: Opening) =>
  openView(address, { waiting: '正在加载...', ...opening }).catch(notOpened)
