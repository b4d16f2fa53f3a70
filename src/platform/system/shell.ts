import type { System } from './phone'

const { Capacitor } = globalThis as { Capacitor?: { getPlatform(): System } }

/** The system whose native shell the app runs in; `undefined` in a browser. */
export const shell = Capacitor?.getPlatform()

/** The functions of `plugins.ts`. They work only in a phone's shell. */
export const plugins = () => import('./plugins')
