import type { Browser, CDPSession, Page } from '@playwright/test'

export const median = (figures: number[]) => figures.toSorted((a, b) => a - b)[figures.length >> 1]

/** A fresh browser profile on a slow phone, with what its store holds. */
export async function slowPhone(browser: Browser, stored: Record<string, string> = {}) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
  const page = await context.newPage()
  await page.addInitScript('globalThis.__name = named => named') // tsx wraps the functions below in it
  await page.addInitScript(entries => Object.assign(localStorage, entries), stored)
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return { page, devtools, close: () => context.close() }
}

const DRAWN = 'drawn at '

/** From the address to the frame that shows `what` with its pictures: milliseconds, and bytes over the wire until then. */
export async function firstDrawing(browser: Browser, address: string, what: string, stored?: Record<string, string>) {
  const { page, devtools, close } = await slowPhone(browser, stored)
  const network = { offline: false, latency: 40, downloadThroughput: 10e6 / 8, uploadThroughput: 10e6 / 8 }
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', network)
  const loads: { at: number; bytes: number }[] = []
  let begun = Infinity
  devtools.on('Network.requestWillBeSent', ({ timestamp }) => (begun = Math.min(begun, timestamp)))
  devtools.on('Network.loadingFinished', ({ timestamp, encodedDataLength }) =>
    loads.push({ at: timestamp, bytes: encodedDataLength }),
  )
  await page.addInitScript(noteDrawing, [what, DRAWN] as const)
  const drawn = page.waitForEvent('console', message => message.text().startsWith(DRAWN))
  await page.goto(address)
  const time = Number((await drawn).text().slice(DRAWN.length))
  await close()
  const until = begun + time / 1000
  return { time, bytes: loads.reduce((sum, { at, bytes }) => (at <= until ? sum + bytes : sum), 0) }
}

function noteDrawing([what, drawn]: readonly [string, string]) {
  let countdown: HTMLElement | null = null
  const look = () => {
    // The entry page's countdown is tapped away as soon as it shows; within a frame, its outcome would count from the next.
    if (!countdown && (countdown = document.querySelector('.countdown'))) setTimeout(() => countdown!.click())
    const part = document.querySelector(what)
    const stands = part && [...part.querySelectorAll('img')].every(picture => picture.complete)
    if (!stands) return requestAnimationFrame(look)
    // Right after this frame, before anything else that waits for it.
    window.scheduler.postTask(() => console.log(drawn + performance.now()), { priority: 'user-blocking' })
  }
  requestAnimationFrame(look)
}

/** Opens a hybrid page and closes it again, a number of times, with a rest after each: milliseconds until the page stands laid out. */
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

export async function heapAfter(devtools: CDPSession) {
  await devtools.send('HeapProfiler.collectGarbage')
  return (await devtools.send('Runtime.getHeapUsage')).usedSize
}

declare global {
  interface Window {
    scheduler: { postTask(task: () => void, options: { priority: 'user-blocking' }): Promise<void> }
    openView: typeof import('../../src/platform/views').open
  }
}
