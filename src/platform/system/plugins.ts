import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Camera } from '@capacitor/camera'
import { Geolocation } from '@capacitor/geolocation'
import { LocalNotifications } from '@capacitor/local-notifications'
import { Network } from '@capacitor/network'
import { PushNotifications } from '@capacitor/push-notifications'
import type { Grant, Permission } from './phone'

/**
 * All calls of the plugins of the phone's shell. Import this file by `plugins()` of `shell.ts`, so that browsers don't load it.
 */

export { keepClockReadable } from './statusBar'

export const exitApp = () => App.exitApp()
export const minimizeApp = () => App.minimizeApp()
export const onBackKey = (pressed: () => void) => void App.addListener('backButton', pressed)

/**
 * Returns the link that has started the app, or ''. Later links go to the handler. The first link is taken from the event, which
 * comes once, before `getLaunchUrl()` answers. That answer is ignored, because it still names the link after a reload.
 */
export async function hearLinks(handler: (link: string) => void) {
  let first = ''
  let onLink = (link: string): void => void (first = link)
  App.addListener('appUrlOpen', ({ url }) => onLink(url))
  await App.getLaunchUrl()
  onLink = handler
  return first
}

/** Opens the address in another app, or in the browser. Returns false if no app can open it. */
export const openApp = async (url: string) => (await AppLauncher.openUrl({ url }).catch(() => undefined))?.completed === true

/** "wifi", "cellular", "none" or "unknown". */
export const connectionType = async () => (await Network.getStatus()).connectionType

/** What the plugins' answers mean. */
const grants = {
  granted: 'granted',
  limited: 'granted',
  denied: 'blocked',
  prompt: 'unasked',
  'prompt-with-rationale': 'denied',
} as const

/**
 * Reads the permission. With `asks`, the user is asked first, unless the system doesn't ask again. Permissions that no plugin
 * knows count as granted.
 */
export async function grantOf(permission: Permission, { asks = false } = {}): Promise<Grant> {
  const method = asks ? 'requestPermissions' : 'checkPermissions'
  if (permission === 'notices') return grants[(await LocalNotifications[method]()).display]
  if (permission === 'camera')
    return grants[(await (asks ? Camera.requestPermissions({ permissions: ['camera'] }) : Camera.checkPermissions())).camera]
  if (permission !== 'location') return 'granted'
  // The plugin rejects while the phone's location service is off.
  const status = await Geolocation[method]().catch(() => undefined)
  if (!status) return 'off'
  return status.coarseLocation === 'granted' ? 'granted' : grants[status.location]
}

let onToken: (token?: string) => void = () => {}

/** Listens to push messages that arrive or are tapped. `shown`: the system has displayed the message already. */
export function hearPushes(received: (payload: unknown, shown: boolean) => void, tapped: (payload: unknown) => void) {
  PushNotifications.addListener('registration', ({ value }) => onToken(value))
  PushNotifications.addListener('registrationError', () => onToken())
  // The system doesn't display messages that consist of data only.
  PushNotifications.addListener('pushNotificationReceived', ({ title, body, data }) => received(data, !!(title || body)))
  PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => tapped(notification.data))
  LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) => tapped(notification.extra))
}

/** The phone's push token; `undefined` if the registration fails or takes longer than 15 seconds. */
export const pushToken = () =>
  new Promise<string | undefined>(resolve => {
    onToken = resolve
    setTimeout(resolve, 15_000)
    PushNotifications.register()
  })

let lastNoticeId = Date.now() % 2 ** 31

/** Shows a notification. Has no effect if the user doesn't allow any. */
export function showNotice(title: string, body: string, extra: object) {
  // By default the plugin asks the user to allow exact alarms. A notification that shows at once needs none.
  const notice = { id: ++lastNoticeId, title, body, extra, isExactNotification: false }
  LocalNotifications.schedule({ notifications: [notice] }).catch(() => {})
}

export const clearNotices = () => LocalNotifications.removeAllDeliveredNotifications()
