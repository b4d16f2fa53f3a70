import type { System } from './phone'

const { Capacitor } = globalThis as { Capacitor?: { getPlatform(): System } }

/** Whose shell the app runs in, once it is installed as a phone app. Nothing in a browser. */
export const shell = Capacitor?.getPlatform()

/** What only the shell can do. No browser loads it. */
export const plugins = () => import('./plugins')
