import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import { findChromium } from '../../scripts/chromium.mjs'

const usage = `PORT=8080 npx tsx tests/care/kills.ts [times]

A care worker records visits without a network and sends them later, while the browser's process is killed again and again, a
hundred times by default. Prints how many visits were lost and how many doubled. The sandbox has to run at that port.
`

if (!process.env.PORT) {
  console.log(usage)
  process.exit(1)
}
process.env.TZ = 'Asia/Shanghai'
const { back, button, control, launch, newcomer, tap, titled } = await import('../city')
const care = await import('./offlineVisits')

const times = Number(process.argv[2] ?? 100)
const profile = mkdtempSync(join(tmpdir(), 'kills-'))

/** In a group of its own, which a kill ends as a whole. */
async function openBrowser() {
  const browser = spawn(
    findChromium()!,
    [
      '--headless=new',
      '--no-sandbox',
      '--no-first-run',
      '--disable-background-networking',
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      '--remote-debugging-port=0',
      `--user-data-dir=${profile}`,
      'about:blank',
    ],
    { detached: true, stdio: ['ignore', 'ignore', 'pipe'] },
  )
  const ended = new Promise<void>(resolve => browser.once('exit', () => resolve()))
  const door = await new Promise<string>((resolve, reject) => {
    let said = ''
    browser.stderr.on('data', text => {
      const found = /listening on (ws:\S+)/.exec((said += text))
      if (found) resolve(found[1])
    })
    ended.then(() => reject(new Error(said)))
  })
  const connection = await chromium.connectOverCDP(door)
  const page = await connection.contexts()[0].newPage()
  page.setDefaultTimeout(15_000)
  await page.setViewportSize({ width: 390, height: 844 })
  care.photograph(page)
  return {
    page,
    async kill() {
      process.kill(-browser.pid!, 'SIGKILL')
      await ended
      await connection.close().catch(() => {})
    },
    async close() {
      await (await connection.newBrowserCDPSession()).send('Browser.close').catch(() => {})
      await ended
    },
  }
}

const address = `http://localhost:${process.env.PORT}/`

/** Without a network the app opens at sign-in, which lets care workers go on. */
async function startOffline(page: Page) {
  await page.addInitScript(() => (sessionStorage.phone ??= '{"network":{"type":"none","radio":"none"}}'))
  await page.goto(address)
  await tap(page, '养老入口')
  await titled(page, '居家养老服务')
}

/** What the worker has seen done, by the start of the visit. */
interface Seen {
  photos: number
  recorded?: boolean
  ended?: boolean
  sent?: boolean
}
const seen = new Map<string, Seen>()
const note = (start: string, more: Partial<Seen> = {}) => seen.set(start, { photos: 0, ...seen.get(start), ...more })
const lost = new Set<string>()

/** One step after the other, as the list of visits has it. */
async function work(page: Page) {
  const visits = await care.stored(page)
  const running = visits.find(({ end_time }) => !end_time)
  const over = visits.find(({ end_time }) => end_time)
  if (over && Math.random() < 0.4) return send(page, over.start_time)

  if (running) await care.openFromList(page, running.start_time)
  else await care.begin(page)
  const start = running?.start_time ?? (await care.stored(page)).at(-1)!.start_time
  note(start)
  while ((await care.photos(page).count()) < 3) {
    await care.addPhoto(page)
    note(start, { photos: await care.photos(page).count() })
  }
  if (!(await button(page, '删除录音').isVisible())) await care.addRecording(page)
  note(start, { recorded: true })
  await care.end(page)
  note(start, { ended: true })
  if (running) await leaveList(page)
}

async function leaveList(page: Page) {
  await titled(page, '服务记录')
  await back(page)
  await titled(page, '居家养老服务')
}

async function send(page: Page, start: string) {
  await care.openFromList(page, start)
  await care.network(page, true)
  if (await care.submit(page)) note(start, { sent: true })
  else await back(page)
  await leaveList(page)
  await care.network(page, false)
}

/** What the worker has seen done is there after a kill, on the phone or at the server. */
async function check(page: Page) {
  const [waiting, known] = [await care.stored(page), await care.reported(page, username)]
  for (const [start, { photos, recorded, ended }] of seen) {
    const visit = waiting.find(({ start_time }) => start_time === start)
    const there = known.find(visit => visit.start === start)
    const pictures = there?.pictures ?? visit?.service_pics?.split(',').filter(Boolean) ?? []
    const isWhole = there || (visit && (!recorded || visit.service_rec) && (!ended || visit.end_time))
    if (!isWhole || pictures.length < photos) lost.add(start)
  }
}

// The browser has long had on disk who the worker is.
const first = await openBrowser()
const { username, user_token, uid } = await newcomer(first.page, '13800000003')
await launch(first.page, { jk_user_token: user_token, jk_user_id: String(uid) }, address)
await first.page.waitForFunction(() => localStorage.zhyl_attendant && localStorage.jk_uuid)
await control(first.page, 'reports', { username, how: 'any', times: '1000000' })
await first.close()

for (let kill = 1; kill <= times; kill++) {
  const { page, ...browser } = await openBrowser()
  await startOffline(page)
  await check(page)
  let killed = false
  const working = (async () => {
    for (;;) await work(page)
  })().catch(fault => killed || console.log(String(fault)))
  await new Promise(resolve => setTimeout(resolve, Math.random() * 12_000))
  killed = true
  await browser.kill()
  await working
  console.log(`${kill} kills, ${seen.size} visits begun, ${lost.size} lost`)
}

const last = await openBrowser()
await control(last.page, 'reports', { username, times: '0' })
await startOffline(last.page)
while ((await care.stored(last.page)).length) await work(last.page)
await check(last.page)
const starts = (await care.reported(last.page, username)).map(({ start }) => start)
const missing = [...seen.keys()].filter(start => !starts.includes(start))
console.log(`${times} kills, ${starts.length} visits at the server`)
console.log(`lost: ${new Set([...lost, ...missing]).size}`, ...lost, ...missing)
console.log(`doubled: ${starts.length - new Set(starts).size}`)
await last.close()
rmSync(profile, { recursive: true, force: true })
process.exit()
