import { backInFrame, followHistory, pressBack } from './backKey'
import { keepOneSound } from './oneSound'
import { startAt } from './pages'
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
  keepOneSound()
  write('jk_local_path', '/hybrid/html/')
  screen.orientation?.lock?.('portrait-primary').catch(() => {})
  if (given.sandbox)
    import('./windowPhone').then(({ windowPhone }) => (window.phone = windowPhone(() => backInFrame() || onBackKey())))
  if (import.meta.env.PROD) afterLoading(() => navigator.serviceWorker?.register('/sw.js'))
}

/** Keeping the package for later must not slow the first drawing. */
function afterLoading(work: () => void) {
  if (document.readyState === 'complete') setTimeout(work, 1000)
  else addEventListener('load', () => setTimeout(work, 1000), { once: true })
}
