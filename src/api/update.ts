import { ref } from 'vue'
import { openOutside, quit, restart, system, takesPackages, version } from '@/platform/app'
import { ask, withIndicator, showAlert, toast, wait } from '@/platform/dialogs'
import type { PhoneError } from '@/platform/errors'
import { networkState } from '@/platform/network'
import { frontSignal, topPage } from '@/platform/pages'
import { read, remove, write } from '@/platform/storage'
import { textOf } from '@/shared/texts'
import { compareVersion } from '@/shared/versions'
import { updateGray } from '@/store'
import { signed, VERSIONS } from './prefetch'
import type { VersionInfo } from './records'
import { askServer } from './server'

/**
 * Checks for new versions and installs them. The server's answer also has the addresses of streams, and `app_gray`, which turns pages
 * gray while the city mourns.
 */

/** In seconds, as the server's time. */
const THREE_DAYS = 259200

/** Whether the app can offer updates. iPhones get them from the App Store; other builds have to take update packages. */
const canUpdate = () => system === 'ios' || takesPackages()

/** `undefined` if the answer has no version, as in a refusal or the sign-in page of a Wi-Fi network. */
async function askVersions() {
  const [address, fields] = signed(VERSIONS)
  const { status, body } = await askServer(address, { fields })
  const info = body as Partial<VersionInfo>
  return status === 200 && (info.aversion || info.iversion) ? info : undefined
}

/** Offers an update. Resolves with true if the user accepts. */
type AskUser = (info: Partial<VersionInfo>, newest: string) => Promise<boolean>

const offer: AskUser = ({ content }) => ask(content || '有新的版本')

/** This dialog has no button to decline. */
const insist: AskUser = ({ content }, newest) => {
  const text = `发现新版本${newest}，您当使用的版本为${version}。是否立即更新？`
  return showAlert(system === 'ios' ? (content ?? '') : text, { button: '立即下载' })
}

/** The version check of the hybrid layer's home page. */
export const getVersion = (onStored: () => unknown) => checkUpdate(onStored, insist, '开始下载...')

/**
 * Checks for a new version and offers it. Before that, stores the answer and awaits `onStored`. Declining the update quits the app.
 * `connectedText` shows until the first bytes have arrived. Resolves with `undefined` if the server has named no version.
 */
export async function checkUpdate(onStored: () => unknown, askUser = offer, connectedText?: string) {
  const info = await askVersions()
  if (!info) return
  const gray = String(info.app_gray ?? '')
  const [newest, address] = newestIn(info)
  const isNewer = canUpdate() && compareVersion(version, newest)
  write('jk_gray_display', gray)
  write('jk_fm', info.fm ?? '')
  write('jk_live_stream', info.live_stream ?? '')
  write('updateUrl', address)
  // `ajaxVersion` is the version that the About page offers, `newVersion` the last one that it has shown.
  if (!isNewer) remove('ajaxVersion')
  else if (read('newVersion') !== newest) write('ajaxVersion', newest)
  updateGray(gray)
  await onStored()

  // The stored `checkUpdate` is the time at which the user has put an update off.
  const isPutOff = read('checkUpdate') && info.time! - Number(read('checkUpdate')) < THREE_DAYS
  const page = topPage()
  // Doesn't quit if a tapped message has opened its page meanwhile, below the dialog.
  const onDeclined = () => void (topPage() === page && quit())
  if (isNewer && !isPutOff) await offerUpdate(address, onDeclined, () => askUser(info, newest), connectedText)
  return info
}

/** The newest version and the address to get it from. The version is '' if it isn't a number. */
function newestIn({ iversion, iurl, aversion, aurl }: Partial<VersionInfo>) {
  const [newest, address] = (system === 'ios' ? [iversion, iurl] : [aversion, aurl]).map(textOf)
  return [/^\d/.test(newest) ? newest : '', address]
}

/** Offers an update because a page is missing from the installed version. */
export async function showUpdateTip() {
  const front = frontSignal()
  const info = await withIndicator(askVersions())
  if (front?.aborted) return
  if (!info || !canUpdate()) return void toast('请先更新版本')
  const putOff = () => write('checkUpdate', String(info.time ?? ''))
  const askUser = () => ask('请先更新版本', { title: '提示', no: '暂不更新', yes: '立即下载' })
  await offerUpdate(newestIn(info)[1], putOff, askUser)
}

let offering = false

/** While one offer is open, the same update isn't offered again. */
async function offerUpdate(address: string, onDeclined: () => void, askUser: () => Promise<boolean>, connectedText?: string) {
  if (offering) return
  offering = true
  try {
    if (await askUser()) await getUpdate(address, connectedText)
    else onDeclined()
  } finally {
    offering = false
  }
}

export const getUpdate = (address: string, connectedText?: string) =>
  system === 'ios' ? openOutside(address) : downWgt(address, connectedText)

/** Downloads and installs an update package. */
async function downWgt(address: string, connectedText = '正在下载...') {
  const { type } = await networkState()
  if (type !== 'wifi' && !(await ask('当前网络状态不为wifi状态，是否下载新版本？'))) return
  const padded = (text: string) => `\u3000\u3000 ${text} \u3000\u3000`
  const progress = ref(padded('开始下载...'))
  const waiting = wait(progress)
  try {
    const { install } = await import('@/platform/system/packages')
    await install(address, share => {
      progress.value = padded(share ? `已下载${Math.floor(share * 100)}%` : connectedText)
    })
  } catch (fault) {
    const { code, message } = fault as PhoneError
    // The installer, which is fetched too, fails without a code.
    return !code || code === 'download' ? toast('下载wgt失败！') : showAlert(`安装wgt文件失败[${code}]:${message}`)
  } finally {
    waiting.end()
  }
  await showAlert('应用资源更新完成!')
  restart()
}
