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
  launchLink?: string
  /** Requests other than GET get no answer. */
  ignoresPosts?: boolean
  /** Whether the user allows the camera. */
  camera: 'granted' | 'prompt-with-rationale' | 'denied'
  /** Whether the user allows the location. `off`: the phone's location service is switched off. */
  location: 'granted' | 'denied' | 'off'
  network: 'wifi' | 'cellular'
  /** All calls to plugins, except for listeners and requests. */
  calls: { method: string; options: Options }[]
  /** Sends an event of a plugin to the app, as soon as the app listens to it. */
  sendEvent(plugin: string, event: string, data: object): Promise<void>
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

/** Tells the bridge which methods the phone has. */
const pluginHeaders = Object.entries(plugins).map(([name, methods]) => ({
  name,
  methods: [
    ...methods.split(' ').map(method => ({ name: method, rtype: 'promise' })),
    { name: 'addListener' },
    { name: 'removeListener' },
  ],
}))

/** What the phone's system adds to the page before the app starts. */
const systemScripts = {
  android: `window.androidBridge = { postMessage: text => toPhone(JSON.parse(text)) }
    window.CapacitorHttpAndroidInterface = { isEnabled: () => true }`,
  ios: `window.webkit = { messageHandlers: { bridge: { postMessage: call => call.pluginId !== 'Console' && toPhone(call) } } }
    window.CapacitorNativeConfig = { httpEnabled: true }`,
}

/** Runs the app as in a phone's shell: with the real script of its bridge, and a stand-in for the native half. */
export async function installOn(page: Page, system: 'android' | 'ios', settings: Partial<Phone> = {}) {
  const listeners = new Map<string, string>()
  const pendingEvents: [plugin: string, event: string, data: object][] = []
  const answer = (call: object, data: unknown = {}) =>
    page.evaluate(result => (window as unknown as BridgedWindow).Capacitor.fromNative(result), { success: true, ...call, data })

  const phone: Phone = {
    apps: [],
    calls: [],
    camera: 'granted',
    location: 'granted',
    network: 'wifi',
    ...settings,
    async sendEvent(plugin, event, data) {
      const callbackId = listeners.get(`${plugin} ${event}`)
      if (callbackId) await answer({ callbackId, save: true }, data)
      else pendingEvents.push([plugin, event, data])
    },
  }
  if (phone.launchLink) await phone.sendEvent('App', 'appUrlOpen', { url: phone.launchLink })

  const answers: Record<string, (options: Options) => unknown> = {
    getLaunchUrl: () => (phone.launchLink ? { url: phone.launchLink } : undefined),
    openUrl: ({ url }) => ({ completed: ['http', ...phone.apps].includes(url.split(':')[0]) }),
    checkPermissions: () => ({ display: 'prompt', ...allowed() }),
    requestPermissions: () => ({ display: 'granted', ...allowed() }),
    getStatus: () => ({ connected: true, connectionType: phone.network }),
  }
  const allowed = () => ({ camera: phone.camera, location: phone.location, coarseLocation: phone.location })

  async function receiveCall({ pluginId, methodName, callbackId, options }: Call) {
    if (methodName === 'addListener') {
      listeners.set(`${pluginId} ${options.eventName}`, callbackId)
      for (const event of pendingEvents.splice(0)) await phone.sendEvent(...event)
    } else if (methodName === 'request') {
      if (!phone.ignoresPosts) await answer({ callbackId }, await page.evaluate(request, options))
    } else {
      phone.calls.push({ method: methodName, options })
      const isOff = pluginId === 'Geolocation' && phone.location === 'off'
      await answer({ callbackId, success: !isOff, error: { message: 'off' } }, answers[methodName]?.(options))
    }
  }

  await page.exposeFunction('toPhone', receiveCall)
  page.on('request', sent => sent.isNavigationRequest() && sent.frame() === page.mainFrame() && listeners.clear())
  // The bridge sends GET requests to this address, and all others through the plugin `CapacitorHttp`.
  await page.route('**/_capacitor_http_interceptor_?*', route =>
    route.continue({ url: new URL(route.request().url()).searchParams.get('u')! }),
  )
  await page.addInitScript(`if (self === top) {
    window.Capacitor = { Plugins: {} }
    window.WEBVIEW_SERVER_URL = location.origin
    ${systemScripts[system]}
    ${readFileSync(`node_modules/@capacitor/${bridges[system]}`, 'utf8')}
    window.Capacitor.PluginHeaders = ${JSON.stringify(pluginHeaders)}
  }`)
  return phone
}

interface BridgedWindow {
  Capacitor: { fromNative(result: object): void }
  CapacitorWebFetch: typeof fetch
}

/** Runs in the page, because only the browser resolves the host names of the invented city. */
async function request({ url, method, headers, data }: Options) {
  const answer = await (window as unknown as BridgedWindow).CapacitorWebFetch(url, { method, headers, body: data })
  const type = answer.headers.get('Content-Type') ?? ''
  return {
    url,
    status: answer.status,
    headers: { 'Content-Type': type },
    data: await (type.startsWith('application/json') ? answer.json() : answer.text()),
  }
}
