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

/** What the system shows, the oldest first. */
export const notices: Notice[] = []

/** The ID of this device at the city's server. */
export const clientId = async () => (await deviceId()).replaceAll('-', '')

/** The ids that sign-in registers at the server, so that messages reach this device. Requests the permission to show them. */
export async function registerForPush() {
  // Without an account at the push service registering would end an Android app.
  const registers = shell && settings.pushAccount
  if (!shell || registers) requestGrants('notices')
  const id = await clientId()
  return { id, token: (registers && (await (await plugins()).pushToken())) || id }
}

const receivers = new Set<(payload: Payload, shown: boolean) => void>()
const tapped = new Set<(payload: Payload) => void>()
const waiting: Payload[] = []

/** `shown`: the system has shown it already. */
export function onPush(handler: (payload: Payload, shown: boolean) => void) {
  receivers.add(handler)
  const end = () => void receivers.delete(handler)
  if (getCurrentScope()) onScopeDispose(end)
  return end
}

/** If a tap has started the app, the first handler gets it. */
export function onTap(handler: (payload: Payload) => void) {
  tapped.add(handler)
  waiting.splice(0).forEach(handler)
}

/** A payload may come as JSON text; one that cannot be read reaches nobody. */
function parsed(payload: unknown): Payload | undefined {
  try {
    const data = typeof payload === 'string' ? JSON.parse(payload) : payload
    return data && typeof data === 'object' ? data : undefined
  } catch {
    return undefined
  }
}

export function receive(message: unknown, shown?: boolean) {
  const payload = parsed(message)
  if (payload) receivers.forEach(handler => handler(payload, shown ?? 'aps' in payload))
}

export function receiveTap(message: unknown) {
  const payload = parsed(message)
  if (!payload) return
  if (tapped.size) tapped.forEach(handler => handler(payload))
  else waiting.push(payload)
}

if (shell) plugins().then(({ hearPushes }) => hearPushes(receive, receiveTap))

/** The service worker reports a tapped notification. */
globalThis.navigator?.serviceWorker?.addEventListener('message', ({ data }) => receiveTap(data?.tapped))

/** Shows a notification and keeps earlier ones. */
export async function notify(notice: Notice) {
  notices.push(notice)
  if (shell) return (await plugins()).showNotice(notice.title, notice.text, notice.payload)
  if (globalThis.Notification?.permission !== 'granted') return
  const worker = await navigator.serviceWorker?.getRegistration()
  await worker?.showNotification?.(notice.title, { body: notice.text, icon: '/icons/192.png', data: notice.payload })
}

export async function clear() {
  notices.length = 0
  if (shell) return (await plugins()).clearNotices()
  const worker = await navigator.serviceWorker?.getRegistration()
  for (const notice of (await worker?.getNotifications?.()) ?? []) notice.close()
}

/** 0 takes the badge away. */
export const badge = (count: number) => void navigator.setAppBadge?.(count).catch(() => {})
