/*
 * Follows residents through certification, the binding of a phone number and its later change,
 * including the review by the office. The helpers at the top request codes and upload photos; the
 * tests combine them with faults on single endpoints and with `control`, which plays the office. A
 * recurring pattern is to lose an answer and then send again: the same data must end in success,
 * while different data must reveal what the server has already accepted. `jk_mobile` and
 * `jk_certification` in the app's storage show whether the app has taken over the new state.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  expect,
  openLink,
  front,
  holdRequests,
  loseAnswers,
  loseAnswerOnce,
  mainServer,
  buttonWith,
  failRequests,
  stored,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { freshNumber } from '../sign-in/steps'
import { enterMyTab } from './steps'

const PROFILE = 'personal/user_profile/getselfprofile'
const UPLOAD = 'home/snapshot/setPic'
const SENT = '提交成功，您的信息将在3个工作日内完成审核，请耐心等待'
const papers = ['身份证证件照（正面）', '身份证证件照（反面）', '手持证件照']

/** Requests a code by SMS. In the invented city it is always 202612. */
async function getCode(page: Page) {
  await tap(page, '获取验证码')
  // The countdown shows that the request for the code was accepted, so callers can go on to type
  // the code.
  await expect(front(page).getByText('s)后重新获取')).toBeVisible()
}

/** A photo taken with an upright phone: its pixels lie on their side, and its Exif data contain the orientation. */
async function makePhoto(page: Page) {
  // The browser draws the 60 × 40 JPEG; `split` drops the data URL's prefix and leaves the Base64
  // text.
  const drawn = await page.evaluate(
    () => Object.assign(document.createElement('canvas'), { width: 60, height: 40 }).toDataURL('image/jpeg').split(',')[1],
  )
  const jpeg = Buffer.from(drawn, 'base64')
  const orientation = Buffer.from('4d4d002a00000008000101120003000000010006000000000000', 'hex')
  const exif = Buffer.concat([Buffer.from('Exif\0\0'), orientation])
  // Puts the Exif segment straight after the two bytes that start a JPEG. The segment's length
  // counts its own two bytes: 6 for the "Exif" header + 26 for the orientation + 2 = 34. The high
  // byte is fixed at 0, so this works only up to 255.
  return Buffer.concat([jpeg.subarray(0, 2), Buffer.from([0xff, 0xe1, 0, exif.length + 2]), exif, jpeg.subarray(2)])
}

async function choosePhoto(page: Page, paper: string, buffer: Buffer, source = '从手机相册选择') {
  await tap(page, paper)
  // Tapping the paper only opens the choice of source. The file chooser follows the second tap, so
  // the wait has to start between the two.
  const chooser = page.waitForEvent('filechooser')
  await tap(page, source)
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
}

async function choosePapers(page: Page) {
  const jpeg = await makePhoto(page)
  for (const paper of papers) {
    // Waiting for the response before going on ties each upload to its paper. Otherwise the wait
    // for the next paper could be met by the upload of this one.
    const upload = page.waitForResponse(/setPic/)
    await choosePhoto(page, paper, jpeg)
    await upload
    await expect(button(page, paper).locator('img')).toHaveAttribute('src', /^data:image\/jpeg/)
  }
}

test('a resident without a phone number binds one, is refused the certification, and gets it at the second try', async ({
  page,
}) => {
  await enterMyTab(page, '20260004')
  await tap(page, '沐白 未实名')
  const mobile = freshNumber()
  // This number belongs to another account, so no code is sent and the form stays open for a fresh
  // number.
  await type(page, '请输入手机号码', '13800000001')
  await tap(page, '获取验证码')
  await closeAlert(page, '该手机号已经注册')
  await type(page, '请输入手机号码', mobile)
  await tap(page, '下一步')
  await closeAlert(page, '请填写验证码')
  await getCode(page)
  await type(page, '请输入短信验证码', '000000')
  await tap(page, '下一步')
  await closeAlert(page, '验证码错误')
  await type(page, '请输入短信验证码', '202612')
  // The binding reaches the server but its answer doesn't. The second tap repeats it with the same
  // number and code, and must lead on rather than report the number as taken.
  await loseAnswers(page, 'login/front_user/checkBindVertifyIsCorrect')
  await tap(page, '下一步')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '下一步')

  // Runs once after the binding and once after the refusal. It expects the page with the ways of
  // certification, and ends back on the tab, with the application under review.
  const apply = async () => {
    await tap(page, '身份证认证')
    await type(page, '请填写您的真实姓名', '白沐')
    // Typed key by key with separators: 21 characters, of which 18 belong to the number. The form
    // has to accept this as a valid number.
    await front(page).getByPlaceholder('请填写您的身份证号').pressSequentially('860181 1988-0917 003X')
    await choosePapers(page)
    await loseAnswers(page, 'personal/user/setCertification')
    await tap(page, '确认并上传')
    await expectToast(page, '网络超时，请检查网络！')
    await page.unrouteAll()
    await tap(page, '确认并上传')
    await closeAlert(page, SENT)
    await buttonWith(page, '沐白').click()
    await expectTitle(page, '审核中')
    await tap(page, '返回')
  }
  await apply()
  expect(await stored(page, 'jk_mobile')).toBe(mobile)

  // A review with a reason is a refusal; the one without a reason further down approves. The
  // account now goes by its newly bound number, no longer by the one used to sign in.
  await control(page, 'review', { username: mobile, reason: '照片不清晰' })
  // The profile loads again when the resident returns from the tab of the news.
  await tap(page, 'Kestrun')
  await tap(page, '我的')
  // The profile loads in the background, hence the polling. '2' is the state of a refused
  // certification.
  await expect.poll(() => stored(page, 'jk_certification')).toBe('2')
  await buttonWith(page, '沐白').click()
  await tap(page, '查看认证信息')
  await expect(front(page).getByText('审核备注：照片不清晰')).toBeVisible()
  await tap(page, '重新认证')
  await apply()

  await control(page, 'review', { username: mobile })
  await tap(page, 'Kestrun')
  await tap(page, '我的')
  await tap(page, '沐白 已实名')
  await expectTitle(page, '认证成功')
})

const UNDER_REVIEW = '您的实名认证正在审核中，请耐心等待。'
/** `method` 2: by bank card, 3: by face. */
const cases = [
  { certification: 'none', state: -1, method: 0, phone: true, nextPage: '实名认证', message: '' },
  { certification: 'by face, under review', state: 0, method: 3, phone: true, nextPage: '', message: UNDER_REVIEW },
  { certification: 'by card, under review', state: 0, method: 2, phone: false, nextPage: '', message: UNDER_REVIEW },
  { certification: 'passed', state: 1, method: 3, phone: false, nextPage: '', message: '手机号绑定成功' },
  { certification: 'refused', state: 2, method: 3, phone: false, nextPage: '实名未通过', message: '' },
]
// Without a phone number the page first asks for one, and the certification then decides what
// follows. For example, "by card, under review" has no phone: the test binds a number, closes the
// message about the review and, as `nextPage` is empty, expects the tab bar.
for (const { certification, state, method, phone, nextPage, message } of cases)
  test(`the page for binding a phone number leads to "${nextPage || message}" (certification: ${certification})`, async ({
    page,
  }) => {
    await enterMyTab(page, '20260004')
    const data = { certificate_method: method, mobile: phone ? '13800000001' : '' }
    await answer(page, PROFILE, { success: true, certification: state, data })
    await openLink(page, 'pages/my/user-4-1.html')
    if (!phone) {
      await type(page, '请输入手机号码', freshNumber())
      await getCode(page)
      await type(page, '请输入短信验证码', '202612')
      // A resident who is already certified has nothing left to do after binding, and the button
      // has another label.
      await tap(page, state === 1 ? '前往绑定' : '下一步')
    }
    if (message) await closeAlert(page, message)
    if (nextPage) await expectTitle(page, nextPage)
    else await expect(tabBar(page)).toBeVisible()
  })

test('a page that is left while it loads shows nothing afterwards', async ({ page }) => {
  await enterMyTab(page, '20260004')
  await expect(button(page, '沐白 未实名')).toBeVisible()
  // Holds back the profile that the insurance page waits for, so that the page can be left while
  // it is still loading.
  const releaseProfile = await holdRequests(page, PROFILE)
  await tap(page, '社保')
  await expectTitle(page, '社保查询')
  // Less than the request's own timeout.
  await button(page, '返回').click({ timeout: 10_000 })
  await tap(page, '沐白 未实名')
  // The answer arrives when another page is open. The steps that follow would fail if the page
  // that was left still took over the screen.
  releaseProfile()

  const CHECK = 'login/front_user/checkUserIsExist'
  const releaseCheck = await holdRequests(page, CHECK)
  // A registered number, so the late answer would raise the alert 该手机号已经注册 if the page still
  // listened.
  await type(page, '请输入手机号码', '13800000001')
  const request = page.waitForRequest(`**/${CHECK}`)
  await tap(page, '获取验证码')
  // Takes the promise without awaiting it: the answer can't come before `releaseCheck`.
  const response = (await request).response()
  await back(page)
  releaseCheck()
  await response
  // An absent dialog can't be waited for. `toHaveCount(0)` passes at once, so without this pause
  // it could pass before the app has handled the answer.
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('photos are uploaded upright and without Exif data; a failed upload keeps the previous photo', async ({ page }) => {
  await enterMyTab(page, '13800000002')
  await buttonWith(page, '新市民').click()
  await tap(page, '身份证认证')
  const [paper] = papers
  // Reads the picture anew at each call, so it can be compared before and after the failures.
  const shownPicture = () => button(page, paper).locator('img').getAttribute('src')
  const jpeg = await makePhoto(page)

  const upload = page.waitForRequest(/setPic/)
  await choosePhoto(page, paper, jpeg, '拍照')
  const fields = new URLSearchParams((await upload).postData()!)
  // The server adds a watermark, whose `type` 2 is for certifications.
  expect([fields.get('type'), fields.get('watermark')]).toEqual(['2', '1'])
  const uploaded = Buffer.from(fields.get('img')!, 'base64')
  expect(uploaded.includes('Exif')).toBe(false)
  // Decoding the upload in the browser gives its real size. The 60 × 40 pixels must have been
  // turned to 40 × 60, because without Exif data nothing else would set them upright.
  const size = await page.evaluate(async picture => {
    const image = Object.assign(new Image(), { src: `data:image/jpeg;base64,${picture}` })
    await image.decode()
    return [image.width, image.height]
  }, fields.get('img'))
  expect(size).toEqual([40, 60])
  // The request has been seen but perhaps not yet answered, so the picture may appear a little
  // later.
  await expect.poll(shownPicture).toMatch(/^data:/)
  const before = await shownPicture()

  // A refusal that comes with `code` 0 and a message in `data`; the app must not take that text
  // for a picture.
  await answer(page, UPLOAD, JSON.stringify({ code: 0, data: '图片过大' }))
  await choosePhoto(page, paper, jpeg)
  await expectToast(page, '图片过大')
  await page.unrouteAll()
  await failRequests(page, UPLOAD)
  await choosePhoto(page, paper, jpeg)
  await expectToast(page, '网络超时，请检查网络！')
  // Uploads still fail at this point, so this message instead of the timeout shows that the file
  // is rejected before it is sent.
  await choosePhoto(page, paper, Buffer.from('no picture'))
  await expectToast(page, '图片无法读取，请换一张')
  expect(await shownPicture()).toBe(before)

  await type(page, '请填写您的真实姓名', '苏小满')
  // It has the full 18 digits, so checking the length alone would let it pass.
  await type(page, '请填写您的身份证号', '860181201607140025')
  await tap(page, '确认并上传')
  await expectToast(page, '身份证号格式错误')
  // A lower-case x is accepted. The next fault is the second photo, as the first paper still holds
  // its picture.
  await type(page, '请填写您的身份证号', '86018119880917003x')
  await tap(page, '确认并上传')
  await expectToast(page, '请上传身份证照（反面）')
})

test('after a lost answer, sending another name shows whose application is under review', async ({ page }) => {
  const path = 'personal/user/setCertification'
  await enterMyTab(page, '13800000002')
  await buttonWith(page, '新市民').click()
  await tap(page, '身份证认证')
  await type(page, '请填写您的真实姓名', '苏小曼')
  await type(page, '请填写您的身份证号', '860181199203140025')
  await choosePapers(page)
  // The application under the first name reaches the server. The second one, with the same number
  // but another name, must not pass for a repeat, so the app names the applicant on record.
  await loseAnswerOnce(page, path, () => tap(page, '确认并上传'))
  await expectToast(page, '网络超时，请检查网络！')
  await type(page, '请填写您的真实姓名', '苏小满')
  await tap(page, '确认并上传')
  await closeAlert(page, '正在审核的是苏小曼（860181199203140025）')
})

async function openPhoneChange(page: Page, like: string) {
  // Tests should use the returned user's `username` as the current number, rather than `like`.
  const user = await enterMyTab(page, like)
  await tap(page, '个人资料')
  await buttonWith(page, '手机').click()
  return user
}

test('a resident changes the phone number at once, by a code sent to the old one', async ({ page }) => {
  await openPhoneChange(page, '13800000001')
  await tap(page, '手机号验证')
  const mobile = freshNumber()
  // Shows the order of the checks: a blank number, then its format, then the code. Cutting off the
  // first digit is enough to break the format.
  for (const [text, fault] of [
    [' ', '请输入新手机号'],
    [mobile.slice(1), '手机号格式不合法'],
    [mobile, '请输入验证码'],
  ]) {
    await type(page, '请输入新手机号', text)
    await tap(page, '提交')
    await expectToast(page, fault)
  }
  await getCode(page)
  await type(page, '验证码', '202612')
  await loseAnswers(page, 'login/edituser/checkCode')
  await tap(page, '提交')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // The number has already changed on the server, so the repeat asks for what is already true and
  // must still count as a success.
  await tap(page, '提交')
  await closeAlert(page, '修改成功')
  await expect(buttonWith(page, `手机 ${mobile}`)).toBeVisible()
  expect(await stored(page, 'jk_mobile')).toBe(mobile)
})

test('a refused change to the present number isn’t reported as a success', async ({ page }) => {
  const { username } = await openPhoneChange(page, '13800000001')
  await tap(page, '手机号验证')
  await getCode(page)
  await type(page, '验证码', '000000')
  // The new number equals the present one, so comparing the two would suggest that the change went
  // through. The wrong code has to decide.
  await type(page, '请输入新手机号', username)
  await tap(page, '提交')
  await expectToast(page, '验证码错误')
  await expectTitle(page, '修改手机号')
})

test('after a lost answer, sending another new number shows that the first one is already bound', async ({ page }) => {
  await openPhoneChange(page, '13800000001')
  await tap(page, '手机号验证')
  await getCode(page)
  const mobile = freshNumber()
  await type(page, '验证码', '202612')
  await type(page, '请输入新手机号', mobile)
  await loseAnswerOnce(page, 'login/edituser/checkCode', () => tap(page, '提交'))
  await expectToast(page, '网络超时，请检查网络！')
  await type(page, '请输入新手机号', freshNumber())
  await tap(page, '提交')
  await closeAlert(page, `手机号已经改为${mobile}`)
  // The page must also take over the number that was bound without its knowledge.
  await expect(front(page).getByLabel('当前手机号')).toHaveValue(mobile)
})

test('while the profile doesn’t load, the code goes to the number that shows', async ({ page }) => {
  const { username } = await openPhoneChange(page, '13800000001')
  await tap(page, '手机号验证')
  // Set up after the page has opened, so the number is already on show when later loads of the
  // profile fail.
  await answer(page, PROFILE, '', 500)
  const request = page.waitForRequest(/edituser\/getCode/)
  await getCode(page)
  expect((await request).url()).toContain(`mobile=${username}`)
})

test('a number that the office approves while the profile is open can be changed again', async ({ page }) => {
  const { username } = await openPhoneChange(page, '13800000003')
  await tap(page, '重新申请')
  await tap(page, '人工审核')
  const approved = freshNumber()
  await type(page, '请输入手机号码', approved)
  await choosePapers(page)
  await tap(page, '确认并上传')
  await closeAlert(page, SENT)
  // The office approves `approved` while the app still shows the old number. The next steps start
  // from that outdated display, and the code must nevertheless be accepted for the account's new
  // state.
  await control(page, 'review', { username })

  await buttonWith(page, `手机 ${username}`).click()
  await tap(page, '手机号验证')
  await getCode(page)
  const mobile = freshNumber()
  await type(page, '验证码', '202612')
  await type(page, '请输入新手机号', mobile)
  await tap(page, '提交')
  await closeAlert(page, '修改成功')
  await expect(buttonWith(page, `手机 ${mobile}`)).toBeVisible()
})

test('a resident who has lost the old number requests a review, and another one after a refusal', async ({ page }) => {
  const { username } = await openPhoneChange(page, '13800000003')
  await expectTitle(page, '审核不通过')
  const pictures: string[] = []
  // Records the images that the browser fetches by itself, from before the first picture opens
  // until the list is checked.
  page.on('request', request => request.resourceType() === 'image' && pictures.push(request.url()))
  await tap(page, '查看申请信息')
  await expect(front(page).getByText(/^审核备注：手持证件照/)).toBeVisible()
  await button(page, '手持身份证照').click()
  await expect(page.getByText('3 / 3')).toBeVisible()
  // Closes the full-screen picture, not the page with the application.
  await page.goBack()
  // Pictures that the browser requests itself would stay in its cache.
  expect(pictures.filter(address => address.startsWith(mainServer))).toEqual([])

  await tap(page, '重新申请')
  await tap(page, '人工审核')
  const mobile = freshNumber()
  await type(page, '请输入手机号码', mobile)
  await choosePapers(page)
  await answer(page, 'login/edituser/editPost', { success: false, error_msg: '请稍后再试' })
  await tap(page, '确认并上传')
  await expectToast(page, '请稍后再试')
  await page.unrouteAll()
  await loseAnswers(page, 'login/edituser/editPost')
  await tap(page, '确认并上传')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // Another number must not replace the application that arrived unnoticed; the message names the
  // pending one. Sending that same number again then counts as the lost request repeated, and
  // succeeds.
  await type(page, '请输入手机号码', freshNumber())
  await tap(page, '确认并上传')
  await closeAlert(page, `正在审核的新手机号是${mobile}`)
  await type(page, '请输入手机号码', mobile)
  await tap(page, '确认并上传')
  await closeAlert(page, SENT)

  await buttonWith(page, `手机 ${username}`).click()
  await expectTitle(page, '审核中')
  await control(page, 'review', { username })
  await tap(page, '返回')
  await tap(page, '返回')
  // Going back makes the app fetch the approved number, which arrives with a delay.
  await expect.poll(() => stored(page, 'jk_mobile')).toBe(mobile)
})

test('certification details that fail to load say why, and can be retried', async ({ page }) => {
  const details = 'personal/UserProfile/getUserCertificationInfo'
  await enterMyTab(page, '13800000003')
  await tap(page, '暖舟 已实名')
  await answer(page, details, { success: false, error_msg: '系统维护中' })
  await tap(page, '查看认证信息')
  await expectToast(page, '系统维护中')
  // Fields that are null or of another type must not break the page: the name still shows, the
  // word "null" doesn't, and without a remark its label is left out too.
  await answer(page, details, { true_name: '林暖舟', creadit_card: null, front_pic: 7, remark: null })
  await tap(page, '重试')
  await expect(front(page).getByText('林暖舟')).toBeVisible()
  await expect(front(page)).not.toContainText(/null|审核备注/)
})
