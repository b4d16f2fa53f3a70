import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import config from '../playwright.config'
import { arrive, grouped, pageNamed, visitorOf } from '../tests/openings'

const usage = `npm run look -- /pages/my/My src/hybrid/html/pages/my/seting.vue

Draws pages at both phone sizes into looks/, and tells what is wrong with them.

  --as=13800000003   signed in as another resident; --as= for nobody
  PORT=8080          takes the app that runs there, else the sources as they are
`

const { values, positionals } = parseArgs({ allowPositionals: true, options: { as: { type: 'string' } } })
const unknown = positionals.filter(name => !pageNamed(name))
if (unknown.length || !positionals.length) {
  console.log(unknown.length ? `There is no page ${unknown.join(', ')}.` : usage)
  process.exit(1)
}
const addresses = positionals.map(name => pageNamed(name)!)

mkdirSync('looks', { recursive: true })
const port = Number(process.env.PORT)
const runs = await fetch(`http://localhost:${port}`).catch(() => undefined)
const sandbox = runs ? undefined : await (await import('../sandbox/server')).startSandbox({ port, dev: true })
const browser = await chromium.launch(config.use!.launchOptions)
const faults = await Promise.all([draw(390, 844), draw(360, 640)])
for (const fault of new Set(faults.flat())) console.log(fault)
await browser.close()
await sandbox?.stop()

async function draw(width: number, height: number) {
  const context = await browser.newContext({ ...config.use, viewport: { width, height }, deviceScaleFactor: 2 })
  const found: string[] = []
  for (const [who, seen] of grouped(addresses, address => values.as ?? visitorOf(address))) {
    const page = await context.newPage()
    const visit = await arrive(page, who)
    for (const address of seen) {
      for (const fault of await visit(address)) found.push(`${address}: ${fault}`)
      const name = address.replace('/html/pages/', '/').replace('/pages/', '/').slice(1).replaceAll('/', '-')
      await page.screenshot({ path: `looks/${name}-${width}.png`, animations: 'disabled' })
      console.log(`looks/${name}-${width}.png`)
    }
    // All pages of a context share one store, so the next one must not open beside it.
    await page.close()
  }
  return found
}
