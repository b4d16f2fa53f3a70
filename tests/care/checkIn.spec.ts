/*
 * Checks the page on which a care worker starts a visit to an elder: the demands on duration,
 * services and position, the notices, and what reaches the server. The elders and plans come from
 * the sandbox's initial book and are converted by the app's own functions. `signInAndOpen` hands
 * such a record straight to the page, without the list that normally leads there. Tests of late
 * answers hold a request, let the worker move on, and then release it.
 */
import type { Page } from '@playwright/test'
import { elderFrom, plannedVisitFrom } from '../../src/areas/care/ids'
import type { ServiceDetail } from '../../src/areas/care/records'
import { ServiceExceptionCode } from '../../src/areas/care/rules'
import { initialCareBook, plannedVisitRecord } from '../../sandbox/areas/care/book'
import { elderPortraits, recordOf } from '../../sandbox/areas/care/elders'
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  enter,
  expect,
  front,
  holdRequests,
  buttonWith,
  tap,
  test,
  expectTitle,
  type,
} from '../city'
import { careWorker } from './visiting'

const { elders, plans } = initialCareBook()
/** `finish` 0: the elder wasn't served this month, so no notice about that shows. */
const sentPlan = { ...plannedVisitRecord(plans[1]), finish: 0 }
/**
 * Converted from the same record that a test below returns as the server's list, so the name to
 * tap there matches.
 */
const plannedVisit = plannedVisitFrom(sentPlan)
const unplannedVisit = { ...elderFrom(recordOf(elders[0])), finish: 0 }

async function signInAndOpen(page: Page, serviceDetail: ServiceDetail) {
  const user = await enter(page, careWorker)
  await page.evaluate(
    record => window.phone!.open('/pages/oldage_care/service/ServiceDetail', { serviceDetail: record }),
    serviceDetail,
  )
  return user
}
const tapStart = (page: Page) => tap(page, '开始服务')
/**
 * Only the longitude varies. The latitude stays the same, and so 119.9 reaches the server as
 * "119.9,31.00974".
 */
const moveTo = (page: Page, lng: number) => page.evaluate(east => window.phone!.place({ lng: east, lat: 31.00974 }), lng)

test('an unplanned visit needs a duration and services', async ({ page }) => {
  await signInAndOpen(page, unplannedVisit)
  // One fault is reported at a time, the duration before the services. 61 is just above the limit
  // and 1.5 isn't whole, while 45 passes and so uncovers the missing services.
  for (const [minutes, fault] of [
    ['', '请输入计划服务时长'],
    ['61', '计划服务时长需为大于0小于等于60的整数'],
    ['1.5', '计划服务时长需为大于0小于等于60的整数'],
    ['45', '请选择服务项目'],
  ]) {
    await type(page, '请输入预计服务时长', minutes)
    await tapStart(page)
    await closeAlert(page, fault)
  }
  await expect(front(page).getByText('45分钟')).toBeVisible()
  await tap(page, '洗头')
  await expect(button(page, '洗头')).toHaveAttribute('aria-pressed', 'true')
})

test('the services of a plan can’t be changed, and a suspended elder can’t be visited', async ({ page }) => {
  await signInAndOpen(page, { ...plannedVisit, suspend: '1' })
  // `force` skips Playwright's wait for a button that can be clicked. Without it, a disabled
  // button would hold the test until the timeout.
  await button(page, '洗头').click({ force: true })
  await expect(button(page, '洗头')).toHaveAttribute('aria-pressed', 'false')
  await expect(button(page, '量血压')).toHaveAttribute('aria-pressed', 'true')
  await tapStart(page)
  await closeAlert(page, '该长者已暂停服务')
})

test('a worker who is too far away gets a notice, and a question before the start', async ({ page }) => {
  await signInAndOpen(page, plannedVisit)
  // The first address has to show before the move, so that the new position isn't mixed up with
  // the first search.
  await expect(front(page).getByText(/市民广场/)).toBeVisible()
  await moveTo(page, 119.9)
  await buttonWith(page, '我的位置：').click()
  await closeAlert(page, '您已偏离当前服务范围')
  await tapStart(page)
  await expect(page.getByRole('dialog')).toContainText('如果开始服务将会记为异常单')
  await tap(page, '取消')
  await expectTitle(page, '选择服务')

  // Without a place the phone finds no position, and the visit must not start.
  await page.evaluate(() => window.phone!.place())
  await tapStart(page)
  await closeAlert(page, '定位失败，请确认已开启位置权限')
  await expectTitle(page, '选择服务')
})

test('the server gets the services, duration and exception that the worker has chosen and confirmed', async ({ page }) => {
  const { username } = await signInAndOpen(page, unplannedVisit)
  await moveTo(page, 119.9)
  // The second tap on "保健按摩" takes it back, so two of the three services remain, and the server
  // gets "1,2".
  for (const item of ['保健按摩', '洗头', '保健按摩', '理发']) await tap(page, item)
  await type(page, '请输入预计服务时长', '45')
  // The wait is set up before the tap, because the camera may open as soon as the question is
  // confirmed.
  const camera = page.waitForEvent('filechooser')
  await tapStart(page)
  await tap(page, '确定')
  await (
    await camera
  ).setFiles({ name: 'elder.png', mimeType: 'image/png', buffer: elderPortraits[`platform/${unplannedVisit.face_image}`]() })
  // Polls because the record reaches the server some time after the photo is chosen. Fields that
  // aren't listed here may have any value.
  await expect
    .poll(async () => (await control(page, 'care', { username }))[0])
    .toMatchObject({
      items: '1,2',
      minutes: 45,
      // Too far away, by a position from a good network.
      exceptionCodes: ServiceExceptionCode.farAtStart.good,
      startPoint: '119.9,31.00974',
      elder: { id: unplannedVisit.elderId },
    })
})

test('a position that is found late opens no page once the worker has gone back', async ({ page }) => {
  await enter(page, careWorker)
  // For the first visit to an elder the start also waits for the address of the position.
  await answer(page, 'zhyl/service/fromPlan', { error_code: 0, data: { list: [{ ...sentPlan, is_first: 1 }] } })
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/service/SearchList'))
  await tap(page, plannedVisit.xm)
  await expect(front(page).getByText(/市民广场/)).toBeVisible()
  // Held only after the address has shown, so it is the search of the start that waits, not that
  // of the page's opening.
  const release = await holdRequests(page, 'geocode/regeo')
  await tapStart(page)
  await expect(page.getByRole('status').filter({ hasText: '正在获取位置信息' })).toBeVisible()
  await back(page)
  await expectTitle(page, '从排班中查询')
  release()
  // Opens the page again while the late position arrives. That answer belongs to the abandoned
  // start and must not lead on from here.
  await tap(page, plannedVisit.xm)
  await expectTitle(page, '选择服务')
})

test('notices that come late don’t cover the page with the elder’s photo', async ({ page }) => {
  const release = await holdRequests(page, 'zhyl/service/getServedTime', route =>
    route.fulfill({ json: { error_code: 0, data: { finish: 35 } }, headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
  // Without `finish` the page has to ask the server, whose held answer of 35 would bring up the
  // notice.
  await signInAndOpen(page, { ...plannedVisit, finish: undefined })
  // With a listener the camera stays open. Otherwise it counts as cancelled, and the page of the photo closes.
  page.on('filechooser', () => {})
  await tapStart(page)
  await expectTitle(page, '人脸认证')
  const served = page.waitForResponse(/getServedTime/)
  release()
  await (await served).finished()
  // The notice must not come, so there is nothing to wait for but a fixed time after the complete
  // answer.
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a notice tells that the elder was served this month, according to the record or else to the server', async ({ page }) => {
  await signInAndOpen(page, { ...plannedVisit, finish: '35' })
  await closeAlert(page, '该长者本月被服务过')
  // For the second elder the test adds no `finish` to the record, so the number has to come from
  // this answer.
  await answer(page, 'zhyl/service/getServedTime', { error_code: 0, data: { finish: 35 } })
  await page.evaluate(
    record => window.phone!.open('/pages/oldage_care/service/ServiceDetail', { serviceDetail: record }),
    elderFrom(recordOf(elders[2])),
  )
  await closeAlert(page, '该长者本月被服务过')
})
