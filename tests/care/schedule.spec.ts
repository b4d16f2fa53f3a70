/*
 * Drives the care home page with its lists of plans and past visits, and the form that changes a
 * plan. The care book's initial data supplies names and ids to look for, while requests are held,
 * refused or robbed of their answers to fix the order in which things happen. Listeners for
 * requests are set up before the tap that causes them, since an event that has passed can't be
 * awaited any more.
 */
import type { Page } from '@playwright/test'
import { dayIn, initialCareBook, planRecord } from '../../sandbox/areas/care/book'
import { planFrom } from '../../src/areas/care/ids'
import {
  answer,
  back,
  button,
  enter,
  expect,
  front,
  holdRequests,
  loseAnswers,
  mainServer,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { careWorker } from './visiting'

const { elders, plans, visits } = initialCareBook()
const [, todaysPlan] = plans

async function openCareHome(page: Page, stored = {}) {
  const user = await enter(page, careWorker, stored)
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/IndexMenu'))
  return user
}
const people = (page: Page) => front(page).getByRole('article').getByRole('button').filter({ visible: true })
/**
 * The filter's button carries the current choice as its text, so a second call has to name the
 * option chosen before. `.last()` picks the option in the picker when the same text also stands
 * earlier on the page.
 */
const choose = async (page: Page, filter: string, option: string) => {
  await buttonWith(page, filter).click()
  await front(page).getByText(option, { exact: true }).last().click()
  await tap(page, '确认')
}

/** Collects page, day and village of each later request for the list. */
function collectRequests(page: Page, list: string) {
  // The caller gets this array at once, and it goes on growing with later requests. `join` writes
  // a missing parameter as an empty text, so page 1 without day and village gives `1` and two
  // spaces.
  const requests: string[] = []
  page.on('request', request => {
    const { href, searchParams } = new URL(request.url())
    const asked = ['page', 'date', 'region_id'].map(name => searchParams.get(name))
    if (href.startsWith(`${mainServer}zhyl/service/${list}?`)) requests.push(asked.join(' '))
  })
  return requests
}

test('plans filter by day and village, past visits start unfiltered, and each opens its own page', async ({ page }) => {
  // Both collectors start before the page opens, so that the first requests for the lists are
  // recorded too.
  const [planRequests, visitRequests] = [collectRequests(page, 'plan'), collectRequests(page, 'serviceLog')]
  await openCareHome(page)
  await expect(button(page, '沈月娥')).toBeVisible()
  await choose(page, '选择村居', '南大街社区')
  await expect(button(page, '沈月娥')).toHaveCount(0)
  await expect(button(page, '顾长松')).toBeVisible()
  await buttonWith(page, '选择日期').click()
  await tap(page, '确认')
  await expect.poll(() => planRequests.at(-1)).toBe(`1 ${dayIn(0)} ${elders[1].region_id}`)
  await choose(page, '南大街社区', '选择村居')
  // Choosing the filter's own name removes the village again, while the day stays: the entry ends
  // with the space before the empty `region_id`.
  await expect.poll(() => planRequests.at(-1)).toBe(`1 ${dayIn(0)} `)

  await tap(page, '服务记录')
  await expect(front(page).getByText('有效', { exact: true }).first()).toBeVisible()
  // Comparing the whole array proves that past visits were asked for once, and without the day
  // that still filters the plans.
  expect(visitRequests).toEqual(['1  '])
  for (const filter of ['选择日期', '选择村居']) await expect(buttonWith(page, filter).first()).toBeVisible()
  await people(page).first().click()
  await expectTitle(page, '查看服务')
  await expect(front(page).getByText('00:12')).toBeVisible()
  await tap(page, '播放录音')
  await expect(button(page, '暂停录音')).toBeVisible()
  // Leaving the app has to pause the sound, which shows when the button changes back from 暂停录音 to
  // 播放录音.
  await page.evaluate(() => window.phone!.leave())
  await expect(button(page, '播放录音')).toBeVisible()
  await page.evaluate(() => window.phone!.comeBack())
  await tap(page, '查看图片2')
  await back(page)
  await back(page)

  await tap(page, '服务排班')
  await button(page, '沈月娥').click()
  await expectTitle(page, '服务排班')
})

test('changing a plan needs a reason, and a changed plan can’t be changed again', async ({ page }) => {
  await openCareHome(page)
  await button(page, todaysPlan.elder.xm).first().click()
  await buttonWith(page, '长者电话').click()
  await expect(page.getByRole('dialog')).toContainText(`确定拨打电话：${todaysPlan.elder.sj}`)
  await tap(page, '取消')
  await tap(page, '修改')
  await expectTitle(page, '修改排班')
  // The text is filled in while no reason is chosen, then a reason is chosen and the text emptied.
  // So each message can come from one missing field alone.
  await type(page, '请输入详细原因', '老人要去医院复查')
  await tap(page, '保存')
  await expectToast(page, '请选择修改原因')
  await choose(page, '请选择', '长者原因')
  await type(page, '请输入详细原因', '')
  await tap(page, '保存')
  await expectToast(page, '请填写详细原因')

  await type(page, '请输入详细原因', '老人要去医院复查')
  const release = await holdRequests(page, 'zhyl/service/editPlan')
  const sent = page.waitForRequest(/editPlan/)
  await tap(page, '保存')
  // The body is form-encoded, so all values arrive as texts. That is why the plan's id is compared
  // as a string.
  const fields = Object.fromEntries(new URLSearchParams((await sent).postData()!))
  expect(fields).toMatchObject({
    plan_id: String(todaysPlan.id),
    date: todaysPlan.day,
    edit_reason: '1',
    remark: '老人要去医院复查',
  })
  release()
  await expectTitle(page, '居家服务')
  await button(page, todaysPlan.elder.xm).first().click()
  await tap(page, '修改')
  await expectToast(page, '本次排班不可修改')
})

test('the form keeps its values after a refusal or without an answer', async ({ page }) => {
  await openCareHome(page)
  await page.evaluate(
    param => window.phone!.open('/pages/oldage_care/schedule/PlanDetail', { param }),
    planFrom(planRecord(todaysPlan)),
  )
  await tap(page, '修改')
  await choose(page, '请选择', '不可抗原因')
  await type(page, '请输入详细原因', '台风')
  // A refusal is an answer with an `error_code`, whose message is shown. The failure after it
  // gives no usable answer, so the app shows its own text. Neither may empty the form.
  await answer(page, 'zhyl/service/editPlan', { error_code: 40000, error_msg: '该老人本月已修改过排班' })
  await tap(page, '保存')
  await expectToast(page, '该老人本月已修改过排班')
  await failRequests(page, 'zhyl/service/editPlan')
  await tap(page, '保存')
  await expectToast(page, '网络超时，请检查网络！')
  await expect(front(page).getByPlaceholder('请输入详细原因')).toHaveValue('台风')
})

test('a plan counts as changed once the server has changed it, also when its answer was lost', async ({ page }) => {
  await openCareHome(page)
  await button(page, todaysPlan.elder.xm).first().click()
  await tap(page, '修改')
  await choose(page, '请选择', '不可抗原因')
  await type(page, '请输入详细原因', '台风')
  // The change reaches the server though the app hears nothing of it. Returning to 居家服务 without an
  // error shows that the app found out.
  await loseAnswers(page, 'zhyl/service/editPlan')
  await tap(page, '保存')
  await expectTitle(page, '居家服务')
})

test('a page that opens while a plan is being saved stays open', async ({ page }) => {
  await openCareHome(page)
  await button(page, todaysPlan.elder.xm).first().click()
  await tap(page, '修改')
  await choose(page, '请选择', '不可抗原因')
  await type(page, '请输入详细原因', '台风')
  // Two requests are held so that the save ends while the other page is still loading.
  const [releaseSave, releasePage] = [await holdRequests(page, 'zhyl/service/editPlan'), await holdRequests(page, 'Collection')]
  await tap(page, '保存')
  // `void` drops what `link` returns. Otherwise `evaluate` could wait for a page that can't load
  // before `releasePage`.
  await page.evaluate(() => void window.phone!.link('morvane://pages/my/Collection'))
  releaseSave()
  await expectTitle(page, '居家服务')
  // The save has closed the form by now. The new page must open on top of 居家服务, which the back key
  // then shows again.
  releasePage()
  await expectTitle(page, '我的收藏')
  await back(page)
  await expectTitle(page, '居家服务')
})

test('a late answer with plans is dropped once past visits show', async ({ page }) => {
  const release = await holdRequests(page, 'zhyl/service/plan?')
  await openCareHome(page)
  // A request that the page aborts is reported as `requestfailed`. Waiting for it proves that the
  // plans were given up, not just late.
  const dropped = page.waitForEvent('requestfailed', request => request.url().includes('zhyl/service/plan?'))
  await tap(page, '服务记录')
  await expect(people(page).first()).toBeVisible()
  release()
  await dropped
  // If the late plans had replaced the list, this tap would open a plan instead of 查看服务.
  await people(page).first().click()
  await expectTitle(page, '查看服务')
})

test('a page that is still loading doesn’t open after the back key', async ({ page }) => {
  await enter(page, careWorker)
  await tap(page, '我的')
  await tap(page, '智慧养老')
  // Held after the home page has loaded, so that the code of the plan's page alone is missing when
  // the plan is tapped.
  const release = await holdRequests(page, 'PlanDetail')
  await button(page, '沈月娥').click()
  await expect(page.getByRole('status')).toBeVisible()
  await back(page)
  await expect(tabBar(page)).toBeVisible()
  const arrived = page.waitForEvent('requestfinished', request => request.url().includes('PlanDetail'))
  release()
  // The page's code has to arrive before the check, or the test would pass merely because nothing
  // had loaded yet.
  await arrived
  await tap(page, '智慧养老')
  await expectTitle(page, '居家服务')
})

test('only the worker’s own offline visits are counted', async ({ page }) => {
  const user = await openCareHome(page)
  const storeVisits = (worker: number, count: number) =>
    page.evaluate(([id, list]) => localStorage.setItem('zhyl_service_record', JSON.stringify({ [id]: list })), [
      worker,
      visits.slice(0, count).map(({ start }) => ({ start_time: start })),
    ] as const)
  await storeVisits(user.uid, 2)
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/IndexMenu'))
  await buttonWith(page, '您有2条待提交的服务').click()
  await expectTitle(page, '服务记录')
  // This overwrites the whole record, so worker 1 owns both visits and the signed-in worker has
  // none left.
  await storeVisits(1, 2)
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/IndexMenu'))
  // Waiting for a plan first makes the next check meaningful, since a count of 0 also holds on a
  // page that is still empty.
  await expect(button(page, '沈月娥')).toBeVisible()
  await expect(buttonWith(page, '条待提交的服务')).toHaveCount(0)
})
