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
const { back, control, startPastAdvert, newcomer, tap, expectTitle } = await import('../city')
const { signIn } = await import('../sign-in/steps')
const { mortalPhone } = await import('./mortal')
const care = await import('./offlineVisits')
const { careWorker } = await import('./visiting')

const times = Number(process.argv[2] ?? 100)
const phone = await mortalPhone()

/** Emits when a kill would hurt most: while a visit is stored or sent, or just when the app has shown a step as done. */
const moments = new EventEmitter()
const markMoment = () => void moments.emit('moment')

async function startPhone() {
  const page = await phone.start()
  page.setDefaultTimeout(15_000)
  care.provideCamera(page)
  const watch = (message: Request | Response) => message.url().endsWith('zhyl/service/report') && markMoment()
  page.on('request', watch)
  page.on('response', watch)
  await page.exposeFunction('markMoment', markMoment)
  await page.addInitScript(() => {
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, text) {
      setItem.call(this, key, text)
      if (key === 'zhyl_service_record') Object(window).markMoment()
    }
  })
  return page
}

/** Without a network the app opens with sign-in, from where care workers reach the offline pages. */
async function startOffline(page: Page) {
  // Like `phone.network()`, but before the app starts.
  await page.addInitScript(() => (sessionStorage.phone ??= '{"network":{"type":"none","radio":"none"}}'))
  await page.goto(phone.address)
  await tap(page, '养老入口')
  await expectTitle(page, '居家养老服务')
}

/** The steps of a visit that the app has shown as done. */
interface Steps {
  photos: number
  recorded?: boolean
  ended?: boolean
  sent?: boolean
}
/** By the start of the visit. */
const shownSteps = new Map<string, Steps>()
function noteSteps(start: string, steps: Partial<Steps> = {}) {
  shownSteps.set(start, { photos: 0, ...shownSteps.get(start), ...steps })
  markMoment()
}
/** The starts of visits that were lost, and of those that were on the phone again after they had been sent. */
const lost = new Set<string>()
const returned = new Set<string>()

/**
 * Does the next steps of a visit on the phone, or starts a new visit. `networkOdds`: the probability of a network when the visit
 * is to be sent.
 */
async function work(page: Page, networkOdds = 0.4) {
  const visits = await care.visitsOnPhone(page)
  const running = visits.find(({ end_time }) => !end_time)
  const ended = visits.find(({ end_time }) => end_time)
  if (ended && Math.random() < networkOdds) return send(page, ended.start_time)

  if (running) await care.openFromList(page, running.start_time)
  else await care.beginVisit(page)
  const start = running?.start_time ?? (await care.visitsOnPhone(page)).at(-1)!.start_time
  noteSteps(start)
  while ((await care.photos(page).count()) < 3) {
    await care.addPhoto(page)
    noteSteps(start, { photos: await care.photos(page).count() })
  }
  if (!running?.service_rec) await care.addRecording(page)
  noteSteps(start, { recorded: true })
  await care.setNetwork(page, Math.random() < networkOdds)
  await care.endVisit(page)
  noteSteps(start, { ended: true })
  if (running) await leaveList(page)
  await noteIfSent(page, start)
}

async function leaveList(page: Page) {
  await expectTitle(page, '服务记录')
  await back(page)
}

async function noteIfSent(page: Page, start: string) {
  await expectTitle(page, '居家养老服务')
  const visits = await care.visitsOnPhone(page)
  noteSteps(start, { sent: !visits.some(({ start_time }) => start_time === start) })
  await care.setNetwork(page, false)
}

async function send(page: Page, start: string) {
  await care.openFromList(page, start)
  await care.setNetwork(page, true)
  if (!(await care.submit(page))) await back(page)
  await leaveList(page)
  await noteIfSent(page, start)
}

/** Checks that each step shown as done is on the phone or at the server, and that sent visits aren't on the phone again. */
async function checkVisits(page: Page) {
  const [phoneVisits, serverVisits] = [await care.visitsOnPhone(page), await care.reportedVisits(page, username)]
  for (const [start, { photos, recorded, ended, sent }] of shownSteps) {
    const phoneVisit = phoneVisits.find(({ start_time }) => start_time === start)
    if (sent && phoneVisit) returned.add(start)
    const serverVisit = serverVisits.find(visit => visit.start === start)
    const pictures = serverVisit?.pictures ?? phoneVisit?.service_pics?.split(',').filter(Boolean) ?? []
    const isWhole = serverVisit || (phoneVisit && (!recorded || phoneVisit.service_rec) && (!ended || phoneVisit.end_time))
    if (isWhole && pictures.length >= photos) continue
    if (!lost.has(start)) console.log('lost:', start, { photos, recorded, ended, sent }, phoneVisit ?? serverVisit)
    lost.add(start)
  }
}

const firstPage = await startPhone()
const { username, password } = await newcomer(firstPage, careWorker)
await startPastAdvert(firstPage, {}, phone.address)
await signIn(firstPage, username, password)
// Waits until the app has stored the worker's id, under which it stores offline visits.
await firstPage.waitForFunction(() => localStorage.zhyl_attendant)
// From now on the server's answers to sent visits may be late, lost or nonsense.
await control(firstPage, 'reports', { username, how: 'any', times: '1000000' })
await phone.turnOff()

for (let kill = 1; kill <= times; kill++) {
  const page = await startPhone()
  const startedAt = performance.now()
  await startOffline(page)
  // How long the app may run before it is killed, in ms. On a slow machine each step takes longer.
  const lifetime = Math.max(8000, 5 * (performance.now() - startedAt))
  await checkVisits(page)
  let killed = false
  const working = (async () => {
    for (;;) await work(page)
  })().catch(fault => killed || console.log(String(fault)))
  await sleep(Math.random() * lifetime)
  if (kill % 4) await Promise.race([once(moments, 'moment'), sleep(lifetime)])
  await sleep(Math.random() * 40)
  killed = true
  await phone.kill()
  await working
  console.log(`${kill} kills, ${shownSteps.size} visits begun, ${lost.size} lost, ${returned.size} came back`)
}

const lastPage = await startPhone()
await control(lastPage, 'reports', { username, times: '0' })
await startOffline(lastPage)
while ((await care.visitsOnPhone(lastPage)).length) await work(lastPage, 1)
await checkVisits(lastPage)
const starts = (await care.reportedVisits(lastPage, username)).map(({ start }) => start)
const missing = [...shownSteps.keys()].filter(start => !starts.includes(start))
const allLost = new Set([...lost, ...missing])
console.log(`${times} kills, ${starts.length} visits at the server`)
console.log(`lost: ${allLost.size}`, ...allLost)
console.log(`doubled: ${starts.length - new Set(starts).size}`)
console.log(`sent, and on the phone again: ${returned.size}`)
await phone.kill()
process.exit()
