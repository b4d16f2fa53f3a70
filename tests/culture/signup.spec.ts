/*
 * Plays residents who sign up for activities, follow the review and cancel, with the emphasis on
 * answers that are refused or get lost. `toActivity` and `fill` lead up to the point of sending,
 * `collectSignups` records what really leaves the app, and `cancel` works on the list of the
 * resident's own sign-ups. The recorded requests show whether a retry has sent a second sign-up,
 * which the screen alone can't tell. `control` changes the state on the server's side, such as a
 * review or the free places, while the app is open.
 */
import type { Page } from '@playwright/test'
import manifest from '../../package.json' with { type: 'json' }
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  enter,
  expect,
  front,
  startPastAdvert,
  loseAnswers,
  loseAnswerOnce,
  openHybrid,
  buttonWith,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
  failRequests,
} from '../city'

/** Signing up for activities. */

/** In the store of a phone on which this version has already shown the hint how to cancel a sign-up. */
const hintShown = { old_wgtActivity: manifest.version }

/**
 * Serves both as the ending by which `collectSignups` recognises a request and as the path whose
 * answers the tests lose or fail.
 */
const ENROLL = 'physical/activities/enroll'

/**
 * Returns only when the number of participants is on the screen, so that callers can tap the
 * sign-up button at once.
 */
async function toActivity(page: Page, name: string) {
  await openHybrid(page, 'literary/activity_index')
  await buttonWith(page, name).click()
  await expect(front(page).getByText('活动人数：')).toBeVisible()
}

/**
 * The defaults make a valid form: the age may stay empty, and the spaces in name and mobile are
 * there to be removed on sending. Every call writes all three fields, so a wrong value from an
 * earlier call is replaced.
 */
async function fill(page: Page, { name = '苏 禾音', mobile = '138 0000 0001', age = '' } = {}) {
  await type(page, '请输入姓名', name)
  await type(page, '请输入年龄（0-100）', age)
  await type(page, '请输入电话', mobile)
}

/** Collects the fields of each sign-up that the app sends. */
function collectSignups(page: Page) {
  // The caller gets this same array, which keeps growing with later requests. Call the function
  // before the first submit, or that request is missing.
  const sent: Record<string, string>[] = []
  page.on('request', request => {
    if (request.url().endsWith(ENROLL)) sent.push(Object.fromEntries(new URLSearchParams(request.postData()!)))
  })
  return sent
}

/**
 * Needed on a phone whose store lacks the entry of `hintShown`; tests that start with that entry
 * must not call it, as they would wait for a dialog in vain.
 */
const closeHint = async (page: Page) => {
  await expect(page.getByRole('dialog', { name: '向左滑动，可以取消报名' })).toBeVisible()
  await tap(page, '我知道了')
}

/**
 * Ends with the confirmation. Whether the cancellation succeeds is left to the caller, as one test
 * has it refused.
 */
async function cancel(page: Page, name: string) {
  const cancelButton = front(page).locator('.swipe-row', { hasText: name }).getByRole('button', { name: '取消' })
  // The list may be reloading.
  await expect(async () => {
    await cancelButton.focus()
    // The short limit lets the block start over with a fresh row if the list is replaced under the
    // click.
    await cancelButton.click({ timeout: 2000 })
  }).toPass()
  await expect(page.getByRole('dialog', { name: '取消报名' })).toContainText('确认取消报名吗？')
  await tap(page, '确定')
}

test('a resident finds an activity, signs up, follows the review, reads it again and cancels', async ({ page }) => {
  const { username } = await enter(page, '13800000002')
  const sent = collectSignups(page)
  await tabBar(page).getByRole('button', { name: '政服务' }).click()
  await buttonWith(page, '文体活动').first().click()
  await buttonWith(page, '跟着扎灯师傅做一盏灯').click()
  await expect(front(page).getByText('12/30人')).toBeVisible()
  await tap(page, '活动报名')
  await fill(page)
  await type(page, '0-100字以内(可不填写)', '带 两个\n孩子')
  await tap(page, '提交')
  await expect(button(page, '返回文体活动')).toBeVisible()
  // The space and the line break in the remark are gone, and so are the spaces in name and mobile.
  // The age is sent as an empty string, and `sex` is '1' although nobody chose it.
  expect(sent).toMatchObject([
    { name: '苏禾音', mobile: '13800000001', age: '', sex: '1', remark: '带两个孩子', activityId: '59' },
  ])

  await tap(page, '我的活动')
  await expectTitle(page, '我的报名')
  await closeHint(page)
  await buttonWith(page, '跟着扎灯师傅做一盏灯').click()
  await expectToast(page, '报名审核后,才能查看活动详情')

  // Reviews the sign-up on the server while the list is open. Going back and opening the list
  // again then shows the new state.
  await control(page, 'review', { username })
  await back(page)
  await tap(page, '我的活动')
  await buttonWith(page, '跟着扎灯师傅做一盏灯').click()
  await expect(button(page, '已报名')).toBeDisabled()
  // The page showed 12/30 before the sign-up, so the resident is now counted.
  await expect(front(page).getByText('13/30人')).toBeVisible()
  await back(page)
  await cancel(page, '跟着扎灯师傅做一盏灯')
  await expectToast(page, '取消报名成功！')
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()

  await back(page)
  await tap(page, '返回文体活动')
  await expectTitle(page, '文体生活')
})

test('a refused form keeps its input, also if somebody else has taken the last place meanwhile', async ({ page }) => {
  await enter(page, '13800000002')
  await toActivity(page, '亲子划船课')
  await tap(page, '活动报名')
  // Each row spoils one field and leaves the others at their valid defaults, so the message can
  // only come from that field. Two spaces count as no name, 101 and -1 lie just outside the range,
  // and the last number has 10 digits instead of 11.
  for (const [input, message] of [
    [{ name: '  ' }, '请输入您的姓名'],
    [{ age: '101' }, '年龄限制在0-100之间'],
    [{ age: '-1' }, '年龄限制在0-100之间'],
    [{ mobile: '' }, '请输入您的电话'],
    [{ mobile: '1380000000' }, '输入号码格式有误'],
  ] as const) {
    await fill(page, input)
    await tap(page, '提交')
    await closeAlert(page, message)
  }
  const remark = front(page).getByPlaceholder('0-100字以内(可不填写)')
  // Exactly 100 characters are accepted without an alert; the key pressed next would be the 101st
  // and raises it.
  await remark.fill('水'.repeat(100))
  await remark.press('a')
  await closeAlert(page, '备注不得超过一百字')
  await fill(page, { age: '100' })
  await front(page).getByRole('radio', { name: '女' }).click()

  // Fills the activity while the form is already open, so the refusal comes from the server and
  // not from a disabled button.
  await control(page, 'places', { activity: '53' })
  await tap(page, '提交')
  await closeAlert(page, '名额已满，下次请早')
  // The space is still there: the field keeps what was typed, and only the sent value is cleaned.
  await expect(front(page).getByPlaceholder('请输入姓名')).toHaveValue('苏 禾音')
  await expect(remark).toHaveValue('水'.repeat(100))
  await back(page)
  await expect(button(page, '人数已满')).toBeDisabled()
})

// Two ways to lose an answer: none arrives, which is told in a toast, or something unreadable
// does, which is told in an alert.
for (const [answerText, message] of [
  [undefined, '网络超时，请检查网络！'],
  ['<html>', '接口请求异常'],
] as const)
  test(`a retry after a lost answer does not sign up twice (${message})`, async ({ page }) => {
    await enter(page, '13800000002')
    const sent = collectSignups(page)
    await toActivity(page, '旧书换新茶')
    await tap(page, '活动报名')
    await fill(page)
    await loseAnswers(page, ENROLL, answerText)
    await tap(page, '提交')
    if (answerText) await closeAlert(page, message)
    else await expectToast(page, message)
    await page.unrouteAll()
    await tap(page, '提交')
    await expect(button(page, '返回文体活动')).toBeVisible()
    // The second submit reached the success page without another request to sign up, so the app
    // must have found the first one on the server.
    expect(sent).toHaveLength(1)
    // The form and the activity's page have closed.
    await back(page)
    await expect(buttonWith(page, '老街夜跑五公里')).toBeVisible()
  })

test('if nobody can tell whether a sign-up has arrived, the resident decides whether to send it again', async ({ page }) => {
  await enter(page, '13800000002')
  const sent = collectSignups(page)
  await toActivity(page, '旧书换新茶')
  await tap(page, '活动报名')
  await fill(page)
  await failRequests(page, ENROLL)
  await tap(page, '提交')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  // With the activity's details failing too, the app can't look up whether the first request
  // arrived, and has to ask.
  await answer(page, 'physical/activities/getDetail/', '', 500)
  await tap(page, '提交')
  await expect(page.getByRole('dialog')).toContainText('报名可能已经成功')
  await tap(page, '返回')
  // Going back from the question sends nothing; only the explicit choice below makes it two.
  expect(sent).toHaveLength(1)
  await tap(page, '提交')
  await tap(page, '再次报名')
  await expect(button(page, '返回文体活动')).toBeVisible()
  expect(sent).toHaveLength(2)
})

test('a changed retry after a lost answer keeps the first sign-up until it is cancelled', async ({ page }) => {
  await enter(page, '13800000002', hintShown)
  const sent = collectSignups(page)
  await toActivity(page, '旧书换新茶')
  await tap(page, '活动报名')
  await fill(page)
  const remark = '0-100字以内(可不填写)'
  await type(page, remark, '带一个孩子')
  // Only the answer to this submit is lost, while the sign-up itself, with the first remark, is
  // stored.
  await loseAnswerOnce(page, ENROLL, () => tap(page, '提交'))
  await type(page, remark, '带两个孩子')
  await tap(page, '提交')
  await expect(page.getByRole('dialog')).toContainText('您已经报名，但资料是修改前的')
  await tap(page, '我的活动')
  await cancel(page, '旧书换新茶')
  await expectToast(page, '取消报名成功！')
  await back(page)
  await tap(page, '提交')
  await expect(button(page, '返回文体活动')).toBeVisible()
  // Exactly two requests: the submit that led to the dialog sent nothing, and the one after the
  // cancellation carries the changed remark.
  expect(sent.map(fields => fields.remark)).toEqual(['带一个孩子', '带两个孩子'])
})

test('the page of a removed activity says so; an activity without numbers counts as not loaded', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'literary/activity_detail', { detail_id: 999 })
  await expect(front(page).getByRole('main').getByText('活动已下架')).toBeVisible()
  // The null in `enroll_number` is the point here: it must not be shown as if it were a number.
  const activity = { id: 60, name: '夜跑', status: 2, number: 30, enroll_number: null }
  await answer(page, 'physical/activities/getDetail/', { code: 0, data: activity })
  await tap(page, '重试')
  await expect(front(page).getByRole('main').getByText('加载失败')).toBeVisible()
})

test('guests can read an activity, and its button leads them to sign-in', async ({ page }) => {
  // A stored user id alone is no session.
  await startPastAdvert(page, { jk_user_id: '1001' })
  await toActivity(page, '老街夜跑五公里')
  await buttonWith(page, '活动信息').click()
  await expectTitle(page, '老街夜跑五公里')
  await back(page)
  await tap(page, '活动报名')
  await expect(button(page, '新用户注册')).toBeVisible()
})

test('approved sign-ups open their activity, rejected ones do not, and a refused cancellation keeps the row', async ({
  page,
}) => {
  await enter(page)
  await openHybrid(page, 'apply/my_activity', { tab: 'activity' })
  await closeHint(page)
  await buttonWith(page, '社区门球友谊赛').click()
  await expectToast(page, '审核失败,不能查看活动详情')
  await buttonWith(page, '邻里换物集市').click()
  await expect(front(page).frameLocator('iframe').getByText('换一件用得上的走')).toBeVisible()
  await back(page)
  // This interface reports a refusal by `success` and `error_msg`, unlike the activities' `code`
  // and `msg`.
  await answer(page, 'personal/my_activity/getDel', { success: false, error_msg: '活动已经开始' })
  await cancel(page, '老戏台中秋联欢')
  await expectToast(page, '活动已经开始')
  await expect(buttonWith(page, '老戏台中秋联欢')).toBeVisible()
})

// Each row names the request that fails, an activity that is then missing, and one that comes from
// the other request.
for (const [action, missing, others] of [
  ['getAuditing', '旧书换新茶', '邻里换物集市'],
  ['getAudited', '邻里换物集市', '旧书换新茶'],
])
  test(`the other sign-ups show while ${action} fails, and the missing ones after a retry`, async ({ page }) => {
    await enter(page, undefined, hintShown)
    await answer(page, `personal/my_activity/${action}`, '', 500)
    await openHybrid(page, 'apply/my_activity', { tab: 'activity' })
    await expect(buttonWith(page, others)).toBeVisible()
    await expect(button(page, '加载失败，点击重试')).toBeVisible()
    await expect(buttonWith(page, missing)).toHaveCount(0)
    await page.unrouteAll()
    await tap(page, '加载失败，点击重试')
    await expect(front(page).getByText('没有更多数据了')).toBeVisible()
    // Exactly one each: the retry must not add the rows that were already there a second time.
    for (const name of [missing, others]) await expect(buttonWith(page, name)).toHaveCount(1)
  })

test('a resident without reviewed sign-ups isn’t told that there are none while the others don’t load', async ({ page }) => {
  await enter(page, '13800000002', hintShown)
  await answer(page, 'personal/my_activity/getAuditing', '', 500)
  await openHybrid(page, 'apply/my_activity', { tab: 'activity' })
  // One list is empty and the other failed, so the page has to offer a retry instead of the text
  // for no data.
  await expect(button(page, '重试')).toBeVisible()
})
