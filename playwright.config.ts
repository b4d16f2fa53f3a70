import { createServer, type AddressInfo } from 'node:net'
import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium.mjs'

// The workers inherit the port, so that all tests use the same sandbox.
process.env.PORT ||= String(await freePort())
// The sandbox and the browsers use the same time zone.
process.env.TZ = 'Asia/Shanghai'
const app = `http://localhost:${process.env.PORT}`

const disabledFeatures = [
  // Otherwise Chromium opens two pages for the suggestions of its address bar beside each of ours.
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  // Playwright's own list, which this one replaces, without what only other systems and browsers know.
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsUpgrades',
  'HttpsFirstBalancedModeAutoEnable',
  'LensOverlay',
  'MediaRouter',
  'PaintHolding',
  'SuppressFullscreenFromUnfocusedView',
  'ThirdPartyStoragePartitioning',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'OptimizationHints',
  'NetworkTimeServiceQuerying',
  'AimEnabled',
  'PreconnectToSearch',
]

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  // All browsers use the same sandbox, which would be too slow for more of them.
  workers: Math.min(8, Math.round(availableParallelism() * 0.6)),
  forbidOnly: !!process.env.CI,
  retries: process.env.CI ? 1 : 0,
  // Long enough for a machine that does other work at the same time.
  timeout: 90_000,
  expect: { timeout: 15_000 },
  reporter: process.env.CI ? 'line' : 'list',
  // LIVE=1 builds the current sources first. That takes seconds, and pages load ten times as fast as from a dev server.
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
        // As in a phone's web view, iframes run in the app's process. Otherwise a busy Chromium leaves some of them blank.
        '--disable-site-isolation-trials',
        `--disable-features=${disabledFeatures.join(',')}`,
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
