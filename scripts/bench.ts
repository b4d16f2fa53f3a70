// Is the app quick enough on a slow phone? Prints each figure beside its bar, and fails when one is missed.
import { chromium } from '@playwright/test'
import manifest from '../package.json' with { type: 'json' }
import { serveApp, serveBare } from './bench/builds'
import { addedPages, firstDrawing, heapAfter, median, openings, slowPhone } from './bench/measures'
import { findChromium } from './chromium.mjs'

const RUNS = 16
const HYBRID_PAGE = '/hybrid/html/pages/my/seting'

const bare = await serveBare()
const app = await serveApp()
const resident = app.city.residents.get('13800000001')!
const signedIn = () => ({
  old_wgtVer: manifest.version,
  jk_user_token: app.city.signIn(resident),
  jk_user_id: String(resident.id),
})
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-background-networking'] })

const bareRuns = []
const appRuns = []
const newsRuns = []
for (let run = 0; run < RUNS; run++) {
  bareRuns.push(await firstDrawing(browser, bare.address, 'main'))
  appRuns.push(await firstDrawing(browser, app.address, 'nav', { stored: signedIn() }))
  newsRuns.push(await firstDrawing(browser, app.address, '.web-view .banners', { stored: signedIn(), pictures: false }))
}

const phone = await slowPhone(browser, signedIn())
await phone.page.goto(app.address)
await phone.page.locator('.countdown').click()
await phone.page.waitForSelector('nav')
// By then the service worker has cached the whole app.
await phone.page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { polling: 500 })
const open = (count: number, rest = 50) => openings(phone.page, count, HYBRID_PAGE, rest)
await open(1)
const again = await open(99, 150)
await open(100)
const heap = await heapAfter(phone.devtools)
await open(200)
const laterHeap = await heapAfter(phone.devtools)
const adding = await addedPages(phone.page, phone.devtools)

await browser.close()
await app.stop()
bare.stop()

const bareTime = median(bareRuns.map(run => run.time))
const appTime = median(appRuns.map(run => run.time))
const newsTime = median(newsRuns.map(run => run.time))
const missed = [
  figure('a bare Vue page, address to drawing', bareTime, 'ms'),
  figure("the app, address to a resident's tab shell", appTime, 'ms'),
  figure("the app's time over the bare page's", appTime / bareTime, 'times', 2.2),
  figure('the app over the wire until then', median(appRuns.map(run => run.bytes)) / 1000, 'KB', 150),
  figure('the first screen of news', newsTime, 'ms'),
  figure("its time over the bare page's", newsTime / bareTime, 'times', 2.6),
  figure('all over the wire until then but pictures', median(newsRuns.map(run => run.bytes)) / 1000, 'KB', 200),
  figure('the slowest frame while news are added', adding, 'ms', 100),
  figure('a hybrid page opened again', median(again), 'ms', 40),
  figure('heap after 200 openings and closings', heap / 1e6, 'MB'),
  figure('its growth after 200 more', (laterHeap / heap - 1) * 100, '%', 5),
].filter(Boolean)
process.exit(missed.length ? 1 : 0)

function figure(what: string, value: number, unit: string, bar = Infinity) {
  const missed = value > bar
  const limit = bar < Infinity ? `at most ${bar}${missed ? '  MISSED' : ''}` : ''
  console.log(`${what.padEnd(46)}${value.toFixed(1).padStart(8)} ${unit.padEnd(6)}${limit}`)
  return missed
}
