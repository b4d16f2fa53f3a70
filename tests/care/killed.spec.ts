/*
 * Kills the browser at five moments of one visit and starts it again with the same profile, which
 * holds what the app has stored. Each step first checks what the previous kill must have left
 * behind, then goes on with the same visit, so the steps only work in this order. At the end the
 * server has to hold exactly one new, complete visit, and the phone must list none as running.
 */
import type { Page, Route } from '@playwright/test'
import { button, expect, front, startPastAdvert, mainServer, newcomer, buttonWith, tap, tabBar, test, expectTitle } from '../city'
import { mortalPhone } from './mortal'
import { addPhoto, addRecording, careWorker, elderHome, finishVisit, plannedVisit, shoot, visitsAtServer } from './visiting'

/** Withholds an endpoint's answers, and resolves at the first request. `reachesServer`: the server processes the requests. */
const withholdAnswer = (page: Page, action: string, { reachesServer = false } = {}) =>
  new Promise<void>(resolve => {
    page.route(`${mainServer}zhyl/service/${action}*`, async (route: Route) => {
      const { host } = new URL(mainServer)
      // The request goes to the local sandbox, but keeps the original host in its header.
      const url = route.request().url().replace(host, `127.0.0.1:${process.env.PORT}`)
      if (reachesServer) await route.fetch({ url, headers: { ...route.request().headers(), host } })
      // The route is neither fulfilled nor continued, so the app waits for its answer until it is
      // killed. With `reachesServer` the server has already replied by now.
      resolve()
    })
  })

test('if the phone dies at any moment of a visit, nothing that was shown as done is lost, and nothing is doubled', async ({
  page: city,
}) => {
  // Five minutes, because the browser is started six times.
  test.setTimeout(300_000)
  // The app runs on `phone`. The test's own page only sends requests to the city.
  const worker = await newcomer(city, careWorker)
  const phone = await mortalPhone()
  const startPhone = async () => {
    const page = await phone.start()
    await startPastAdvert(page, { jk_user_token: worker.user_token, jk_user_id: String(worker.uid) }, phone.address)
    await expect(tabBar(page)).toBeVisible()
    await page.evaluate(place => window.phone!.place(place), elderHome)
    return page
  }
  const openPlannedVisit = (page: Page) =>
    page.evaluate(
      record => window.phone!.open('/pages/oldage_care/service/ServiceDetail', { serviceDetail: record }),
      plannedVisit,
    )
  const resume = async (page: Page) => {
    await page.evaluate(() => window.phone!.open('/pages/oldage_care/IndexMenu'))
    await buttonWith(page, '条进行中的服务').click()
    await buttonWith(page, plannedVisit.xm).click()
    await expectTitle(page, '开始服务')
  }
  // Only visits that aren't among these are judged at the end.
  const earlierIds = (await visitsAtServer(city, worker.username)).map(({ id }) => id)

  await test.step('while the start is being sent', async () => {
    const page = await startPhone()
    await openPlannedVisit(page)
    // The handler has to be in place before the tap, so the promise is kept here and awaited
    // afterwards. The server starts the visit, but the phone never learns of it.
    const sent = withholdAnswer(page, 'start', { reachesServer: true })
    await shoot(page, button(page, '开始服务'))
    await sent
    await phone.kill()
  })

  await test.step('while a recording is made', async () => {
    const page = await startPhone()
    await openPlannedVisit(page)
    // The start is sent a second time. The server must lead to the visit that already runs instead
    // of creating another.
    await tap(page, '开始服务')
    await expectTitle(page, '开始服务')
    await addPhoto(page)
    await tap(page, '开始录制')
    await expect(button(page, '结束录制')).toBeVisible()
    await phone.kill()
  })

  await test.step('while a recording is being sent', async () => {
    const page = await startPhone()
    await resume(page)
    await expect(button(page, '查看图片1')).toBeVisible()
    // This time the server gets nothing either, so the recording exists on the phone alone and has
    // to appear as not uploaded after the restart.
    const sent = withholdAnswer(page, 'fillInfo')
    await addRecording(page)
    await sent
    await phone.kill()
  })

  await test.step('right after a photo was shown', async () => {
    const page = await startPhone()
    await resume(page)
    await expect(front(page).getByText('尚未上传')).toBeVisible()
    // The kill follows as soon as the photo is shown, so it has to be stored by then.
    await addPhoto(page)
    await phone.kill()
  })

  await test.step('while the end is being sent', async () => {
    const page = await startPhone()
    await resume(page)
    await expect(button(page, '查看图片2')).toBeVisible()
    await expect(button(page, '播放录音')).toBeVisible()
    const sent = withholdAnswer(page, 'end', { reachesServer: true })
    await finishVisit(page)
    await sent
    await phone.kill()
  })

  const page = await startPhone()
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/schedule/InProgress'))
  // The server has ended the visit although its answer was lost, so it may no longer count as
  // running.
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  const newVisits = (await visitsAtServer(city, worker.username)).filter(({ id }) => !earlierIds.includes(id))
  // One element means that starting twice made one visit.
  expect(newVisits).toEqual([
    expect.objectContaining({ end: expect.any(String), recording: expect.stringMatching(/mp3$/), satisfied: 1 }),
  ])
  expect(newVisits[0].pictures).toHaveLength(2)
  await phone.kill()
})
