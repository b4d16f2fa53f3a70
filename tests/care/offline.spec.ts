/*
 * Tests visits that are recorded on the phone without a network and submitted later. Most tests
 * sign in online through `enterOffline`, which then cuts the network. They go through a visit on
 * the pages or put one into the phone's storage with `storeVisit`, bring the network back and
 * submit. What `visitsOnPhone` still holds is then compared with what `reportedVisits` finds at
 * the server: a visit must leave the phone only once it was recorded, and be recorded only once.
 */
import type { Page } from '@playwright/test'
import type { OfflineServiceRecord } from '../../src/areas/care/offline/visits'
import config from '../../playwright.config'
import {
  closeAlert,
  back,
  button,
  control,
  enter,
  expect,
  front,
  holdRequests,
  newcomer,
  openHybrid,
  buttonWith,
  start,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  failRequests,
} from '../city'
import { signIn } from '../sign-in/steps'
import {
  addPhoto,
  addRecording,
  beginVisit,
  elders,
  endVisit,
  storeVisit,
  setNetwork,
  openFromList,
  openOffline,
  endFields,
  provideCamera,
  confirmStart,
  reportedVisits,
  visitsOnPhone,
} from './offlineVisits'
import { careWorker } from './visiting'

const { launchOptions } = config.use!
// Options given here replace those of the configuration, so its launch options and its arguments
// are copied in before the fake camera and microphone are added.
test.use({
  permissions: ['microphone', 'camera', 'geolocation'],
  launchOptions: { ...launchOptions, args: [...launchOptions!.args!, '--use-fake-device-for-media-stream'] },
})

/**
 * Signing in needs the network, so it is cut only afterwards. The offline pages open last, since
 * they refuse visits while there is a network.
 */
async function enterOffline(page: Page) {
  const user = await enter(page, careWorker)
  // Waits until the app has stored the worker's id, under which it stores offline visits.
  await page.waitForFunction(() => localStorage.zhyl_attendant)
  provideCamera(page)
  await setNetwork(page, false)
  await openOffline(page, 'Index')
  return user
}

test('a visit without a network is recorded on the phone, and reaches the server once there is one', async ({ page }) => {
  const { username } = await enterOffline(page)
  await beginVisit(page)
  await addPhoto(page)
  await addPhoto(page)
  await addRecording(page)
  await endVisit(page)
  await expectTitle(page, '居家养老服务')
  await tap(page, '服务记录')
  await front(page).getByRole('button', { name: elders[0].idCard }).click()
  await expectTitle(page, '查看服务')
  // Without a network the visit is refused and has to stay as it is, ready for the second attempt
  // below.
  await tap(page, '提交服务信息')
  await closeAlert(page, '请移至网络条件下提交')
  await setNetwork(page, true)
  await tap(page, '提交服务信息')
  await expectToast(page, '提交成功')
  await expect(front(page).getByText('~ 暂无相关数据 ~')).toBeVisible()
  const visits = await reportedVisits(page, username)
  expect(visits).toMatchObject([{ elder: { idCard: elders[0].idCard }, satisfied: 1, startPoint: '119.98312,31.00974' }])
  expect(visits[0].pictures).toHaveLength(2)
  expect(await visitsOnPhone(page)).toEqual([])
  await expect(button(page, '删除')).toHaveCount(0)
})

/**
 * `act` brings the app to the point where it searches for a position, and `found` is what the
 * stored visit must contain in the end, as longitude and latitude.
 */
const positions = [
  { what: 'start', act: confirmStart, found: { start_point: '119.98,31.01' } },
  {
    what: 'end',
    async act(page: Page) {
      // The visit is stored directly and then opened by its start time, which identifies it in the
      // list.
      await openFromList(page, (await storeVisit(page)).start_time)
      await front(page).getByRole('radio', { name: '满意', exact: true }).click()
      await tap(page, '结束服务')
    },
    found: { end_point: '119.98,31.01' },
  },
]
for (const { what, act, found } of positions)
  test(`the search for the position of a visit’s ${what} continues after a restart of the app`, async ({ page }) => {
    await enterOffline(page)
    // The position takes a minute to arrive, so the search is surely unfinished when the page is
    // reloaded.
    await page.evaluate(() => window.phone!.place({ lng: 119.98, lat: 31.01 }, 60_000))
    await act(page)
    await expect(page.getByText('获取位置信息')).toBeVisible()
    await page.reload()
    await page.waitForFunction(() => window.phone)
    // Now the position comes without a delay, and merely opening the offline home has to resume
    // the search.
    await page.evaluate(() => window.phone!.place({ lng: 119.98, lat: 31.01 }))
    await openOffline(page, 'Index')
    await expect.poll(() => visitsOnPhone(page)).toMatchObject([found])
  })

test('starting an offline visit to an elder whose visit runs resumes that one', async ({ page }) => {
  await enterOffline(page)
  const running = await storeVisit(page)
  await confirmStart(page)
  await expectToast(page, '该长者的服务正在进行中')
  await expect(front(page).getByText('- 服务计时 -')).toBeVisible()
  // The start time is still the stored one, so no second visit was created and the first wasn't
  // restarted.
  expect((await visitsOnPhone(page)).map(({ start_time }) => start_time)).toEqual([running.start_time])
})

test('a full phone says so, and keeps the visit as it was', async ({ page }) => {
  await enterOffline(page)
  await openFromList(page, (await storeVisit(page, { start_point: '100.5,35.5' })).start_time)
  const before = await visitsOnPhone(page)
  // Imitates a full disk by making every later write to IndexedDB throw. It has to come after the
  // visit was stored and opened.
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'QuotaExceededError')
    }
  })
  await tap(page, '添加图片')
  await expectToast(page, '手机存储空间不足，请清理后重试')
  // No trace of the photo may remain in the visit if the photo itself couldn't be stored.
  expect(await visitsOnPhone(page)).toEqual(before)
})

test('when the network goes, the home of care workers links to offline visits', async ({ page }) => {
  await enter(page, careWorker)
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/IndexMenu'))
  await expectTitle(page, '居家服务')
  await setNetwork(page, false)
  await tap(page, '手机没有网络，可以离线服务')
  await expectTitle(page, '居家养老服务')
})

test('an offline visit stays open when the network returns', async ({ page }) => {
  const { user_token, uid } = await newcomer(page, careWorker)
  // Like `phone.network()`, but before the app starts.
  await page.addInitScript(() => (sessionStorage.phone ??= '{"network":{"type":"none","radio":"none"}}'))
  // The app can't ask the server who the worker is, so the id under which visits are stored is
  // provided here.
  await start(page, { jk_user_token: user_token, jk_user_id: String(uid), zhyl_attendant: String(uid) })
  await tap(page, '养老入口')
  await openFromList(page, (await storeVisit(page)).start_time)
  await setNetwork(page, true)
  // Waits until the app has noticed the network.
  await expect.poll(() => page.evaluate(() => localStorage.jk_network_state)).toBe('1')
  await expect(front(page).getByText('- 服务计时 -')).toBeVisible()
  // One step back each for the visit, the list and the offline home.
  await back(page)
  await back(page)
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})

// Where the arrow leads depends on the session: to the tab bar with one, to the sign-in page
// without.
for (const { who, session, expectShown } of [
  { who: 'a worker', session: true, expectShown: (page: Page) => expect(tabBar(page)).toBeVisible() },
  { who: 'a worker who has signed out', session: false, expectShown: (page: Page) => expect(button(page, '登录')).toBeVisible() },
])
  test(`once the network is back, an arrow leads ${who} from the offline visits back into the app, also on an iPhone`, async ({
    page,
  }) => {
    const { user_token, uid } = await newcomer(page, careWorker)
    await page.addInitScript(() => (sessionStorage.phone ??= '{"system":"ios","network":{"type":"none","radio":"none"}}'))
    // A worker who has signed out has no `jk_` session, only the token and id that the offline
    // pages use.
    await start(page, {
      ...(session ? { jk_user_token: user_token, jk_user_id: String(uid) } : { zhyl_user_token: user_token }),
      zhyl_attendant: String(uid),
    })
    await tap(page, '养老入口')
    await expectTitle(page, '居家养老服务')
    await setNetwork(page, true)
    await tap(page, '返回')
    await expectShown(page)
  })

test('an offline visit belongs to its worker also while their profile hasn’t reached the phone', async ({ page }) => {
  // Repeats the steps of `enterOffline` without its wait for the stored id, because the visit must
  // find its worker even if the profile request fails.
  await failRequests(page, 'personal/user_profile/getselfprofile')
  const { username } = await enter(page, careWorker)
  provideCamera(page)
  await setNetwork(page, false)
  await openOffline(page, 'Index')
  await beginVisit(page)
  await addPhoto(page)
  await addRecording(page)
  await endVisit(page)
  await setNetwork(page, true)
  const [{ start_time }] = await visitsOnPhone(page)
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/IndexMenu'))
  await buttonWith(page, '条待提交的服务').click()
  await buttonWith(page, start_time).click()
  await tap(page, '提交服务信息')
  await expectToast(page, '提交成功')
  expect(await reportedVisits(page, username)).toHaveLength(1)
})

test('offline visits are refused while there is a network', async ({ page }) => {
  await enterOffline(page)
  await setNetwork(page, true)
  for (const way of ['开始服务', '服务记录']) {
    await tap(page, way)
    await closeAlert(page, '不符合离线服务条件')
    await expectTitle(page, '居家养老服务')
  }
})

test('a visit can be deleted from the middle of the list', async ({ page }) => {
  await enterOffline(page)
  // The visits are an hour apart, so that the hour alone tells which ones are left: removing the
  // middle one leaves 08 and 10.
  for (const start_time of ['2026-03-05 08:00:00', '2026-03-05 09:00:00', '2026-03-05 10:00:00'])
    await storeVisit(page, { start_time })
  await tap(page, '服务记录')
  await button(page, '删除').nth(1).click()
  // The second tap of a double tap must not open the visit below.
  await button(page, '确定').dblclick()
  await expect(button(page, '删除')).toHaveCount(2)
  expect((await visitsOnPhone(page)).map(({ start_time }) => start_time.slice(11, 13))).toEqual(['08', '10'])
})

const disturbances = [
  { what: 'get lost', how: 'lost', message: '提交失败，请稍后重试' },
  { what: 'are nonsense', how: 'nonsense', message: '提交失败，请稍后重试' },
]
for (const { what, how, message } of disturbances)
  test(`if the server’s answers ${what}, a visit stays on the phone, and a retry doesn’t double it at the server`, async ({
    page,
  }) => {
    const { username } = await enterOffline(page)
    const serviceDetail = await storeVisit(page, endFields)
    await setNetwork(page, true)
    // Two answers are disturbed. The first tap has to use up both before its alert, because the
    // second tap already succeeds.
    await control(page, 'reports', { username, how, times: '2' })
    await openOffline(page, 'ServiceRecordDetail', { serviceDetail })
    await tap(page, '提交服务信息')
    await closeAlert(page, message)
    expect(await visitsOnPhone(page)).toHaveLength(1)
    await tap(page, '提交服务信息')
    await expectToast(page, '提交成功')
    expect(await visitsOnPhone(page)).toEqual([])
    // The server may have recorded the visit although its answer never arrived in a usable form,
    // so a repeated report must not add another.
    expect(await reportedVisits(page, username)).toHaveLength(1)
  })

test('an upload continues when its page is left, and the reopened page waits for it', async ({ page }) => {
  const { username } = await enterOffline(page)
  const { start_time } = await storeVisit(page, endFields)
  await openFromList(page, start_time)
  await setNetwork(page, true)
  await control(page, 'reports', { username, how: 'late' })
  const sent: string[] = []
  page.on('request', request => request.url().includes('zhyl/service/report') && sent.push(request.url()))
  await tap(page, '提交服务信息')
  // Leaves the page only after the request has gone out, so that the upload is really under way.
  await expect.poll(() => sent).toHaveLength(1)
  await expect(page.getByText('正在提交服务信息')).toBeVisible()
  await back(page)
  await expect(front(page).getByText('提交中')).toBeVisible()
  // A visit can't be deleted while it is being submitted.
  await expect(button(page, '删除')).toHaveCount(0)
  await buttonWith(page, start_time).click()
  await expectToast(page, '提交成功')
  await expect(front(page).getByText('~ 暂无相关数据 ~')).toBeVisible()
  // Still one request: the reopened page has joined the running upload instead of starting its
  // own.
  expect(sent).toHaveLength(1)
})

test('a visit that is being sent is recorded for its worker, also if another one signs in meanwhile', async ({ page }) => {
  const { username } = await enterOffline(page)
  const other = await newcomer(page, careWorker)
  // The start point makes the app look up an address. That lookup is held below to keep the
  // submission unfinished.
  const { start_time } = await storeVisit(page, { ...endFields, start_point: '119.98,31.01' })
  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await expect(button(page, '养老入口')).toBeVisible()
  // After a restart nobody is signed in.
  await page.reload()
  await tap(page, '养老入口')
  await openFromList(page, start_time)
  await setNetwork(page, true)
  const release = await holdRequests(page, 'geocode/regeo')
  await tap(page, '提交服务信息')
  // Leaves the visit, the list and the offline home, which ends at the sign-in page.
  for (let pages = 0; pages < 3; pages++) await back(page)
  await signIn(page, other.username, other.password)
  await expect(tabBar(page)).toBeVisible()
  // The report can go out only now, with the other worker signed in, and still has to count for
  // the first one.
  release()
  await expect.poll(() => reportedVisits(page, username)).toHaveLength(1)
  await expect.poll(() => visitsOnPhone(page)).toEqual([])
  expect(await reportedVisits(page, other.username)).toEqual([])
})

test('a visit can be submitted after sign-out, but needs a new sign-in once the session has expired', async ({ page }) => {
  const { username } = await enterOffline(page)
  // The second visit needs a start time of its own, by which it is found in the list.
  const visits = [await storeVisit(page, endFields), await storeVisit(page, { ...endFields, start_time: '2026-03-05 10:00:00' })]
  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await tap(page, '养老入口')
  await openFromList(page, visits[0].start_time)
  await setNetwork(page, true)
  await tap(page, '提交服务信息')
  await expectToast(page, '提交成功')

  await control(page, 'expire', { username })
  await buttonWith(page, visits[1].start_time).click()
  await tap(page, '提交服务信息')
  await closeAlert(page, '登录已过期，请重新登录')
  await expect(button(page, '登录')).toBeVisible()
  // The first visit was accepted after sign-out and has gone. The refused one must be unchanged.
  expect(await visitsOnPhone(page)).toEqual([visits[1]])
})

test('a visit that finds the session expired is submitted once its worker has signed in again meanwhile', async ({ page }) => {
  const { username, password } = await enterOffline(page)
  const { start_time } = await storeVisit(page, endFields)
  await openFromList(page, start_time)
  await setNetwork(page, true)
  await control(page, 'expire', { username })
  // The report is held with the expired session, so its refusal arrives only after the worker has
  // signed in again.
  const release = await holdRequests(page, 'zhyl/service/report')
  // Starts listening before the tap, as the request could otherwise be missed.
  const sent = page.waitForRequest(/zhyl.service.report/)
  await tap(page, '提交服务信息')
  await sent
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  await signIn(page, username, password)
  await expectTitle(page, '服务通知')
  // The refusal must not discard the new session or the visit: the app has to send it again.
  release()
  await expect.poll(() => visitsOnPhone(page)).toEqual([])
  expect(await reportedVisits(page, username)).toHaveLength(1)
})

test('a clock that is put back stops no timer and makes no visit too short, and none ends before it began', async ({ page }) => {
  await enterOffline(page)
  // A start far in the future has the same effect as a clock that was put back: the present time
  // lies before the start.
  const { start_time } = await storeVisit(page, { start_time: '2999-01-01 08:00:00' })
  await openFromList(page, start_time)
  await expect(front(page).getByRole('timer').first()).not.toHaveText('00:00:00')
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await tap(page, '结束服务')
  await expectTitle(page, '服务记录')
  const [visit] = await visitsOnPhone(page)
  // Both times are text of the form 'YYYY-MM-DD HH:mm:ss', whose alphabetical order is the order
  // in time.
  expect(visit.end_time! > start_time).toBe(true)
})

test('a visit whose position has no address can be submitted too', async ({ page }) => {
  const { username } = await enterOffline(page)
  // No address is found for this point, so the submission must not depend on one. The server still
  // gets the coordinates.
  const { start_time } = await storeVisit(page, { ...endFields, start_point: '100.5,35.5' })
  await openFromList(page, start_time)
  await setNetwork(page, true)
  await tap(page, '提交服务信息')
  await expectToast(page, '提交成功')
  expect(await reportedVisits(page, username)).toMatchObject([{ startPoint: '100.5,35.5' }])
})

/** Brings an offline visit right before its end, with the network back. Returns the worker's username. */
async function prepareEndOnline(page: Page, visit: Partial<OfflineServiceRecord> = {}) {
  const { username } = await enterOffline(page)
  // The visit is opened before the network returns, because the list is refused while there is
  // one.
  await openFromList(page, (await storeVisit(page, visit)).start_time)
  await setNetwork(page, true)
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  return username
}

test('an offline visit that ends with a network is submitted at once, and runs again if it is refused', async ({ page }) => {
  // No elder has this number, so the server refuses the visit.
  const username = await prepareEndOnline(page, { idCard: '860181194412080099' })
  await tap(page, '结束服务')
  await closeAlert(page, '未找到该身份证号对应的长者')
  const [running] = await visitsOnPhone(page)
  // The attempt had already ended the visit. Without undoing that, the worker could no longer
  // correct the number and end it again.
  expect(running.end_time).toBeUndefined()
  expect(running.end_face).toBeUndefined()

  await buttonWith(page, '身份证号').click()
  await front(page).getByRole('textbox', { name: '身份证号码' }).fill(elders[1].idCard)
  await tap(page, '确定')
  await expectToast(page, '修改成功')
  await expect(buttonWith(page, '身份证号')).toContainText(elders[1].idCard)
  await tap(page, '结束服务')
  await expectToast(page, '提交成功')
  await expectTitle(page, '服务记录')
  expect(await visitsOnPhone(page)).toEqual([])
  // The start's position stays empty: the visit was resumed long after its start.
  const points = { startPoint: '', endPoint: '119.98312,31.00974' }
  expect(await reportedVisits(page, username)).toMatchObject([{ elder: { idCard: elders[1].idCard }, satisfied: 1, ...points }])
})

test('the list can be used while a visit that was left is still being submitted', async ({ page }) => {
  const username = await prepareEndOnline(page)
  // The position takes two seconds, which leaves time to go back before the report is sent.
  await page.evaluate(() => window.phone!.place({ lng: 119.98, lat: 31.01 }, 2000))
  await control(page, 'reports', { username, how: 'late' })
  const sent = page.waitForRequest(/service\/report/)
  await tap(page, '结束服务')
  await expect(page.getByText('正在获取位置信息')).toBeVisible()
  await tap(page, '返回')
  await expectTitle(page, '服务记录')
  // The report goes out although its page has been left.
  await sent
  await expect(front(page).getByText('提交中')).toBeVisible()
  // No indicator may cover the list while the submission goes on in the background.
  await expect(page.locator('.wait-indicator')).toHaveCount(0)
  await expect(front(page).getByText('~ 暂无相关数据 ~')).toBeVisible()
  expect(await reportedVisits(page, username)).toHaveLength(1)
})

test('after lost answers a visit is submitted from the list, with a warning if the identity number has changed since', async ({
  page,
}) => {
  const username = await prepareEndOnline(page)
  // The server records the visit under the first number, but both answers are lost, so the phone
  // keeps it as unsent.
  await control(page, 'reports', { username, how: 'lost', times: '2' })
  await tap(page, '结束服务')
  await closeAlert(page, '提交失败，已保存至本地，请稍后移至网络好的环境下提交')
  await expect(front(page).getByText('待提交')).toBeVisible()
  await buttonWith(page, '身份证号').click()
  await expectTitle(page, '查看服务')
  await buttonWith(page, '身份证号').click()
  await front(page).getByRole('textbox', { name: '身份证号码' }).fill(elders[1].idCard)
  // The second tap of a double tap must not hit the submit button of the page below.
  await button(page, '确定').dblclick({ delay: 300 })
  await expectToast(page, '修改成功')
  // The visit is still there, so the double tap hasn't submitted it.
  expect(await visitsOnPhone(page)).toHaveLength(1)
  await tap(page, '提交服务信息')
  // The server already has the visit under the old number and doesn't add another for the new one,
  // so the worker is told which number may have been recorded.
  await closeAlert(page, `此前的提交可能已按身份证号${elders[0].idCard}记录`)
  expect(await reportedVisits(page, username)).toHaveLength(1)
  // Despite the warning the submission counts as done, and the visit leaves the phone.
  expect(await visitsOnPhone(page)).toEqual([])
})
