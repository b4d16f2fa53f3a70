import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Camera } from '@capacitor/camera'
import { Geolocation } from '@capacitor/geolocation'
import { LocalNotifications } from '@capacitor/local-notifications'
import { Network } from '@capacitor/network'
import { PushNotifications } from '@capacitor/push-notifications'
import type { Grant, Permission } from './phone'

/**
 * Everything that calls the plugins of the phone's shell. Import it by `plugins()` of `shell.ts`, so that browsers don't load it.
 */

export { keepClockReadable } from './statusBar'

export const exitApp = () => App.exitApp()
export const minimizeApp = () => App.minimizeApp()
export const onBackKey = (pressed: () => void) => void App.addListener('backButton', pressed)

/**
 * The link that has started the app, or ''; later ones go to the handler. The shell goes on naming the first link after a
 * reload, but delivers each only once: before it answers anything else.
 */
export async function hearLinks(later: (link: string) => void) {
  let first = ''
  let hear = (link: string): void => void (first = link)
  App.addListener('appUrlOpen', ({ url }) => hear(url))
  await App.getLaunchUrl()
  hear = later
  return first
}

/** `false`: no app can open the address. Web addresses open in the browser. */
export const openApp = async (url: string) => (await AppLauncher.openUrl({ url }).catch(() => undefined))?.completed === true

/** "wifi", "cellular", "none" or "unknown". */
export const connectionType = async () => (await Network.getStatus()).connectionType

const grants = {
  granted: 'granted',
  limited: 'granted',
  denied: 'blocked',
  prompt: 'unasked',
  'prompt-with-rationale': 'denied',
} as const

/** Permissions that no plugin knows count as granted. `asks`: the user is asked first, unless the answer is final. */
export async function grantOf(permission: Permission, asks = false): Promise<Grant> {
  const how = asks ? 'requestPermissions' : 'checkPermissions'
  if (permission === 'notices') return grants[(await LocalNotifications[how]()).display]
  if (permission === 'camera')
    return grants[(await (asks ? Camera.requestPermissions({ permissions: ['camera'] }) : Camera.checkPermissions())).camera]
  if (permission !== 'location') return 'granted'
  // It rejects while the phone's location service is off.
  const found = await Geolocation[how]().catch(() => undefined)
  if (!found) return 'off'
  return found.coarseLocation === 'granted' ? 'granted' : grants[found.location]
}

let hearToken: (token?: string) => void = () => {}

/** Listens to messages that arrive or are tapped. `shown`: the system has displayed the message already. */
export function hearPushes(received: (payload: unknown, shown: boolean) => void, tapped: (payload: unknown) => void) {
  PushNotifications.addListener('registration', ({ value }) => hearToken(value))
  PushNotifications.addListener('registrationError', () => hearToken())
  // The system doesn't display messages that consist of data only.
  PushNotifications.addListener('pushNotificationReceived', ({ title, body, data }) => received(data, !!(title || body)))
  PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => tapped(notification.data))
  LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) => tapped(notification.extra))
}

/** The phone's address at the push service; `undefined` if that doesn't answer. */
export const pushToken = () =>
  new Promise<string | undefined>(resolve => {
    hearToken = resolve
    setTimeout(resolve, 15_000)
    PushNotifications.register()
  })

let last = Date.now() % 2 ** 31

/** Has no effect if the user doesn't allow notifications. */
export function showNotice(title: string, body: string, extra: object) {
  // Android would ask to be allowed exact alarms, though it is to show at once.
  const notice = { id: ++last, title, body, extra, isExactNotification: false }
  LocalNotifications.schedule({ notifications: [notice] }).catch(() => {})
}

export const clearNotices = () => LocalNotifications.removeAllDeliveredNotifications()
