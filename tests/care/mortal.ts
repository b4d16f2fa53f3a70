import { chromium, type Browser, type Page } from '@playwright/test'
import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { rmSync } from 'node:fs'
import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { createInterface } from 'node:readline'
import config from '../../playwright.config'

/** A browser whose process can be killed at any moment, and started again with the same profile on disk. */
export async function mortalPhone() {
  const disk = await mkdtemp(`${tmpdir()}/phone-`)
  const { launchOptions, baseURL } = config.use!
  let running: ChildProcess
  let browser: Browser
  // Also ends the browser of a failed test.
  process.once('exit', () => {
    running?.kill('SIGKILL')
    rmSync(disk, { recursive: true, force: true, maxRetries: 5 })
  })

  async function die() {
    const gone = once(running, 'exit')
    running.kill('SIGKILL')
    await gone
  }

  return {
    address: baseURL!,
    async start(): Promise<Page> {
      running = spawn(launchOptions!.executablePath ?? chromium.executablePath(), [
        ...launchOptions!.args!,
        '--headless=new',
        '--no-sandbox',
        '--no-first-run',
        '--mute-audio',
        '--lang=zh-CN',
        '--remote-debugging-port=0',
        `--user-data-dir=${disk}`,
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        'about:blank',
      ])
      const address = await new Promise<string>((resolve, reject) => {
        // Keeps reading, because a full pipe would block the browser.
        createInterface(running.stderr!).on('line', line => {
          const [address] = /ws:\S+/.exec(line) ?? []
          if (address) resolve(address)
        })
        running.once('exit', () => reject(new Error('The browser has not started')))
      })
      // On a busy machine this rarely hangs. Nothing has happened in the browser yet, so it is started anew.
      const connected = await chromium.connectOverCDP(address, { timeout: 10_000 }).catch(() => undefined)
      if (!connected) {
        await die()
        return this.start()
      }
      browser = connected
      const [context] = browser.contexts()
      await context.grantPermissions(['geolocation', 'camera', 'microphone'])
      const page = await context.newPage()
      await page.setViewportSize({ width: 390, height: 844 })
      return page
    },
    async kill() {
      await die()
      await browser.close().catch(() => {})
    },
    /** Closes the browser in an orderly way, with everything written to disk. */
    async turnOff() {
      const gone = once(running, 'exit')
      const session = await browser.newBrowserCDPSession()
      await session.send('Browser.close').catch(() => {})
      await gone
    },
  }
}
