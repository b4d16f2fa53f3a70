/*
 * Visits the named pages in Chromium at two phone sizes and saves a screenshot of each. Names are
 * checked first, so an unknown one ends the run before a browser starts. The pages come from the
 * app that already answers at the port, else from a sandbox started here. Both sizes run at once
 * in one browser, each in its own context, and their faults are printed at the end.
 */
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import config from '../playwright.config'
import { arrive, grouped, pageNamed, visitorOf } from '../tests/openings'

const usage = `npm run look -- /pages/my/My src/hybrid/html/pages/my/seting.vue

Saves screenshots of pages in looks/, for a large and a small phone, and prints the pages' faults.

  --as=13800000003   signs in as another resident; --as= as a guest
  PORT=8080          uses the app that runs at this port, instead of starting one from the sources
`

const { values, positionals } = parseArgs({ allowPositionals: true, options: { as: { type: 'string' } } })
const unknownNames = positionals.filter(name => !pageNamed(name))
if (unknownNames.length || !positionals.length) {
  console.log(unknownNames.length ? `There is no page ${unknownNames.join(', ')}.` : usage)
  process.exit(1)
}
const addresses = positionals.map(name => pageNamed(name)!)

mkdirSync('looks', { recursive: true })
const port = Number(process.env.PORT)
const runningApp = await fetch(`http://localhost:${port}`).catch(() => undefined)
const sandbox = runningApp ? undefined : await (await import('../sandbox/server')).startSandbox({ port, dev: true })
const browser = await chromium.launch(config.use!.launchOptions)
const faults = await Promise.all([takeScreenshots(390, 844), takeScreenshots(360, 640)])
// Both sizes can report the same fault in the same words; the set prints it once.
for (const fault of new Set(faults.flat())) console.log(fault)
await browser.close()
// An app that was already running stays up.
await sandbox?.stop()

async function takeScreenshots(width: number, height: number) {
  const context = await browser.newContext({ ...config.use, viewport: { width, height }, deviceScaleFactor: 2 })
  const found: string[] = []
  // `??` keeps an empty `--as=`, which means a guest; `||` would fall back to the page's own
  // visitor.
  for (const [visitor, pagesToVisit] of grouped(addresses, address => values.as ?? visitorOf(address))) {
    const page = await context.newPage()
    const visit = await arrive(page, visitor)
    for (const address of pagesToVisit) {
      for (const fault of await visit(address)) found.push(`${address}: ${fault}`)
      // `/hybrid/html/pages/my/seting` becomes `hybrid-my-seting`, and `/pages/my/My` becomes
      // `my-My`.
      const name = address.replace('/html/pages/', '/').replace('/pages/', '/').slice(1).replaceAll('/', '-')
      await page.screenshot({ path: `looks/${name}-${width}.png`, animations: 'disabled' })
      console.log(`looks/${name}-${width}.png`)
    }
    // All tabs of a browser context share one store, so this one closes before the next opens.
    await page.close()
  }
  return found
}
