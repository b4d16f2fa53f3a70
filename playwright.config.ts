import { createServer, type AddressInfo } from 'node:net'
import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium.mjs'

// The workers inherit the port, so that they all meet the one sandbox.
process.env.PORT ||= String(await freePort())
// The city's clocks and the phone's go alike.
process.env.TZ = 'Asia/Shanghai'
const app = `http://localhost:${process.env.PORT}`

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  // All browsers meet the one city, which more of them would keep waiting.
  workers: Math.min(8, Math.ceil(availableParallelism() / 2)),
  forbidOnly: !!process.env.CI,
  retries: process.env.CI ? 1 : 0,
  // Room for a machine that does other work beside them.
  timeout: 90_000,
  expect: { timeout: 15_000 },
  reporter: process.env.CI ? 'line' : 'list',
  // With LIVE=1 the tests meet the sources as they are. A build is had in no time, and pages load ten times as fast from it.
  webServer: {
    command: `${process.env.LIVE ? 'npm run build:sandbox && ' : ''}tsx sandbox/main.ts`,
    url: app,
    reuseExistingServer: true,
    timeout: 300_000,
  },
  use: {
    baseURL: app,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: process.env.TZ,
    serviceWorkers: 'block',
    trace: 'on-first-retry',
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: findChromium(),
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--disable-quic',
        // As in a phone's web view, frames share the app's process. With their own, a busy Chromium leaves some of them white.
        '--disable-site-isolation-trials',
      ],
    },
  },
})

function freePort() {
  return new Promise<number>(resolve => {
    const server = createServer().listen(0, () => {
      const { port } = server.address() as AddressInfo
      server.close(() => resolve(port))
    })
  })
}
