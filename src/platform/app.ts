import { update } from 'idb-keyval'
import { onScopeDispose, getCurrentScope } from 'vue'
import { isWeb } from '@/shared/addresses'
import { isPlayed, played, type System } from './system/phone'
import { settings } from './settings'
import { plugins, shell } from './system/shell'

export { quit, restart } from './system/exit'

/** Everything but iOS counts as Android. */
export const system: System =
  shell ?? played.system ?? (/iPhone|iPad|iPod/.test(globalThis.navigator?.userAgent ?? '') ? 'ios' : 'android')

/** The version of the running build. */
export const version = APP_VERSION

/** Whether this build can install update packages, for which it needs the key to check their signatures. */
export const takesPackages = () => !!settings.packageKey

export const agent = globalThis.navigator?.userAgent ?? ''

/** Stored apart from the app's store, so that it survives a sign-out. */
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
  // A phone's web view opens a window only right after a tap.
  if (shell) plugins().then(({ openApp }) => openApp(address))
  else window.open(address, '_blank', 'noopener')
}

/** Schemes that every phone can open. */
const OWN_APPS = ['geo', 'maps', 'tel']
/** Other apps that the played phone has by default. */
const USUAL_APPS = ['alipays', 'weixin']

/** Opens another app, a store or the browser. `false`: nothing can open the address. */
export async function openOutside(address: string) {
  const scheme = /^([a-z][a-z\d+.-]*):/i.exec(address)?.[1].toLowerCase() ?? ''
  if (!scheme || ['javascript', 'data', 'file', 'blob', 'intent', 'about'].includes(scheme)) return false
  if (shell) return (await plugins()).openApp(address)
  if (isWeb(address)) browse(address)
  else if (isPlayed()) {
    if (!OWN_APPS.includes(scheme) && !(played.apps ?? USUAL_APPS).includes(scheme)) return false
    window.open(`${settings.sandbox}app?address=${encodeURIComponent(address)}`, '_blank', 'noopener')
  } else {
    location.assign(address)
    return OWN_APPS.includes(scheme) || isLeft()
  }
  return true
}

/** In ms. By then another app has opened, if there is one. */
const LEAVING = 2500

/** Whether an app has taken a link: a browser doesn't tell, but its page no longer shows then. */
const isLeft = () =>
  new Promise<boolean>(resolve => {
    for (const event of ['visibilitychange', 'blur', 'pagehide']) addEventListener(event, () => resolve(true), { once: true })
    setTimeout(resolve, LEAVING, false)
  })

/** Puts the number into the phone's dialler. */
export const dial = (number: string) => openOutside(`tel:${number}`)

const started = new URLSearchParams(globalThis.location?.search).get('link') ?? ''
// The link may hold secrets, and a reload must not follow it again.
if (started) history.replaceState(history.state, '', location.pathname)

/** The link that started the app, or ''. */
export const startLink = async () => (shell ? (await plugins()).hearLinks(receiveLink) : started)

const linkHandlers = new Set<(link: string) => unknown>()

/** Calls the handler with each later link, unchecked: handlers must validate it. */
export function onLink(handler: (link: string) => unknown) {
  linkHandlers.add(handler)
  return () => void linkHandlers.delete(handler)
}

/** Hands a link to all handlers. Settles once its page has opened. */
export const receiveLink = (link: string) => Promise.all([...linkHandlers].map(handler => handler(link)))

/** Only Android lets an app do this. */
export async function toBackground() {
  if (shell === 'android') (await plugins()).minimizeApp()
}

/** Rejects if there is no clipboard, or the app may not write to it. */
export const copyText = async (text: string) => navigator.clipboard.writeText(text)
