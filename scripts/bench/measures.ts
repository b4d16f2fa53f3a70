import type { Browser, CDPSession, Page } from '@playwright/test'

export const median = (figures: number[]) => figures.toSorted((a, b) => a - b)[figures.length >> 1]

/** In ms: the result of `timeLayout` on the slow phone that the benchmark imitates. */
const PHONE_TIME = 110
const latestTimes: number[] = []

/** How many times slower that phone is than this machine, whose own speed varies by half. */
async function slowdown(browser: Browser) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  await page.setContent('<main></main>')
  latestTimes.unshift(median(await page.evaluate(timeLayout)))
  await context.close()
  latestTimes.splice(9)
  return Math.max(1, PHONE_TIME / median(latestTimes))
}

/** Measures what an app does most: creating elements with texts and styles, and laying them out. */
async function timeLayout() {
  const times: number[] = []
  while (times.length < 15) {
    await new Promise(resolve => setTimeout(resolve, 5))
    const startedAt = performance.now()
    const rows = Array.from({ length: 600 }, (_, index) => {
      const row = document.createElement('section')
      row.style.cssText = `display: flex; padding: 3px; font-size: ${12 + (index % 5)}px`
      const title = document.createElement('span')
      title.textContent = `城市服务 ${index}`
      row.append(title, document.createElement('b'), `article ${index}`)
      return row
    })
    document.querySelector('main')!.replaceChildren(...rows)
    document.body.getBoundingClientRect()
    times.push(performance.now() - startedAt)
  }
  return times
}

/** Opens a new browser profile with the speed of a slow phone. `stored` are the first entries of the app's store. */
export async function slowPhone(browser: Browser, stored: Record<string, string> = {}) {
  const rate = await slowdown(browser)
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
  const page = await context.newPage()
  // tsx wraps the functions that run in the page in calls of `__name`.
  await page.addInitScript('globalThis.__name = named => named')
  await page.addInitScript(entries => Object.assign(localStorage, entries), stored)
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  return { page, devtools, close: () => context.close() }
}

const DRAWN_AT = 'drawn at '

interface Drawing {
  stored?: Record<string, string>
  /** Whether the drawing is complete only with its pictures, and their bytes count too. */
  pictures?: boolean
}

/**
 * Opens the address. Returns the time in ms until the element `what` is drawn, and the bytes that were transferred until then.
 */
export async function timeFirstDrawing(
  browser: Browser,
  address: string,
  what: string,
  { stored, pictures = true }: Drawing = {},
) {
  const { page, devtools, close } = await slowPhone(browser, stored)
  const network = { offline: false, latency: 40, downloadThroughput: 10e6 / 8, uploadThroughput: 10e6 / 8 }
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', network)
  const loads: { at: number; bytes: number }[] = []
  let startedAt = Infinity
  const ignored = new Set<string>()
  devtools.on('Network.requestWillBeSent', ({ timestamp, requestId, type }) => {
    startedAt = Math.min(startedAt, timestamp)
    if (type === 'Image' && !pictures) ignored.add(requestId)
  })
  devtools.on('Network.loadingFinished', ({ timestamp, requestId, encodedDataLength }) =>
    loads.push({ at: timestamp, bytes: ignored.has(requestId) ? 0 : encodedDataLength }),
  )
  await page.addInitScript(reportDrawing, [what, DRAWN_AT, pictures] as const)
  const drawn = page.waitForEvent('console', message => message.text().startsWith(DRAWN_AT))
  await page.goto(address)
  const time = Number((await drawn).text().slice(DRAWN_AT.length))
  await close()
  const until = startedAt + time / 1000
  return { time, bytes: loads.reduce((sum, { at, bytes }) => (at <= until ? sum + bytes : sum), 0) }
}

function reportDrawing([what, prefix, pictures]: readonly [string, string, boolean]) {
  let countdown: HTMLElement | null = null
  const check = () => {
    // Skips the advert as soon as it shows, but after this frame, so that the frame isn't counted as slower.
    if (!countdown && (countdown = document.querySelector('.countdown'))) setTimeout(() => countdown!.click())
    const part = document.querySelector(what)
    const isDrawn = part && (!pictures || [...part.querySelectorAll('img')].every(picture => picture.complete))
    if (!isDrawn) return requestAnimationFrame(check)
    // Reports the time right after this frame, before any other task.
    window.scheduler.postTask(() => console.log(prefix + performance.now()), { priority: 'user-blocking' })
  }
  requestAnimationFrame(check)
}

/**
 * Opens and closes a hybrid page `count` times, with a pause after each. Returns the times in ms until the page was laid out.
 */
export const timeOpenings = (page: Page, count: number, address: string, pause: number) =>
  page.evaluate(
    async ([count, address, pause]) => {
      const times: number[] = []
      for (let i = 0; i < count; i++) {
        const startedAt = performance.now()
        const view = await window.openView(address)
        document.body.getBoundingClientRect()
        times.push(performance.now() - startedAt)
        await new Promise(resolve => setTimeout(resolve, pause))
        view.close()
        await new Promise(resolve => setTimeout(resolve, pause))
      }
      return times
    },
    [count, address, pause] as const,
  )

const ARTICLES = 500
/** How many articles load at a time. */
const PAGE_SIZE = 8

/**
 * Scrolls through a channel until 500 articles have loaded. Returns the time in ms of the slowest frame, without the slowest
 * twentieth: in these frames the browser may have collected garbage.
 */
export async function timeScrolling(page: Page, devtools: CDPSession) {
  await page.getByRole('tab', { name: '要闻' }).click()
  const rows = page.locator('.web-view article:visible')
  await page.evaluate(() => {
    window.slowest = {}
    new PerformanceObserver(frames => {
      const loaded = document.querySelectorAll('.web-view article').length
      for (const { duration } of frames.getEntries()) window.slowest[loaded] = Math.max(window.slowest[loaded] ?? 0, duration)
    }).observe({ type: 'long-animation-frame' })
  })
  const flick = { x: 200, y: 700, yDistance: -560, speed: 4000, gestureSourceType: 'mouse', repeatCount: 4 } as const
  while ((await rows.count()) < ARTICLES) await devtools.send('Input.synthesizeScrollGesture', flick)
  const frames = Object.values(await page.evaluate(() => window.slowest)).toSorted((a, b) => b - a)
  return frames[Math.floor(ARTICLES / PAGE_SIZE / 20)] ?? 0
}

/** The used memory in bytes, after a garbage collection. */
export async function heapSize(devtools: CDPSession) {
  await devtools.send('HeapProfiler.collectGarbage')
  return (await devtools.send('Runtime.getHeapUsage')).usedSize
}

declare global {
  interface Window {
    scheduler: { postTask(task: () => void, options: { priority: 'user-blocking' }): Promise<void> }
    /** The time in ms of the slowest frame, by the number of articles that had loaded by then. */
    slowest: Record<number, number>
    openView: typeof import('../../src/platform/views').open
  }
}
