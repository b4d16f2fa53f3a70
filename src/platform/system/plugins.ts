import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'
import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import type { Grant } from './phone'

/** What the phone's shell does for the facilities beside this file, which load it by `shell.ts`. */

export const exitApp = () => App.exitApp()
export const minimizeApp = () => App.minimizeApp()
export const onBackKey = (pressed: () => void) => void App.addListener('backButton', pressed)

/** Its icons are light over what is dark. */
export const setClock = (overDark: boolean) =>
  void SystemBars.setStyle({
    style: overDark ? SystemBarsStyle.Dark : SystemBarsStyle.Light,
    bar: SystemBarType.StatusBar,
  })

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

/** The browser takes web addresses. False: nobody takes it. */
export const openApp = async (url: string) => (await AppLauncher.openUrl({ url }).catch(() => undefined))?.completed === true

const grants = { granted: 'granted', denied: 'blocked', prompt: 'unasked', 'prompt-with-rationale': 'unasked' } as const

export const checkNotices = async (): Promise<Grant> => grants[(await LocalNotifications.checkPermissions()).display]
export const askForNotices = async (): Promise<Grant> => grants[(await LocalNotifications.requestPermissions()).display]

let hearToken: (token?: string) => void = () => {}

/** Messages that come and are tapped; `shown`: the system has shown it already. */
export function hearPushes(received: (payload: unknown, shown: boolean) => void, tapped: (payload: unknown) => void) {
  PushNotifications.addListener('registration', ({ value }) => hearToken(value))
  PushNotifications.addListener('registrationError', () => hearToken())
  // One that is data alone is the app's to show.
  PushNotifications.addListener('pushNotificationReceived', ({ title, body, data }) => received(data, !!(title || body)))
  PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => tapped(notification.data))
  LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) => tapped(notification.extra))
}

/** By which the push service finds this phone; nothing where that doesn't answer. */
export const pushToken = () =>
  new Promise<string | undefined>(resolve => {
    hearToken = resolve
    setTimeout(resolve, 15_000)
    PushNotifications.register()
  })

let last = Date.now() % 2 ** 31

/** Nothing shows where the person allows no notices. */
export function showNotice(title: string, body: string, extra: object) {
  // Android would ask to be allowed exact alarms, though it is to show at once.
  const notice = { id: ++last, title, body, extra, isExactNotification: false }
  LocalNotifications.schedule({ notifications: [notice] }).catch(() => {})
}

export const clearNotices = () => LocalNotifications.removeAllDeliveredNotifications()
