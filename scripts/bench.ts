// Checks whether the app is fast enough on a slow phone. Prints each measurement beside its limit, and fails if one exceeds it.
import { chromium } from '@playwright/test'
import manifest from '../package.json' with { type: 'json' }
import { serveApp, serveBarePage } from './bench/builds'
import { timeScrolling, timeFirstDrawing, heapSize, median, timeOpenings, slowPhone } from './bench/measures'
import { findChromium } from './chromium.mjs'

const RUNS = 16
const HYBRID_PAGE = '/hybrid/html/pages/my/seting'

const barePage = await serveBarePage()
const app = await serveApp()
const resident = app.city.residents.get('13800000001')!
/** What the app has stored if a resident is signed in and this version has run before. */
const storedSession = () => ({
  old_wgtVer: manifest.version,
  jk_user_token: app.city.signIn(resident),
  jk_user_id: String(resident.id),
})
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-background-networking'] })

const bareRuns = []
const appRuns = []
const newsRuns = []
for (let run = 0; run < RUNS; run++) {
  bareRuns.push(await timeFirstDrawing(browser, barePage.address, 'main'))
  appRuns.push(await timeFirstDrawing(browser, app.address, 'nav', { stored: storedSession() }))
  newsRuns.push(await timeFirstDrawing(browser, app.address, '.web-view .banners', { stored: storedSession(), pictures: false }))
}

const phone = await slowPhone(browser, storedSession())
await phone.page.goto(app.address)
// Skips the advert.
await phone.page.locator('.countdown').click()
await phone.page.waitForSelector('nav')
// Waits until the service worker has cached the whole app.
await phone.page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { polling: 500 })
const open = (count: number, pause = 50) => timeOpenings(phone.page, count, HYBRID_PAGE, pause)
// Loads the page's files.
await open(1)
const reopenings = await open(99, 150)
await open(100)
const heap = await heapSize(phone.devtools)
await open(200)
const laterHeap = await heapSize(phone.devtools)
const slowestFrame = await timeScrolling(phone.page, phone.devtools)

await browser.close()
await app.stop()
barePage.stop()

const bareTime = median(bareRuns.map(run => run.time))
const appTime = median(appRuns.map(run => run.time))
const newsTime = median(newsRuns.map(run => run.time))
const exceeded = [
  check('minimal Vue page: time until drawn', bareTime, 'ms'),
  check("the app's tabs: time until drawn", appTime, 'ms'),
  check('  compared with the minimal page', appTime / bareTime, 'times', 2.2),
  check('  data transferred until then', median(appRuns.map(run => run.bytes)) / 1000, 'KB', 150),
  check('first screen of news: time until drawn', newsTime, 'ms'),
  check('  compared with the minimal page', newsTime / bareTime, 'times', 2.6),
  check('  data transferred, without pictures', median(newsRuns.map(run => run.bytes)) / 1000, 'KB', 200),
  check('slowest frame while scrolling through news', slowestFrame, 'ms', 100),
  check('opening a hybrid page again', median(reopenings), 'ms', 40),
  check('memory after opening 200 pages', heap / 1e6, 'MB'),
  check('  growth after 200 more', (laterHeap / heap - 1) * 100, '%', 5),
].filter(Boolean)
process.exit(exceeded.length ? 1 : 0)

/** Prints a measurement. Returns whether it exceeds its limit. */
function check(what: string, value: number, unit: string, limit = Infinity) {
  const exceeds = value > limit
  const limitText = limit < Infinity ? `at most ${limit}${exceeds ? '  EXCEEDED' : ''}` : ''
  console.log(`${what.padEnd(46)}${value.toFixed(1).padStart(8)} ${unit.padEnd(6)}${limitText}`)
  return exceeds
}
