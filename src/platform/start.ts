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
  // It fetches the whole app, which the first drawing must not wait for.
  if (import.meta.env.PROD) setTimeout(() => navigator.serviceWorker?.register('/sw.js'), 3000)
}
