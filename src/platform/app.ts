import { update } from 'idb-keyval'
import { onScopeDispose, getCurrentScope } from 'vue'
import { isWeb } from '@/shared/addresses'
import { isSimulated, simulatedPhone, type System } from './system/phone'
import { settings } from './settings'
import { plugins, shell } from './system/shell'

export { quit, restart } from './system/exit'

/** Everything but iOS counts as Android. */
export const system: System =
  shell ?? simulatedPhone.system ?? (/iPhone|iPad|iPod/.test(globalThis.navigator?.userAgent ?? '') ? 'ios' : 'android')

/** The version of the running build. */
export const version = APP_VERSION

/** Whether this build can install update packages, for which it needs the key to check their signatures. */
export const takesPackages = () => !!settings.packageKey

export const agent = globalThis.navigator?.userAgent ?? ''

/** This device's ID. It also survives a sign-out, because it isn't kept in localStorage. */
export async function deviceId(): Promise<string> {
  let id = ''
  await update<string>('device', known => (id = known || crypto.randomUUID()))
  return id
}

function onVisibility(state: DocumentVisibilityState, handler: () => void) {
  const listen = () => document.visibilityState === state && handler()
  document.addEventListener('visibilitychange', listen)
  const end = () => document.removeEventListener('visibilitychange', listen)
  if (getCurrentScope()) onScopeDispose(end)
  return end
}

export const onResumed = (handler: () => void) => onVisibility('visible', handler)
export const onPaused = (handler: () => void) => onVisibility('hidden', handler)

/** Opens a web page in the browser. */
export function browse(address: string) {
  if (!isWeb(address)) return
  // In a phone's web view, `window.open` works only right after a tap.
  if (shell) plugins().then(({ openApp }) => openApp(address))
  else window.open(address, '_blank', 'noopener')
}

/** Links of these schemes open on every phone. */
const SYSTEM_SCHEMES = ['geo', 'maps', 'tel']
/** The schemes of other apps that the simulated phone has by default. */
const DEFAULT_APPS = ['alipays', 'weixin']

/** Opens an address in the browser, a store or another app. Returns false if nothing can open it. */
export async function openOutside(address: string) {
  const scheme = /^([a-z][a-z\d+.-]*):/i.exec(address)?.[1].toLowerCase() ?? ''
  if (!scheme || ['javascript', 'data', 'file', 'blob', 'intent', 'about'].includes(scheme)) return false
  if (shell) return (await plugins()).openApp(address)
  if (isWeb(address)) browse(address)
  else if (isSimulated()) {
    if (!SYSTEM_SCHEMES.includes(scheme) && !(simulatedPhone.apps ?? DEFAULT_APPS).includes(scheme)) return false
    window.open(`${settings.sandbox}app?address=${encodeURIComponent(address)}`, '_blank', 'noopener')
  } else {
    location.assign(address)
    return SYSTEM_SCHEMES.includes(scheme) || hasSwitchedApp()
  }
  return true
}

/** In ms. A phone takes no longer than this to open another app. */
const APP_START = 2500

/** Whether a link has opened another app. Browsers don't tell, but their page is hidden or loses the focus then. */
const hasSwitchedApp = () =>
  new Promise<boolean>(resolve => {
    for (const event of ['visibilitychange', 'blur', 'pagehide']) addEventListener(event, () => resolve(true), { once: true })
    setTimeout(resolve, APP_START, false)
  })

/** Puts the number into the phone's dialler. */
export const dial = (number: string) => openOutside(`tel:${number}`)

const linkInAddress = new URLSearchParams(globalThis.location?.search).get('link') ?? ''
// The link may hold secrets, and a reload must not follow it again.
if (linkInAddress) history.replaceState(history.state, '', location.pathname)

/** The link that has started the app, or ''. */
export const startLink = async () => (shell ? (await plugins()).hearLinks(receiveLink) : linkInAddress)

const linkHandlers = new Set<(link: string) => unknown>()

/** Calls the handler with each link that opens the app later. The handler must validate it. */
export function onLink(handler: (link: string) => unknown) {
  linkHandlers.add(handler)
  return () => void linkHandlers.delete(handler)
}

/** Hands a link to all handlers. Settles once its page has opened. */
export const receiveLink = (link: string) => Promise.all([...linkHandlers].map(handler => handler(link)))

/** Sends the app to the background. Works on Android only. */
export async function toBackground() {
  if (shell === 'android') (await plugins()).minimizeApp()
}

/** Rejects if there is no clipboard, or the app may not write to it. */
export const copyText = async (text: string) => navigator.clipboard.writeText(text)
