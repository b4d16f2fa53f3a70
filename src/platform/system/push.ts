import { getCurrentScope, onScopeDispose } from 'vue'
import { deviceId } from '../app'
import { requestGrants } from './permissions'
import { settings } from '../settings'
import { plugins, shell } from './shell'

type Payload = Record<string, unknown>

export interface Notice {
  title: string
  text: string
  payload: Payload
}

/** The notifications that the app has posted, the oldest first. `window.phone` shows them. */
export const notices: Notice[] = []

/** The ID of this device at the city's server. */
export const clientId = async () => (await deviceId()).replaceAll('-', '')

/** Returns the ids that the server needs to send messages to this device. Requests the permission to show notifications. */
export async function registerForPush() {
  // Registering crashes an Android app that has no account at the push service.
  const canRegister = shell && settings.pushAccount
  if (!shell || canRegister) requestGrants('notices')
  const id = await clientId()
  return { id, token: (canRegister && (await (await plugins()).pushToken())) || id }
}

const pushHandlers = new Set<(payload: Payload, shown: boolean) => void>()
const tapHandlers = new Set<(payload: Payload) => void>()
/** Payloads of messages that were tapped before the first handler was added. */
const earlyTaps: Payload[] = []

/** Calls the handler with each message that arrives. `shown`: the system has displayed the message already. */
export function onPush(handler: (payload: Payload, shown: boolean) => void) {
  pushHandlers.add(handler)
  const end = () => void pushHandlers.delete(handler)
  if (getCurrentScope()) onScopeDispose(end)
  return end
}

/** Calls the handler with each message that the user taps. If a tap has started the app, the first handler gets that message. */
export function onTap(handler: (payload: Payload) => void) {
  tapHandlers.add(handler)
  earlyTaps.splice(0).forEach(handler)
}

/** A payload may come as JSON text. Unreadable ones are ignored. */
function parsed(payload: unknown): Payload | undefined {
  try {
    const data = typeof payload === 'string' ? JSON.parse(payload) : payload
    return data && typeof data === 'object' ? data : undefined
  } catch {
    return undefined
  }
}

/** iOS displays messages with an `aps` part itself, so these count as shown. */
export function receive(message: unknown, shown?: boolean) {
  const payload = parsed(message)
  if (payload) pushHandlers.forEach(handler => handler(payload, shown ?? 'aps' in payload))
}

export function receiveTap(message: unknown) {
  const payload = parsed(message)
  if (!payload) return
  if (tapHandlers.size) tapHandlers.forEach(handler => handler(payload))
  else earlyTaps.push(payload)
}

if (shell) plugins().then(({ hearPushes }) => hearPushes(receive, receiveTap))

// In a browser, the service worker reports tapped notifications.
globalThis.navigator?.serviceWorker?.addEventListener('message', ({ data }) => receiveTap(data?.tapped))

/** Shows a notification. Earlier ones stay. */
export async function notify(notice: Notice) {
  notices.push(notice)
  if (shell) return (await plugins()).showNotice(notice.title, notice.text, notice.payload)
  if (globalThis.Notification?.permission !== 'granted') return
  const worker = await navigator.serviceWorker?.getRegistration()
  await worker?.showNotification?.(notice.title, { body: notice.text, icon: '/icons/192.png', data: notice.payload })
}

export async function clearNotices() {
  notices.length = 0
  if (shell) return (await plugins()).clearNotices()
  const worker = await navigator.serviceWorker?.getRegistration()
  for (const notice of (await worker?.getNotifications?.()) ?? []) notice.close()
}

/** Sets the number on the app's icon. 0 removes it. */
export const setBadge = (count: number) => void navigator.setAppBadge?.(count).catch(() => {})
