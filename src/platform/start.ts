import { backInFrame, watchBackButton, pressBack } from './navigation/backKey'
import { keepOneSound } from './media/oneSound'
import { startAt } from './pages'
import { configure, settings, type PhoneSettings } from './settings'
import { watchScreen } from './screen'
import { plugins, shell } from './system/shell'
import { restore, write } from './storage'

export type { PhoneSettings, Route, WindowOptions } from './settings'

/** A browser's back button goes back in iframes by itself, and calls only this. */
const backInApp = () => pressBack('key', () => startAt(settings.home))
const pressBackKey = () => void (backInFrame(backInApp) || backInApp())

/** Starts the platform layer. Has to settle before the first page opens. */
export async function start(given: PhoneSettings) {
  configure(given)
  watchScreen()
  watchBackButton(backInApp)
  keepOneSound()
  import('./taps').then(({ guardTaps }) => guardTaps())
  await restore()
  // The folder of the hybrid layer. The app itself doesn't read this entry.
  write('jk_local_path', '/hybrid/html/')
  screen.orientation?.lock?.('portrait-primary').catch(() => {})
  if (shell)
    plugins().then(phone => {
      phone.onBackKey(pressBackKey)
      phone.keepClockReadable()
    })
  if (given.sandbox) import('./system/windowPhone').then(({ windowPhone }) => (window.phone = windowPhone(pressBackKey)))
  // In a phone's shell the app's files are local, so it needs no service worker to open without a network.
  if (import.meta.env.PROD && !shell) afterLoading(() => navigator.serviceWorker?.register('/sw.js'))
}

/** The service worker fetches the whole build, which must not slow the first drawing. */
function afterLoading(work: () => void) {
  if (document.readyState === 'complete') setTimeout(work, 1000)
  else addEventListener('load', () => setTimeout(work, 1000), { once: true })
}
