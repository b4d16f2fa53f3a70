import type { Browser, CDPSession, Page } from '@playwright/test'

export const median = (figures: number[]) => figures.toSorted((a, b) => a - b)[figures.length >> 1]

/** How long the reference phone takes for `timeBuilding`, in ms. */
const PHONE = 110
const latest: number[] = []

/** By how much the reference phone is slower than this machine, whose own speed varies by half. */
async function slowness(browser: Browser) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  await page.setContent('<main></main>')
  latest.unshift(median(await page.evaluate(timeBuilding)))
  await context.close()
  latest.splice(9)
  return Math.max(1, PHONE / median(latest))
}

/** Times what an app does most: it creates elements with texts and styles, and lays them out. */
async function timeBuilding() {
  const times: number[] = []
  while (times.length < 15) {
    await new Promise(resolve => setTimeout(resolve, 5))
    const begun = performance.now()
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
    times.push(performance.now() - begun)
  }
  return times
}

/** A fresh browser profile on a slow phone, with what its store holds. */
export async function slowPhone(browser: Browser, stored: Record<string, string> = {}) {
  const rate = await slowness(browser)
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
  const page = await context.newPage()
  await page.addInitScript('globalThis.__name = named => named') // tsx wraps the functions below in it
  await page.addInitScript(entries => Object.assign(localStorage, entries), stored)
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  return { page, devtools, close: () => context.close() }
}

const DRAWN = 'drawn at '

interface Drawing {
  stored?: Record<string, string>
  /** Whether pictures are waited for, and weighed. */
  pictures?: boolean
}

/** From the address to the frame that shows `what`: milliseconds, and bytes over the wire until then. */
export async function firstDrawing(browser: Browser, address: string, what: string, { stored, pictures = true }: Drawing = {}) {
  const { page, devtools, close } = await slowPhone(browser, stored)
  const network = { offline: false, latency: 40, downloadThroughput: 10e6 / 8, uploadThroughput: 10e6 / 8 }
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', network)
  const loads: { at: number; bytes: number }[] = []
  let begun = Infinity
  const light = new Set<string>()
  devtools.on('Network.requestWillBeSent', ({ timestamp, requestId, type }) => {
    begun = Math.min(begun, timestamp)
    if (type === 'Image' && !pictures) light.add(requestId)
  })
  devtools.on('Network.loadingFinished', ({ timestamp, requestId, encodedDataLength }) =>
    loads.push({ at: timestamp, bytes: light.has(requestId) ? 0 : encodedDataLength }),
  )
  await page.addInitScript(noteDrawing, [what, DRAWN, pictures] as const)
  const drawn = page.waitForEvent('console', message => message.text().startsWith(DRAWN))
  await page.goto(address)
  const time = Number((await drawn).text().slice(DRAWN.length))
  await close()
  const until = begun + time / 1000
  return { time, bytes: loads.reduce((sum, { at, bytes }) => (at <= until ? sum + bytes : sum), 0) }
}

function noteDrawing([what, drawn, pictures]: readonly [string, string, boolean]) {
  let countdown: HTMLElement | null = null
  const look = () => {
    // The entry page's countdown is tapped away as soon as it shows; within a frame, its outcome would count from the next.
    if (!countdown && (countdown = document.querySelector('.countdown'))) setTimeout(() => countdown!.click())
    const part = document.querySelector(what)
    const stands = part && (!pictures || [...part.querySelectorAll('img')].every(picture => picture.complete))
    if (!stands) return requestAnimationFrame(look)
    // Right after this frame, before anything else that waits for it.
    window.scheduler.postTask(() => console.log(drawn + performance.now()), { priority: 'user-blocking' })
  }
  requestAnimationFrame(look)
}

/**
 * Opens a hybrid page and closes it again, a number of times, with a rest after each: milliseconds until the page stands laid
 * out.
 */
export const openings = (page: Page, count: number, address: string, rest: number) =>
  page.evaluate(
    async ([count, address, rest]) => {
      const times: number[] = []
      for (let i = 0; i < count; i++) {
        const begun = performance.now()
        const view = await window.openView(address)
        document.body.getBoundingClientRect()
        times.push(performance.now() - begun)
        await new Promise(resolve => setTimeout(resolve, rest))
        view.close()
        await new Promise(resolve => setTimeout(resolve, rest))
      }
      return times
    },
    [count, address, rest] as const,
  )

/**
 * Scrolls through a channel of 500 articles. Milliseconds of the slowest frame while each page is added, but for one page in
 * twenty, when the browser may have tidied up its memory.
 */
export async function addedPages(page: Page, devtools: CDPSession) {
  await page.getByRole('tab', { name: '要闻' }).click()
  const rows = page.locator('.web-view article:visible')
  await page.evaluate(() => {
    window.slowest = {}
    new PerformanceObserver(frames => {
      const page = document.querySelectorAll('.web-view article').length
      for (const { duration } of frames.getEntries()) window.slowest[page] = Math.max(window.slowest[page] ?? 0, duration)
    }).observe({ type: 'long-animation-frame' })
  })
  const flick = { x: 200, y: 700, yDistance: -560, speed: 4000, gestureSourceType: 'mouse', repeatCount: 4 } as const
  while ((await rows.count()) < 500) await devtools.send('Input.synthesizeScrollGesture', flick)
  const frames = Object.values(await page.evaluate(() => window.slowest)).toSorted((a, b) => b - a)
  return frames[Math.floor(500 / 8 / 20)] ?? 0
}

export async function heapAfter(devtools: CDPSession) {
  await devtools.send('HeapProfiler.collectGarbage')
  return (await devtools.send('Runtime.getHeapUsage')).usedSize
}

declare global {
  interface Window {
    scheduler: { postTask(task: () => void, options: { priority: 'user-blocking' }): Promise<void> }
    slowest: Record<number, number>
    openView: typeof import('../../src/platform/views').open
  }
}
