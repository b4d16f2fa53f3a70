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
  const profile = await mkdtemp(`${tmpdir()}/phone-`)
  const { launchOptions, baseURL } = config.use!
  let browserProcess: ChildProcess
  let browser: Browser
  // Also ends the browser of a failed test.
  process.once('exit', () => {
    browserProcess?.kill('SIGKILL')
    rmSync(profile, { recursive: true, force: true, maxRetries: 5 })
  })

  async function killBrowser() {
    const exited = once(browserProcess, 'exit')
    browserProcess.kill('SIGKILL')
    await exited
  }

  return {
    address: baseURL!,
    async start(): Promise<Page> {
      browserProcess = spawn(launchOptions!.executablePath ?? chromium.executablePath(), [
        ...launchOptions!.args!,
        '--headless=new',
        '--no-sandbox',
        '--no-first-run',
        '--mute-audio',
        '--lang=zh-CN',
        '--remote-debugging-port=0',
        `--user-data-dir=${profile}`,
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        'about:blank',
      ])
      const address = await new Promise<string>((resolve, reject) => {
        // Reads the output to its end, because a full pipe would block the browser.
        createInterface(browserProcess.stderr!).on('line', line => {
          const [address] = /ws:\S+/.exec(line) ?? []
          if (address) resolve(address)
        })
        browserProcess.once('exit', () => reject(new Error('The browser has not started')))
      })
      // On a busy machine the browser now and then doesn't answer. Nothing has happened in it yet, so another one is started.
      const connected = await chromium.connectOverCDP(address, { timeout: 10_000 }).catch(() => undefined)
      if (!connected) {
        await killBrowser()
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
      await killBrowser()
      await browser.close().catch(() => {})
    },
    /** Closes the browser in an orderly way, with everything written to disk. */
    async turnOff() {
      const exited = once(browserProcess, 'exit')
      const session = await browser.newBrowserCDPSession()
      await session.send('Browser.close').catch(() => {})
      await exited
    },
  }
}
