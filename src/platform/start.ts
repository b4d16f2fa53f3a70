import { startAt } from './pages'
import { backInFrame, followHistory, pressBack } from './stack'
import { configure, settings, type PhoneSettings } from './settings'
import { measure } from './screen'
import { write } from './storage'

export type { PhoneSettings, Route, WindowOptions } from './settings'

const onBackKey = () => pressBack('key', () => startAt(settings.home))

/** Before the first page. */
export async function start(given: PhoneSettings) {
  configure(given)
  measure()
  followHistory(onBackKey)
  write('jk_local_path', '/hybrid/html/')
  screen.orientation?.lock?.('portrait-primary').catch(() => {})
  if (given.sandbox) {
    const { windowPhone } = await import('./windowPhone')
    window.phone = windowPhone(() => backInFrame() || onBackKey())
  }
  if (import.meta.env.PROD) addEventListener('load', () => navigator.serviceWorker?.register('/sw.js'), { once: true })
}
