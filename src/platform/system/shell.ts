import type { System } from './phone'

const { Capacitor } = globalThis as { Capacitor?: { getPlatform(): System } }

/** The system whose native shell the app runs in; `undefined` in a browser. */
export const shell = Capacitor?.getPlatform()

/** What only the shell can do. No browser loads it. */
export const plugins = () => import('./plugins')
