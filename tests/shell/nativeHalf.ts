import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'

/** A call of the bridge's script to the phone. */
interface Call {
  pluginId: string
  methodName: string
  callbackId: string
  options: Options
}

interface Options {
  eventName: string
  url: string
  method: string
  headers: Record<string, string>
  data: string
  style: string
  notifications: { body: string }[]
}

export interface Phone {
  apps: string[]
  /** The link that started the app. */
  started?: string
  /** Only GET requests are answered. */
  deaf?: boolean
  /** What the user has answered, or will, once the system asks. */
  camera: 'granted' | 'prompt-with-rationale' | 'denied'
  /** `off`: the phone's location service. */
  location: 'granted' | 'denied' | 'off'
  network: 'wifi' | 'cellular'
  /** All calls to plugins, except for listeners and requests. */
  done: { method: string; options: Options }[]
  /** Sends an event to the app, once it listens to it. */
  tell(plugin: string, event: string, data: object): Promise<void>
}

const bridges = {
  android: 'android/capacitor/src/main/assets/native-bridge.js',
  ios: 'ios/Capacitor/Capacitor/assets/native-bridge.js',
}

const plugins = {
  App: 'getLaunchUrl exitApp minimizeApp',
  AppLauncher: 'openUrl',
  Camera: 'checkPermissions requestPermissions',
  Geolocation: 'checkPermissions requestPermissions',
  LocalNotifications: 'schedule checkPermissions requestPermissions removeAllDeliveredNotifications',
  Network: 'getStatus',
  PushNotifications: 'register',
  SystemBars: 'setStyle',
  CapacitorHttp: 'request',
}

const headers = Object.entries(plugins).map(([name, methods]) => ({
  name,
  methods: [
    ...methods.split(' ').map(method => ({ name: method, rtype: 'promise' })),
    { name: 'addListener' },
    { name: 'removeListener' },
  ],
}))

/** Runs before the app does, as in the shell. */
const before = {
  android: `window.androidBridge = { postMessage: text => toPhone(JSON.parse(text)) }
    window.CapacitorHttpAndroidInterface = { isEnabled: () => true }`,
  ios: `window.webkit = { messageHandlers: { bridge: { postMessage: call => call.pluginId !== 'Console' && toPhone(call) } } }
    window.CapacitorNativeConfig = { httpEnabled: true }`,
}

/** Puts the app into a phone's shell: its real bridge, over a stand-in for the half that is no script. */
export async function installOn(page: Page, system: 'android' | 'ios', like: Partial<Phone> = {}) {
  const listeners = new Map<string, string>()
  const waiting: [plugin: string, event: string, data: object][] = []
  const answer = (call: object, data: unknown = {}) =>
    page.evaluate(result => (window as unknown as Bridged).Capacitor.fromNative(result), { success: true, ...call, data })

  const phone: Phone = {
    apps: [],
    done: [],
    camera: 'granted',
    location: 'granted',
    network: 'wifi',
    ...like,
    async tell(plugin, event, data) {
      const callbackId = listeners.get(`${plugin} ${event}`)
      if (callbackId) await answer({ callbackId, save: true }, data)
      else waiting.push([plugin, event, data])
    },
  }
  if (phone.started) await phone.tell('App', 'appUrlOpen', { url: phone.started })

  const answers: Record<string, (options: Options) => unknown> = {
    getLaunchUrl: () => (phone.started ? { url: phone.started } : undefined),
    openUrl: ({ url }) => ({ completed: ['http', ...phone.apps].includes(url.split(':')[0]) }),
    checkPermissions: () => ({ display: 'prompt', ...allowed() }),
    requestPermissions: () => ({ display: 'granted', ...allowed() }),
    getStatus: () => ({ connected: true, connectionType: phone.network }),
  }
  const allowed = () => ({ camera: phone.camera, location: phone.location, coarseLocation: phone.location })

  async function hear({ pluginId, methodName, callbackId, options }: Call) {
    if (methodName === 'addListener') {
      listeners.set(`${pluginId} ${options.eventName}`, callbackId)
      for (const event of waiting.splice(0)) await phone.tell(...event)
    } else if (methodName === 'request') {
      if (!phone.deaf) await answer({ callbackId }, await page.evaluate(request, options))
    } else {
      phone.done.push({ method: methodName, options })
      const fails = pluginId === 'Geolocation' && phone.location === 'off'
      await answer({ callbackId, success: !fails, error: { message: 'off' } }, answers[methodName]?.(options))
    }
  }

  await page.exposeFunction('toPhone', hear)
  page.on('request', sent => sent.isNavigationRequest() && sent.frame() === page.mainFrame() && listeners.clear())
  await page.route('**/_capacitor_http_interceptor_?*', route =>
    route.continue({ url: new URL(route.request().url()).searchParams.get('u')! }),
  )
  await page.addInitScript(`if (self === top) {
    window.Capacitor = { Plugins: {} }
    window.WEBVIEW_SERVER_URL = location.origin
    ${before[system]}
    ${readFileSync(`node_modules/@capacitor/${bridges[system]}`, 'utf8')}
    window.Capacitor.PluginHeaders = ${JSON.stringify(headers)}
  }`)
  return phone
}

interface Bridged {
  Capacitor: { fromNative(result: object): void }
  CapacitorWebFetch: typeof fetch
}

/** Runs in the page, which knows where the city's hosts are. */
async function request({ url, method, headers, data }: Options) {
  const answer = await (window as unknown as Bridged).CapacitorWebFetch(url, { method, headers, body: data })
  const type = answer.headers.get('Content-Type') ?? ''
  return {
    url,
    status: answer.status,
    headers: { 'Content-Type': type },
    data: await (type.startsWith('application/json') ? answer.json() : answer.text()),
  }
}
