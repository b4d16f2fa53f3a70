/*
 * Runs online visits through failures of the face service, the server, the session, the camera and
 * the network, and checks what the worker sees and what the server ends up with. A typical test
 * opens or begins a visit, fakes or holds the answers of one endpoint, lets the worker act,
 * restores normal answers and tries again. A lost answer differs from a failed request: the server
 * has done the work, and the app has to find that out or ask the worker. Fakes must be in place
 * before the tap that sends the request.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  closeAdvert,
  control,
  endpoint,
  enter,
  expect,
  front,
  holdRequests,
  loseAnswers,
  mainServer,
  reachServer,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { ServiceExceptionCode } from '../../src/areas/care/rules'
import { signIn } from '../sign-in/steps'
import {
  addPhoto,
  addRecording,
  elderHome,
  beginVisit,
  visitsAtServer,
  careWorker,
  openVisit,
  finishVisit,
  photo,
  plannedVisit,
  shoot,
  withMicrophone,
} from './visiting'

test.use(withMicrophone)

/** The code of `farAtStart` depends on the network, which is `good` here. */
const { farAtStart, unlikeAtStart, unlikeAtEnd, uncompared } = ServiceExceptionCode

/** Sets the answers of the face service, in this order. The last one repeats. */
async function answerFaces(page: Page, ...answers: { code?: number; score?: number }[]) {
  // The handler consumes `answers` from call to call. With `{ code: 18 }, { score: 90 }` the first
  // call gets code 18, and later ones get score 90, because the last entry is never shifted out.
  // At least one answer must be given.
  await page.route('**/faces/match*', route => {
    const { code = 0, score } = answers.length > 1 ? answers.shift()! : answers[0]
    return route.fulfill({ json: { error_code: code, result: { score } }, headers: { 'Access-Control-Allow-Origin': '*' } })
  })
}
/** Puts the worker at this distance from the elder's home. */
const standAway = (page: Page, metres: number) =>
  page.evaluate(place => window.phone!.place(place), { ...elderHome, lat: elderHome.lat + metres / 111_320 })
/** Simulates a gateway timeout: the server processes the request only after the app has asked for the running visits. */
const timeOutAtGateway = (page: Page, path: string) =>
  page.route(
    endpoint(path),
    async route => {
      // The listener must exist before the 504 goes out, since the app may ask for the running
      // visits as soon as it gets that answer.
      const askedAgain = page.waitForRequest(/ongoingList/)
      await route.fulfill({ status: 504, headers: { 'Access-Control-Allow-Origin': '*' } })
      await askedAgain
      // The page already has its 504, so this belated call changes the server's data and nothing
      // else. The route serves one request, so a retry takes the normal way.
      await reachServer(route)
    },
    { times: 1 },
  )
const openPlannedVisit = (page: Page) =>
  page.evaluate(record => window.phone!.open('/pages/oldage_care/service/ServiceDetail', { serviceDetail: record }), plannedVisit)
const dialog = (page: Page) => page.getByRole('dialog')
/**
 * A visit without an `end` still runs. Tests count these to prove that a retry hasn't started a
 * second one.
 */
const runningVisits = async (page: Page, username: string) => (await visitsAtServer(page, username)).filter(({ end }) => !end)
/** Ends the faked answers of an endpoint. */
const answerNormally = (page: Page, path: string) =>
  Promise.all([page.unroute(`${mainServer}${path}*`), page.unroute(endpoint(path))])

test('a visit too far away, or with an unlike face, needs a confirmation and counts as an exception', async ({ page }) => {
  const { username } = await openVisit(page)
  // 600 metres become 600 / 111,320, about 0.0054 degrees of latitude added to the home's
  // position. That is far enough for the question, while the 400 metres further down raise none.
  await standAway(page, 600)
  await answerFaces(page, { score: 69.9 })
  await tap(page, '开始服务')
  await expect(dialog(page)).toContainText('您已偏离当前服务范围，如果开始服务')
  // The camera opens after the question about the distance is confirmed, so this tap has to be the
  // one that supplies the photo.
  await shoot(page, button(page, '确定'))
  await expect(dialog(page)).toContainText('相似度过低，如果开始服务将会记为异常单')
  await tap(page, '确定')
  await expectTitle(page, '开始服务')

  await addPhoto(page)
  await addRecording(page)
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await tap(page, '结束服务')
  await tap(page, '确定')
  await expect(dialog(page)).toContainText('您已偏离当前服务范围，如果结束服务')
  await shoot(page, button(page, '确定'))
  await expect(dialog(page)).toContainText('如果结束服务将会记为异常单')
  // Cancelling at the second question must leave the visit running, although the distance was
  // already confirmed and a photo taken.
  await tap(page, '取消')
  await expectTitle(page, '开始服务')

  // The worker comes closer before the second attempt, so the unlike face is the one objection
  // left to confirm.
  await standAway(page, 400)
  await finishVisit(page)
  await tap(page, '确定')
  await closeAlert(page, '提交成功')
  // The exact text proves two things: both exceptions of the start are kept, and the cancelled end
  // left no code for its distance behind.
  expect((await visitsAtServer(page, username))[0].exceptionCodes).toBe([farAtStart.good, unlikeAtStart, unlikeAtEnd].join())
})

test('after two failures of the face service the visit starts without a comparison', async ({ page }) => {
  const { username } = await openVisit(page)
  // A single answer repeats, so the first photo and the retry both fail. The visit then starts and
  // carries the code for a missing comparison.
  await answerFaces(page, { code: 222202 })
  await shoot(page, button(page, '开始服务'))
  await expect(dialog(page)).toContainText('图片中没有人脸，请重试')
  await shoot(page, button(page, '重试'))
  await expectTitle(page, '开始服务')
  expect((await visitsAtServer(page, username))[0].exceptionCodes).toBe(uncompared)
})

test('an overloaded face service is asked again after a while', async ({ page }) => {
  await openVisit(page)
  // Nobody taps between the two answers, so the app itself has to repeat the comparison after code
  // 18.
  await answerFaces(page, { code: 18 }, { score: 90 })
  await shoot(page, button(page, '开始服务'))
  await expectTitle(page, '开始服务')
})

test('if the face service can’t be reached, its page closes with a message', async ({ page }) => {
  await openVisit(page)
  // An aborted request brings no answer at all, unlike the error codes above, and there is no
  // offer to retry: the worker lands on 选择服务 again.
  await page.route('**/faces/match*', route => route.abort())
  await shoot(page, button(page, '开始服务'))
  await closeAlert(page, '人脸对比接口请求异常')
  await expectTitle(page, '选择服务')
})

test('the photo page has a button for cameras that open only after a tap, and a retry for a refused access token', async ({
  page,
}) => {
  // The function runs inside the page and hides the browser's own `userActivation` behind a fixed
  // value. `configurable` lets the second call redefine it.
  const pretendTapped = (isActive: boolean) =>
    Object.defineProperty(navigator, 'userActivation', { value: { isActive }, configurable: true })
  await openVisit(page)
  await page.evaluate(pretendTapped, false)
  const tokenPath = 'baidu/BaiduToken/getBaiduAccessToken'
  await answer(page, tokenPath, { success: false, error_msg: '认证服务暂停' })
  await tap(page, '开始服务')
  await expectToast(page, '认证服务暂停')
  await answerNormally(page, tokenPath)
  await tap(page, '重试')
  // The token is there now, but no tap counts as recent, so the page can't open the camera by
  // itself and offers the button.
  await expect(button(page, '拍摄人脸')).toBeVisible()
  await page.evaluate(pretendTapped, true)
  await shoot(page, button(page, '拍摄人脸'))
  await expectTitle(page, '开始服务')
})

test('the first photo of a new elder becomes the portrait, after a confirmation', async ({ page }) => {
  await openVisit(page, { ...plannedVisit, is_first: 1 })
  await shoot(page, button(page, '开始服务'))
  await expect(dialog(page)).toContainText('系统会将识别到的人脸入库作为后期服务的人脸参照物')
  // Set before the confirmation, because 确定 sends the start at once.
  await answer(page, 'zhyl/service/start', { error_code: 1, error_msg: '该长者今天已被服务' })
  await tap(page, '确定')
  // The refusal shows in two places, one of which is the alert that gets closed next.
  await expect(page.getByText('该长者今天已被服务')).toHaveCount(2)
  await closeAlert(page, '该长者今天已被服务')
  await expectTitle(page, '选择服务')
})

test('after a lost answer to the start, a new start resumes the same visit', async ({ page }) => {
  const { username } = await openVisit(page)
  // The server starts the visit, but the app doesn't learn of it. A careless second start would
  // create another visit.
  await loseAnswers(page, 'zhyl/service/start')
  await shoot(page, button(page, '开始服务'))
  await expect(button(page, '重新提交')).toBeVisible()
  await answerNormally(page, 'zhyl/service/start')
  await back(page)
  // A plain tap without a photo is enough here, since the running visit is resumed instead of
  // started.
  await tap(page, '开始服务')
  await expectTitle(page, '开始服务')
  await expect(front(page).getByRole('timer').first()).not.toHaveText('00:00:00')
  expect(await runningVisits(page, username)).toHaveLength(1)
  await tap(page, '返回')
  await tap(page, '确定')
})

test('a retry right after a gateway timeout creates no second visit and no second photo', async ({ page }) => {
  const { username } = await openVisit(page)
  // When the app asks for the running visits after the 504, the start hasn't been processed, so
  // the list can't show the visit yet. The retry must still not create a second one.
  await timeOutAtGateway(page, 'zhyl/service/start')
  await shoot(page, button(page, '开始服务'))
  await tap(page, '重新提交')
  await expectTitle(page, '开始服务')
  await timeOutAtGateway(page, 'zhyl/service/fillInfo')
  await addPhoto(page)
  const running = await runningVisits(page, username)
  // One entry means one visit, and its value 1 means one photo, so a single comparison covers both
  // retries.
  expect(running.map(({ pictures }) => pictures.length)).toEqual([1])
})

test('starting a visit to an elder whose visit runs resumes that one', async ({ page }) => {
  const { username } = await beginVisit(page)
  await tap(page, '返回')
  await tap(page, '确定')
  await openPlannedVisit(page)
  await tap(page, '开始服务')
  // The visit is opened from the plan as if it were new, and the app has to notice that this
  // elder's visit already runs. No photo is needed for that.
  await expectToast(page, '该长者的服务正在进行中')
  await expectTitle(page, '开始服务')
  expect(await runningVisits(page, username)).toHaveLength(1)
})

test('the back key doesn’t interrupt the start of a visit', async ({ page }) => {
  const { username } = await openVisit(page)
  const release = await holdRequests(page, 'zhyl/service/start')
  const sent = page.waitForRequest(/service\/start/)
  await shoot(page, button(page, '开始服务'))
  // The back key has to come while the request is under way. Before that, going back would be
  // allowed to cancel the start.
  await sent
  await back(page)
  await expectTitle(page, '人脸认证')
  release()
  await expectTitle(page, '开始服务')
  expect(await runningVisits(page, username)).toHaveLength(1)
})

/**
 * The end has reached the server with the first rating in all three cases. When the worker then
 * chooses 不满意, the message has to say that the earlier rating stands.
 */
const retries = [
  { tapped: '重新提交', message: '提交成功' },
  { tapped: '结束服务', message: '提交成功' },
  { tapped: '结束服务', rating: '不满意', message: '评价和备注以之前提交的为准' },
]
for (const { tapped, rating, message } of retries)
  test(`a visit has ended even if the answer to its end was lost: a tap on "${tapped}" shows "${message}"`, async ({ page }) => {
    await beginVisit(page)
    await addPhoto(page)
    await addRecording(page)
    await loseAnswers(page, 'zhyl/service/end')
    await finishVisit(page)
    await expect(button(page, '重新提交')).toBeVisible()
    await answerNormally(page, 'zhyl/service/end')
    // 重新提交 stands on the page with the photo, whereas 结束服务 is on the visit's page below it, so
    // that case goes back first.
    if (tapped === '结束服务') await back(page)
    if (rating) await front(page).getByRole('radio', { name: rating, exact: true }).click()
    await tap(page, tapped)
    await closeAlert(page, message)
  })

test('an expired session keeps the visit as it is, and leads to sign-in only when the worker sends something', async ({
  page,
}) => {
  const { username, password } = await beginVisit(page)
  await addPhoto(page)
  await addRecording(page)
  await type(page, '请输入备注内容', '午饭没吃')
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  // The session ends at the server without the app being told. It finds out with its next request.
  await control(page, 'expire', { username })
  const report = page.waitForResponse(/reportPoint/)
  await buttonWith(page, '我的位置：').click()
  // Waiting for the whole answer, and then for the indicator to go, makes sure the app has dealt
  // with the refused report before the title is checked.
  await (await report).finished()
  await expect(page.locator('.wait-indicator')).toHaveCount(0)
  await expectTitle(page, '开始服务')

  // Deleting sends something on the worker's behalf, so this is where sign-in appears. The
  // deletion itself didn't happen: the photo is still there afterwards.
  await tap(page, '删除图片1')
  await signIn(page, username, password)
  await expectTitle(page, '开始服务')
  await expect(button(page, '查看图片1')).toBeVisible()
  await expect(button(page, '播放录音')).toBeVisible()
  await expect(front(page).getByPlaceholder('请输入备注内容')).toHaveValue('午饭没吃')
  await finishVisit(page)
  await closeAlert(page, '提交成功')
  expect(await visitsAtServer(page, username)).toContainEqual(
    expect.objectContaining({ satisfied: 1, remark: '午饭没吃', exceptionCodes: '' }),
  )
})

test('a visit that was ended on another phone closes here too, and says why', async ({ page }) => {
  await beginVisit(page)
  // Both answers are faked to look like a visit ended elsewhere: the list no longer names it, and
  // the server refuses the photo.
  await answer(page, 'zhyl/service/ongoingList', { error_code: 0, data: { count: 0, list: [] } })
  await answer(page, 'zhyl/service/fillInfo', { error_code: 40000, error_msg: '该服务不存在或已结束' })
  await shoot(page, button(page, '添加图片'))
  await closeAlert(page, '该服务不存在或已结束')
  await expect(front(page).getByRole('heading', { name: '开始服务' })).toHaveCount(0)
})

test('the back key doesn’t interrupt the end of a visit', async ({ page }) => {
  await beginVisit(page)
  await addPhoto(page)
  await addRecording(page)
  const release = await holdRequests(page, 'zhyl/service/end')
  const sent = page.waitForRequest(/service\/end/)
  await finishVisit(page)
  // `sent` proves that the end is on its way when the back key comes. The success message must
  // still appear after the release.
  await sent
  await back(page)
  release()
  await closeAlert(page, '提交成功')
  await expect(front(page).getByRole('heading', { name: '开始服务' })).toHaveCount(0)
})

test('a visit needs a new photo and recording if the server has deleted them and only its answer got lost', async ({ page }) => {
  await beginVisit(page)
  await addPhoto(page)
  await addRecording(page)
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  // With the list failing as well, the app can't check whether the photo was deleted, so it has to
  // report a network error for now.
  await failRequests(page, 'zhyl/service/ongoingList')
  await loseAnswers(page, 'zhyl/service/fillInfo')
  await tap(page, '删除图片1')
  await expectToast(page, '网络超时，请检查网络！')
  await answerNormally(page, 'zhyl/service/ongoingList')
  // The list answers again, so the app can learn that the photo is gone and refuses to end the
  // visit without one.
  await tap(page, '结束服务')
  await closeAlert(page, '请上传服务照片')

  await failRequests(page, 'zhyl/service/ongoingList')
  await tap(page, '删除录音')
  await expectToast(page, '网络超时，请检查网络！')
  for (const action of ['ongoingList', 'fillInfo']) await answerNormally(page, `zhyl/service/${action}`)
  // A new photo is needed first. Otherwise the missing photo would be reported instead of the
  // missing recording.
  await addPhoto(page)
  await tap(page, '结束服务')
  await closeAlert(page, '请录制服务录音')
})

// The first entry has no second element, so `instead` is undefined and the answer is lost in the
// usual way. The other entry delivers an error page that isn't JSON.
for (const [what, instead] of [['was lost'], ['makes no sense', '<h1>502</h1>']])
  test(`a photo counts once the server has it, even if the server’s answer ${what}`, async ({ page }) => {
    const { username } = await beginVisit(page)
    await loseAnswers(page, 'zhyl/service/fillInfo', instead)
    await addPhoto(page)
    // The fake is still active, so the answer to the deletion is spoilt too. Photo and deletion
    // both have to be confirmed in another way.
    await tap(page, '删除图片1')
    await expect(button(page, '查看图片1')).toHaveCount(0)
    expect((await visitsAtServer(page, username))[0].pictures).toEqual([])
  })

test('a photo whose upload finds the session expired is sent after sign-in', async ({ page }) => {
  const { username, password } = await beginVisit(page)
  await control(page, 'expire', { username })
  await shoot(page, button(page, '添加图片'))
  await signIn(page, username, password)
  // No second photo is taken: the one whose upload was refused has to survive the sign-in and be
  // sent again.
  await expect(button(page, '查看图片1')).toBeVisible()
})

test('a photo that can’t be read, or that the server refuses, isn’t shown; a double tap opens one camera', async ({ page }) => {
  await beginVisit(page)
  let cameras = 0
  // This counts all file choosers of the page, while the promise below resolves with the first
  // one. A second camera from the double tap would make the count 2.
  page.on('filechooser', () => cameras++)
  const camera = page.waitForEvent('filechooser')
  await button(page, '添加图片').dblclick()
  // The other fields of `photo` stay, so the file is accepted as a photo and fails when its
  // content is read.
  await (await camera).setFiles({ ...photo, buffer: Buffer.from('no picture') })
  await expectToast(page, '拍摄图片出错，请重新拍摄')
  expect(cameras).toBe(1)
  await answer(page, 'zhyl/service/fillInfo', { error_code: 1, error_msg: '图片太模糊' })
  await shoot(page, button(page, '添加图片'))
  await expectToast(page, '图片太模糊')
  await expect(button(page, '查看图片1')).toHaveCount(0)
})

// The user agent changes what the app believes about the browser, not the browser itself. The app
// then has to infer a cancelled camera from the window's getting the focus back.
test.describe('on a web view that doesn’t report a cancelled camera', () => {
  test.use({
    userAgent: 'Mozilla/5.0 (Linux; Android 12) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/112.0.0.0 Mobile Safari/537.36',
  })

  test('returning without a photo counts as cancelled, and a photo that comes a moment later is still taken', async ({
    page,
  }) => {
    await beginVisit(page)
    const comeBack = async () => {
      await page.waitForTimeout(1100)
      await page.evaluate(() => dispatchEvent(new Event('focus')))
    }
    // `Promise.all` starts waiting for the file chooser before the tap, and `[0]` keeps the
    // chooser so that a photo can be delivered later.
    const openCamera = async () => (await Promise.all([page.waitForEvent('filechooser'), tap(page, '添加图片')]))[0]
    await openCamera()
    await comeBack()
    await expectToast(page, '拍摄图片出错，请重新拍摄')
    const camera = await openCamera()
    await comeBack()
    // The focus has already returned without a file, yet the camera's result must still count when
    // it arrives afterwards.
    await camera.setFiles(photo)
    await expect(button(page, '查看图片1')).toBeVisible()
  })
})

test('deleting a recording whose upload went unanswered deletes it from the server too', async ({ page }) => {
  const { username } = await beginVisit(page)
  // The server stores the recording, while the app has to mark it as 尚未上传 because it got no
  // answer.
  await loseAnswers(page, 'zhyl/service/fillInfo')
  await addRecording(page)
  await expect(front(page).getByText('尚未上传')).toBeVisible()
  await answerNormally(page, 'zhyl/service/fillInfo')
  await tap(page, '删除录音')
  await expect(button(page, '开始录制')).toBeVisible()
  // Removing it on the phone alone wouldn't be enough: the server had stored it, so the deletion
  // must be sent as well.
  expect((await visitsAtServer(page, username))[0].recording).toBe('')
})

test('ending a visit that may be too short needs a confirmation, also if the minutes due are unknown', async ({ page }) => {
  await failRequests(page, 'zhyl/service/getServedTime')
  // `is_special` 0: a visit that is too short is void.
  await beginVisit(page, { ...plannedVisit, is_special: 0 })
  await addPhoto(page)
  await addRecording(page)
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await tap(page, '结束服务')
  await expect(dialog(page)).toContainText('暂时无法获取本月服务时长')
  await tap(page, '取消')
  // Cancelling and tapping again makes the app ask for the minutes anew, and the question now
  // tells what is still due instead of that this is unknown.
  await answerNormally(page, 'zhyl/service/getServedTime')
  await tap(page, '结束服务')
  await expect(dialog(page)).toContainText('本月还需服务长者')
})

test('the question whether to leave comes before those about the end of the visit', async ({ page }) => {
  await beginVisit(page)
  await addPhoto(page)
  await addRecording(page)
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await page.evaluate(place => window.phone!.place(place, 3000), elderHome)
  await tap(page, '结束服务')
  // The back key comes before the question about the end has appeared, so two questions compete.
  await back(page)
  await expect(dialog(page)).toContainText('确认要退出当前服务吗？')
  // Once the indicator has gone, the checks for the end are over. A count of 1 then shows that
  // their question waits instead of covering the first one.
  await expect(page.locator('.wait-indicator')).toHaveCount(0)
  await expect(dialog(page)).toHaveCount(1)
  await tap(page, '取消')
  await expect(dialog(page)).toContainText('确定结束服务？')
  await expect(dialog(page)).toHaveCount(1)
})

test('a visit has six photos at most', async ({ page }) => {
  await enter(page, careWorker)
  // `type` 1: the visit is resumed.
  await page.evaluate(
    serviceDetail => window.phone!.open('/pages/oldage_care/service/ServiceSubmit', { type: 1, serviceDetail }),
    { ...plannedVisit, visitId: 1, service_pics: '1.jpg,2.jpg,3.jpg,4.jpg,5.jpg,6.jpg' },
  )
  // No photo is supplied, because the limit has to be noticed before the camera opens. The six
  // names in `service_pics` already fill it.
  await tap(page, '添加图片')
  await closeAlert(page, '最多只能上传6张图片')
})

test('recording and remark stay on the phone until the server has them, and a refused recording doesn’t keep the visit from ending', async ({
  page,
}) => {
  const { username } = await beginVisit(page)
  await addPhoto(page)
  // This refusal lasts until `answerNormally`, so the second recording is refused as well and
  // exists on the phone alone.
  await answer(page, 'zhyl/service/fillInfo', { error_code: 1, error_msg: '录音无法保存' })
  await addRecording(page)
  await expectToast(page, '录音无法保存')
  await tap(page, '删除录音')
  await addRecording(page)
  await type(page, '请输入备注内容', '午饭没吃')

  await tap(page, '返回')
  await tap(page, '确定')
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/schedule/InProgress'))
  await buttonWith(page, plannedVisit.xm).click()
  // The page was left and opened again from the list, so the recording must have come back from
  // the phone's storage.
  await expect(front(page).getByText('尚未上传')).toBeVisible()
  await front(page).getByRole('radio', { name: '不满意', exact: true }).click()
  await tap(page, '结束服务')
  await expectToast(page, '录音无法保存')
  // The refused recording raises the question whether to end without it. Cancelling keeps both the
  // visit and the recording.
  await tap(page, '取消')
  await answerNormally(page, 'zhyl/service/fillInfo')
  await finishVisit(page)
  // The list can't be loaded any more, so the ended visit has to vanish from 进行中的服务 without the
  // server's help.
  await failRequests(page, 'zhyl/service/ongoingList')
  await closeAlert(page, '提交成功')
  await expectTitle(page, '进行中的服务')
  await expect(buttonWith(page, plannedVisit.xm)).toHaveCount(0)
  const [visit] = await visitsAtServer(page, username)
  // The rating is the one from `finishVisit`, not the 不满意 of the cancelled attempt, and the
  // recording was uploaded before the end.
  expect(visit).toMatchObject({ recording: expect.stringMatching(/mp3$/), satisfied: 1, remark: '午饭没吃', exceptionCodes: '' })
  // Once the visit has ended, the remark must be cleared from the phone.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('午饭没吃')
})

test('a visit doesn’t end without its recording, unless the server has refused that and the worker agrees', async ({ page }) => {
  const { username } = await beginVisit(page)
  await addPhoto(page)
  // An error page is no refusal: nobody has decided against the recording. So the worker gets a
  // message, but no offer to end without it.
  await answer(page, 'zhyl/service/fillInfo', '<h1>502</h1>')
  await addRecording(page)
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await tap(page, '结束服务')
  await expectToast(page, '接口请求异常')
  // The dialog could still appear while the app is working, so its absence counts only from here
  // on.
  await expect(page.locator('.wait-indicator')).toHaveCount(0)
  await expect(dialog(page)).toHaveCount(0)

  await answerNormally(page, 'zhyl/service/fillInfo')
  // Now the server really refuses the recording, which is what allows the question whether to end
  // without it.
  await answer(page, 'zhyl/service/fillInfo', { error_code: 1, error_msg: '录音无法保存' })
  await tap(page, '结束服务')
  await expect(dialog(page)).toContainText('确定不提交录音并结束服务吗')
  await tap(page, '取消')
  await expect(dialog(page)).toHaveCount(0)
  await expect(front(page).getByText('尚未上传')).toBeVisible()

  await tap(page, '结束服务')
  // This agrees to leave the recording out. The usual question about ending follows as a second
  // one, and its confirmation opens the camera.
  await tap(page, '确定')
  await expect(dialog(page)).toContainText('确定结束服务？')
  await shoot(page, button(page, '确定'))
  await closeAlert(page, '提交成功')
  expect(await visitsAtServer(page, username)).toContainEqual(expect.objectContaining({ satisfied: 1, recording: '' }))
})

/** The server answers everything but the question which visits run. */
const hideRunningVisits = (page: Page) => answer(page, 'zhyl/service/ongoingList', {}, 500)

test('while the list of running visits is down, a visit starts, takes photos after a lost answer, and ends after a refusal', async ({
  page,
}) => {
  // Hidden before the visit begins, so the app never gets to compare its state with the server's
  // during this test.
  await hideRunningVisits(page)
  const { username } = await beginVisit(page)
  await loseAnswers(page, 'zhyl/service/fillInfo')
  await shoot(page, button(page, '添加图片'))
  // The server may have the photo, but the app can't check that, so it reports the failure. Later
  // photos must still work.
  await expectToast(page, '网络超时，请检查网络！')
  await answerNormally(page, 'zhyl/service/fillInfo')
  await addPhoto(page)
  await addRecording(page)
  await answer(page, 'zhyl/service/end', { error_code: 1, error_msg: '照片无法识别' })
  await finishVisit(page)
  await closeAlert(page, '照片无法识别')
  await answerNormally(page, 'zhyl/service/end')
  // After a clear refusal it is certain that the visit hasn't ended, so the end can be sent again
  // without asking the worker.
  await finishVisit(page)
  await closeAlert(page, '提交成功')
  expect(await runningVisits(page, username)).toEqual([])
})

/**
 * Each entry describes one step: `act` brings the app to it, `send` sends it, and `expectDone`
 * tells what follows when it is sent a second time.
 */
const unansweredSteps = [
  {
    what: '开始服务',
    path: 'zhyl/service/start',
    // `void` drops the user that `openVisit` gives, so that `act` returns nothing in both entries.
    act: async (page: Page) => void (await openVisit(page)),
    send: (page: Page) => shoot(page, button(page, '开始服务')),
    expectDone: (page: Page) => expectTitle(page, '开始服务'),
  },
  {
    what: '结束服务',
    path: 'zhyl/service/end',
    async act(page: Page) {
      await beginVisit(page)
      await addPhoto(page)
      await addRecording(page)
    },
    send: finishVisit,
    // The lost end has arrived, so the server refuses another one.
    expectDone: (page: Page) => closeAlert(page, '该服务不存在或已结束'),
  },
]
for (const { what, path, act, send, expectDone } of unansweredSteps)
  test(`while the list of running visits is down, the worker decides whether to send an unanswered ${what} again`, async ({
    page,
  }) => {
    await act(page)
    // The list is hidden after `act`, so the visit is prepared normally and the uncertainty
    // concerns this one step.
    await hideRunningVisits(page)
    await loseAnswers(page, path)
    await send(page)
    await expect(button(page, '重新提交')).toBeVisible()
    await answerNormally(page, path)
    // Counting begins after the lost request, so `sent` covers what the worker's next taps cause.
    let sent = 0
    page.on('request', request => request.url().includes(path) && sent++)
    await tap(page, '重新提交')
    await expect(dialog(page)).toContainText(`${what}可能已经成功`)
    await tap(page, '返回')
    await expect(dialog(page)).toHaveCount(0)
    // Asking and going back must send nothing. The step goes out again after 再次 is tapped.
    expect(sent).toBe(0)
    await tap(page, '重新提交')
    await tap(page, `再次${what}`)
    await expectDone(page)
  })

test('a start that went unanswered isn’t forgotten when the app ends', async ({ page }) => {
  const { username } = await openVisit(page)
  await loseAnswers(page, 'zhyl/service/start')
  await shoot(page, button(page, '开始服务'))
  await expect(button(page, '重新提交')).toBeVisible()
  await answerNormally(page, 'zhyl/service/start')
  // With the list hidden, the app can't learn from the server that the visit runs. The warning
  // below has to come from what it stored before the reload.
  await hideRunningVisits(page)
  await page.reload()
  await closeAdvert(page)
  await expect(tabBar(page)).toBeVisible()
  await openPlannedVisit(page)
  await shoot(page, button(page, '开始服务'))
  await expect(dialog(page)).toContainText('开始服务可能已经成功')
  // The question has been asked but not answered, so no second start may have reached the server.
  expect(await runningVisits(page, username)).toHaveLength(1)
})

test('a visit resumed from an outdated list shows its latest photo and recording', async ({ page }) => {
  await beginVisit(page)
  await tap(page, '返回')
  await tap(page, '确定')
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/schedule/InProgress'))
  await buttonWith(page, plannedVisit.xm).click()
  await addPhoto(page)
  await addRecording(page)
  // The list was loaded before the photo and the recording existed. Holding its refresh makes sure
  // that the next tap uses the old entry.
  const release = await holdRequests(page, 'zhyl/service/ongoingList')
  await tap(page, '返回')
  await tap(page, '确定')
  await buttonWith(page, plannedVisit.xm).click()
  await expectTitle(page, '开始服务')
  // The visit's page is already open with the old data, and has to take over the photo and
  // recording when the answer comes.
  release()
  await expect(button(page, '查看图片1')).toBeVisible()
  await expect(button(page, '播放录音')).toBeVisible()
})

test('a resumed visit shows a photo that was still being sent, and a recording that has begun meanwhile goes on', async ({
  page,
}) => {
  const { username } = await beginVisit(page)
  await addRecording(page)
  const release = await holdRequests(page, 'zhyl/service/fillInfo')
  const sent = page.waitForRequest(/fillInfo/)
  await shoot(page, button(page, '添加图片'))
  await sent
  const [{ id }] = await visitsAtServer(page, username)
  // Opens the same visit a second time while its photo is held. The record passed here gives the
  // visit's id but knows nothing of the photo.
  await page.evaluate(
    serviceDetail => window.phone!.open('/pages/oldage_care/service/ServiceSubmit', { serviceDetail, type: 1 }),
    { ...plannedVisit, visitId: id },
  )
  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible({ timeout: 20_000 })
  // The release comes while the new recording runs. The photo has to be added without the page's
  // reload of the visit stopping or replacing that recording.
  release()
  await expect(button(page, '查看图片1')).toBeVisible()
  await tap(page, '结束录制')
  await expect(button(page, '播放录音')).toBeVisible()
})

test('a visit goes on without a network, and ends once it is back', async ({ page, context }) => {
  await beginVisit(page)
  await addPhoto(page)
  // Loads the recorder's code while there is a network. On a phone it is part of the app.
  await addRecording(page)
  // The earlier recording has to go, since the next one is to be made offline from start to end.
  await tap(page, '删除录音')
  await context.setOffline(true)
  await addRecording(page)
  await expect(front(page).getByText('尚未上传')).toBeVisible()
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await tap(page, '结束服务')
  // Without a network the recording can't be sent, so the visit must stay open with everything in
  // it until a later attempt.
  await expectToast(page, '网络超时，请检查网络！')
  await expectTitle(page, '开始服务')
  await context.setOffline(false)
  // This one attempt has to deliver both the recording kept on the phone and the end of the visit.
  await finishVisit(page)
  await closeAlert(page, '提交成功')
})
