import { chromium, type Browser, type Page } from '@playwright/test'
import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { rmSync } from 'node:fs'
import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { createInterface } from 'node:readline'
import config from '../../playwright.config'

/** A phone that can die at any moment: its browser's process is killed, and started again with what was on its disk. */
export async function mortalPhone() {
  const disk = await mkdtemp(`${tmpdir()}/phone-`)
  const { launchOptions, baseURL } = config.use!
  let running: ChildProcess
  let browser: Browser
  // A test that fails never comes to the phone's end.
  process.once('exit', () => {
    running?.kill('SIGKILL')
    rmSync(disk, { recursive: true, force: true, maxRetries: 5 })
  })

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
      ])
      for await (const line of createInterface(running.stderr!)) {
        const [address] = /ws:\/\/\S+/.exec(line) ?? []
        if (!address) continue
        browser = await chromium.connectOverCDP(address)
        const [context] = browser.contexts()
        await context.grantPermissions(['geolocation', 'camera', 'microphone'])
        const page = await context.newPage()
        await page.setViewportSize({ width: 390, height: 844 })
        return page
      }
      throw new Error('The browser has not started')
    },
    async kill() {
      const gone = once(running, 'exit')
      running.kill('SIGKILL')
      await gone
      await browser.close().catch(() => {})
    },
    /** All that it was told stands on its disk. */
    async turnOff() {
      const gone = once(running, 'exit')
      const session = await browser.newBrowserCDPSession()
      await session.send('Browser.close').catch(() => {})
      await gone
    },
  }
}
