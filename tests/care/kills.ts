import type { Page, Request, Response } from '@playwright/test'
import { EventEmitter, once } from 'node:events'
import { setTimeout as sleep } from 'node:timers/promises'

const usage = `PORT=8080 npx tsx tests/care/kills.ts [times]

A care worker records visits without a network and sends them later, while the browser's process is killed again and again, a
hundred times by default, mostly just when something is stored or sent. Prints how many visits were lost, doubled, or came back
after they had been sent. The sandbox has to run at that port.
`

if (!process.env.PORT) {
  console.log(usage)
  process.exit(1)
}
process.env.TZ = 'Asia/Shanghai'
const { back, button, control, launch, newcomer, tap, titled } = await import('../city')
const { signIn } = await import('../sign-in/steps')
const { mortalPhone } = await import('./mortal')
const care = await import('./offlineVisits')

const times = Number(process.argv[2] ?? 100)
const phone = await mortalPhone()

/** Emits when a kill would hurt most: a visit is being stored or sent, is answered, or the worker has just seen a step done. */
const moments = new EventEmitter()
const strike = () => void moments.emit('moment')

async function wake() {
  const page = await phone.start()
  page.setDefaultTimeout(15_000)
  care.photograph(page)
  const look = (message: Request | Response) => message.url().endsWith('zhyl/service/report') && strike()
  page.on('request', look)
  page.on('response', look)
  await page.exposeFunction('strike', strike)
  await page.addInitScript(() => {
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, text) {
      setItem.call(this, key, text)
      if (key === 'zhyl_service_record') Object(window).strike()
    }
  })
  return page
}

/** Without a network the app opens with sign-in, from where care workers reach the offline pages. */
async function startOffline(page: Page) {
  await page.addInitScript(() => (sessionStorage.phone ??= '{"network":{"type":"none","radio":"none"}}'))
  await page.goto(phone.address)
  await tap(page, '养老入口')
  await titled(page, '居家养老服务')
}

/** The steps of a visit that the app has shown as done. */
interface Seen {
  photos: number
  recorded?: boolean
  ended?: boolean
  sent?: boolean
}
const seen = new Map<string, Seen>()
function note(start: string, more: Partial<Seen> = {}) {
  seen.set(start, { photos: 0, ...seen.get(start), ...more })
  strike()
}
const lost = new Set<string>()
const returned = new Set<string>()

/** Does what a visit on the phone still needs, or starts a new one. `sending`: how likely it is to have a network, from 0 to 1. */
async function work(page: Page, sending = 0.4) {
  const visits = await care.stored(page)
  const running = visits.find(({ end_time }) => !end_time)
  const over = visits.find(({ end_time }) => end_time)
  if (over && Math.random() < sending) return send(page, over.start_time)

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
  await care.network(page, Math.random() < sending)
  await care.end(page)
  note(start, { ended: true })
  if (running) await leaveList(page)
  await comeHome(page, start)
}

async function leaveList(page: Page) {
  await titled(page, '服务记录')
  await back(page)
}

async function comeHome(page: Page, start: string) {
  await titled(page, '居家养老服务')
  const waiting = await care.stored(page)
  note(start, { sent: !waiting.some(({ start_time }) => start_time === start) })
  await care.network(page, false)
}

async function send(page: Page, start: string) {
  await care.openFromList(page, start)
  await care.network(page, true)
  if (!(await care.submit(page))) await back(page)
  await leaveList(page)
  await comeHome(page, start)
}

/** Checks that every step shown as done is still on the phone or at the server, and that sent visits aren't on the phone again. */
async function check(page: Page) {
  const [waiting, known] = [await care.stored(page), await care.reported(page, username)]
  for (const [start, { photos, recorded, ended, sent }] of seen) {
    const visit = waiting.find(({ start_time }) => start_time === start)
    if (sent && visit) returned.add(start)
    const there = known.find(visit => visit.start === start)
    const pictures = there?.pictures ?? visit?.service_pics?.split(',').filter(Boolean) ?? []
    const isWhole = there || (visit && (!recorded || visit.service_rec) && (!ended || visit.end_time))
    if (isWhole && pictures.length >= photos) continue
    if (!lost.has(start)) console.log('lost:', start, { photos, recorded, ended, sent }, visit ?? there)
    lost.add(start)
  }
}

const first = await wake()
const { username, password } = await newcomer(first, '13800000003')
await launch(first, {}, phone.address)
await signIn(first, username, password)
await first.waitForFunction(() => localStorage.zhyl_attendant)
await control(first, 'reports', { username, how: 'any', times: '1000000' })
await phone.turnOff()

for (let kill = 1; kill <= times; kill++) {
  const page = await wake()
  const woken = performance.now()
  await startOffline(page)
  // In ms. The slower the machine, the longer each step takes.
  const life = Math.max(8000, 5 * (performance.now() - woken))
  await check(page)
  let killed = false
  const working = (async () => {
    for (;;) await work(page)
  })().catch(fault => killed || console.log(String(fault)))
  await sleep(Math.random() * life)
  if (kill % 4) await Promise.race([once(moments, 'moment'), sleep(life)])
  await sleep(Math.random() * 40)
  killed = true
  await phone.kill()
  await working
  console.log(`${kill} kills, ${seen.size} visits begun, ${lost.size} lost, ${returned.size} came back`)
}

const last = await wake()
await control(last, 'reports', { username, times: '0' })
await startOffline(last)
while ((await care.stored(last)).length) await work(last, 1)
await check(last)
const starts = (await care.reported(last, username)).map(({ start }) => start)
const missing = [...seen.keys()].filter(start => !starts.includes(start))
const gone = new Set([...lost, ...missing])
console.log(`${times} kills, ${starts.length} visits at the server`)
console.log(`lost: ${gone.size}`, ...gone)
console.log(`doubled: ${starts.length - new Set(starts).size}`)
console.log(`sent, and on the phone again: ${returned.size}`)
await phone.kill()
process.exit()
