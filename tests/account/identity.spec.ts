import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  expect,
  follow,
  front,
  hold,
  loseAnswer,
  loseAnswerTo,
  mainServer,
  row,
  failRequests,
  stored,
  tabBar,
  tap,
  test,
  titled,
  told,
  type,
} from '../city'
import { openTab } from './steps'

const PROFILE = 'personal/user_profile/getselfprofile'
const UPLOAD = 'home/snapshot/setPic'
const SENT = '提交成功，您的信息将在3个工作日内完成审核，请耐心等待'
const papers = ['身份证证件照（正面）', '身份证证件照（反面）', '手持证件照']

/** A phone number without an account. */
const freeNumber = () => `137${String(Math.random()).slice(2, 10)}`

async function getCode(page: Page) {
  await tap(page, '获取验证码')
  await expect(front(page).getByText('s)后重新获取')).toBeVisible()
}

/** A photo as an upright phone takes it: stored lying on its side, with its orientation in the Exif data. */
async function photo(page: Page) {
  const drawn = await page.evaluate(
    () => Object.assign(document.createElement('canvas'), { width: 60, height: 40 }).toDataURL('image/jpeg').split(',')[1],
  )
  const jpeg = Buffer.from(drawn, 'base64')
  const note = Buffer.from('4d4d002a00000008000101120003000000010006000000000000', 'hex')
  const exif = Buffer.concat([Buffer.from('Exif\0\0'), note])
  return Buffer.concat([jpeg.subarray(0, 2), Buffer.from([0xff, 0xe1, 0, exif.length + 2]), exif, jpeg.subarray(2)])
}

async function choose(page: Page, paper: string, buffer: Buffer, way = '从手机相册选择') {
  await tap(page, paper)
  const chooser = page.waitForEvent('filechooser')
  await tap(page, way)
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
}

async function choosePapers(page: Page) {
  const taken = await photo(page)
  for (const paper of papers) {
    const upload = page.waitForResponse(/setPic/)
    await choose(page, paper, taken)
    await upload
    await expect(button(page, paper).locator('img')).toHaveAttribute('src', /^data:image\/jpeg/)
  }
}

test('who has nothing but a name binds a phone, is refused, tries again and is certified', async ({ page }) => {
  await openTab(page, '20260004')
  await tap(page, '沐白 未实名')
  const mobile = freeNumber()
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
  await loseAnswer(page, 'login/front_user/checkBindVertifyIsCorrect')
  await tap(page, '下一步')
  await told(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '下一步')

  const apply = async () => {
    await tap(page, '身份证认证')
    await type(page, '请填写您的真实姓名', '白沐')
    await front(page).getByPlaceholder('请填写您的身份证号').pressSequentially('860181 1988-0917 003X')
    await choosePapers(page)
    await loseAnswer(page, 'personal/user/setCertification')
    await tap(page, '确认并上传')
    await told(page, '网络超时，请检查网络！')
    await page.unrouteAll()
    await tap(page, '确认并上传')
    await closeAlert(page, SENT)
    await row(page, '沐白').click()
    await titled(page, '审核中')
    await tap(page, '返回')
  }
  await apply()
  expect(await stored(page, 'jk_mobile')).toBe(mobile)

  await control(page, 'review', { username: mobile, reason: '照片不清晰' })
  await tap(page, 'Kestrun')
  await tap(page, '我的')
  await expect.poll(() => stored(page, 'jk_certification')).toBe('2')
  await row(page, '沐白').click()
  await tap(page, '查看认证信息')
  await expect(front(page).getByText('审核备注：照片不清晰')).toBeVisible()
  await tap(page, '重新认证')
  await apply()

  await control(page, 'review', { username: mobile })
  await tap(page, 'Kestrun')
  await tap(page, '我的')
  await tap(page, '沐白 已实名')
  await titled(page, '认证成功')
})

const roads = [
  { state: -1, method: 0, phone: true, leadsTo: '实名认证', says: '' },
  { state: 0, method: 3, phone: true, leadsTo: '', says: '您的实名认证正在审核中，请耐心等待。' },
  { state: 0, method: 2, phone: false, leadsTo: '', says: '您的实名认证正在审核中，请耐心等待。' },
  { state: 1, method: 3, phone: false, leadsTo: '', says: '手机号绑定成功' },
  { state: 2, method: 3, phone: false, leadsTo: '实名未通过', says: '' },
]
for (const { state, method, phone, leadsTo, says } of roads)
  test(`state ${state} by method ${method}, ${phone ? 'with' : 'without'} a phone, leads to "${leadsTo || says}"`, async ({
    page,
  }) => {
    await openTab(page, '20260004')
    const data = { certificate_method: method, mobile: phone ? '13800000001' : '' }
    await answer(page, PROFILE, { success: true, certification: state, data })
    await follow(page, 'pages/my/user-4-1.html')
    if (!phone) {
      await type(page, '请输入手机号码', freeNumber())
      await getCode(page)
      await type(page, '请输入短信验证码', '202612')
      await tap(page, state === 1 ? '前往绑定' : '下一步')
    }
    if (says) await closeAlert(page, says)
    if (leadsTo) await titled(page, leadsTo)
    else await expect(tabBar(page)).toBeVisible()
  })

test('a page can be left before its answer comes, which then shows nothing', async ({ page }) => {
  await openTab(page, '20260004')
  await expect(button(page, '沐白 未实名')).toBeVisible()
  const tellProfile = await hold(page, PROFILE)
  await tap(page, '社保')
  await titled(page, '社保查询')
  // Sooner than the request's timeout.
  await button(page, '返回').click({ timeout: 10_000 })
  await tap(page, '沐白 未实名')
  tellProfile()

  const KNOWN = 'login/front_user/checkUserIsExist'
  const tellKnown = await hold(page, KNOWN)
  await type(page, '请输入手机号码', '13800000001')
  const asked = page.waitForRequest(`**/${KNOWN}`)
  await tap(page, '获取验证码')
  const answered = (await asked).response()
  await back(page)
  tellKnown()
  await answered
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('photos are uploaded upright and without Exif data; a failed upload keeps the previous photo', async ({ page }) => {
  await openTab(page, '13800000002')
  await row(page, '新市民').click()
  await tap(page, '身份证认证')
  const [paper] = papers
  const shown = () => button(page, paper).locator('img').getAttribute('src')
  const taken = await photo(page)

  const sending = page.waitForRequest(/setPic/)
  await choose(page, paper, taken, '拍照')
  const sent = new URLSearchParams((await sending).postData()!)
  expect([sent.get('type'), sent.get('watermark')]).toEqual(['2', '1'])
  const jpeg = Buffer.from(sent.get('img')!, 'base64')
  expect(jpeg.includes('Exif')).toBe(false)
  const size = await page.evaluate(async picture => {
    const image = Object.assign(new Image(), { src: `data:image/jpeg;base64,${picture}` })
    await image.decode()
    return [image.width, image.height]
  }, sent.get('img'))
  expect(size).toEqual([40, 60])
  await expect.poll(shown).toMatch(/^data:/)
  const before = await shown()

  await answer(page, UPLOAD, JSON.stringify({ code: 0, data: '图片过大' }))
  await choose(page, paper, taken)
  await told(page, '图片过大')
  await page.unrouteAll()
  await failRequests(page, UPLOAD)
  await choose(page, paper, taken)
  await told(page, '网络超时，请检查网络！')
  await choose(page, paper, Buffer.from('no picture'))
  await told(page, '图片无法读取，请换一张')
  expect(await shown()).toBe(before)

  await type(page, '请填写您的真实姓名', '苏小满')
  await type(page, '请填写您的身份证号', '860181201607140025')
  await tap(page, '确认并上传')
  await told(page, '身份证号格式错误')
  await type(page, '请填写您的身份证号', '86018119880917003x')
  await tap(page, '确认并上传')
  await told(page, '请上传身份证照（反面）')
})

test('correcting the name after a lost answer shows whose application is under review', async ({ page }) => {
  const path = 'personal/user/setCertification'
  await openTab(page, '13800000002')
  await row(page, '新市民').click()
  await tap(page, '身份证认证')
  await type(page, '请填写您的真实姓名', '苏小曼')
  await type(page, '请填写您的身份证号', '860181199203140025')
  await choosePapers(page)
  await loseAnswerTo(page, path, () => tap(page, '确认并上传'))
  await told(page, '网络超时，请检查网络！')
  await type(page, '请填写您的真实姓名', '苏小满')
  await tap(page, '确认并上传')
  await closeAlert(page, '正在审核的是苏小曼（860181199203140025）')
})

async function openPhone(page: Page, like: string) {
  const user = await openTab(page, like)
  await tap(page, '个人资料')
  await row(page, '手机').click()
  return user
}

test('a code to the old number changes it at once', async ({ page }) => {
  await openPhone(page, '13800000001')
  await tap(page, '手机号验证')
  const mobile = freeNumber()
  for (const [text, fault] of [
    [' ', '请输入新手机号'],
    [mobile.slice(1), '手机号格式不合法'],
    [mobile, '请输入验证码'],
  ]) {
    await type(page, '请输入新手机号', text)
    await tap(page, '提交')
    await told(page, fault)
  }
  await getCode(page)
  await type(page, '验证码', '202612')
  await loseAnswer(page, 'login/edituser/checkCode')
  await tap(page, '提交')
  await told(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '提交')
  await closeAlert(page, '修改成功')
  await expect(row(page, `手机 ${mobile}`)).toBeVisible()
  expect(await stored(page, 'jk_mobile')).toBe(mobile)
})

test('the present phone number doesn’t pass as a changed one', async ({ page }) => {
  const { username } = await openPhone(page, '13800000001')
  await tap(page, '手机号验证')
  await getCode(page)
  await type(page, '验证码', '000000')
  await type(page, '请输入新手机号', username)
  await tap(page, '提交')
  await told(page, '验证码错误')
  await titled(page, '修改手机号')
})

test('correcting the new number after a lost answer shows that the first one is bound', async ({ page }) => {
  await openPhone(page, '13800000001')
  await tap(page, '手机号验证')
  await getCode(page)
  const mobile = freeNumber()
  await type(page, '验证码', '202612')
  await type(page, '请输入新手机号', mobile)
  await loseAnswerTo(page, 'login/edituser/checkCode', () => tap(page, '提交'))
  await told(page, '网络超时，请检查网络！')
  await type(page, '请输入新手机号', freeNumber())
  await tap(page, '提交')
  await closeAlert(page, `手机号已经改为${mobile}`)
  await expect(front(page).getByLabel('当前手机号')).toHaveValue(mobile)
})

test('a number that the office approves while the profile is open can be changed again', async ({ page }) => {
  const { username } = await openPhone(page, '13800000003')
  await tap(page, '重新申请')
  await tap(page, '人工审核')
  const approved = freeNumber()
  await type(page, '请输入手机号码', approved)
  await choosePapers(page)
  await tap(page, '确认并上传')
  await closeAlert(page, SENT)
  await control(page, 'review', { username })

  await row(page, `手机 ${username}`).click()
  await tap(page, '手机号验证')
  await getCode(page)
  const mobile = freeNumber()
  await type(page, '验证码', '202612')
  await type(page, '请输入新手机号', mobile)
  await tap(page, '提交')
  await closeAlert(page, '修改成功')
  await expect(row(page, `手机 ${mobile}`)).toBeVisible()
})

test('who has lost the old number asks for a review, and for another after a refusal', async ({ page }) => {
  const { username } = await openPhone(page, '13800000003')
  await titled(page, '审核不通过')
  const pictures: string[] = []
  page.on('request', request => request.resourceType() === 'image' && pictures.push(request.url()))
  await tap(page, '查看申请信息')
  await expect(front(page).getByText(/^审核备注：手持证件照/)).toBeVisible()
  await button(page, '手持身份证照').click()
  await expect(page.getByText('3 / 3')).toBeVisible()
  await page.goBack()
  // Pictures that the browser requests itself would stay in its cache.
  expect(pictures.filter(address => address.startsWith(mainServer))).toEqual([])

  await tap(page, '重新申请')
  await tap(page, '人工审核')
  const mobile = freeNumber()
  await type(page, '请输入手机号码', mobile)
  await choosePapers(page)
  await answer(page, 'login/edituser/editPost', { success: false, error_msg: '请稍后再试' })
  await tap(page, '确认并上传')
  await told(page, '请稍后再试')
  await page.unrouteAll()
  await loseAnswer(page, 'login/edituser/editPost')
  await tap(page, '确认并上传')
  await told(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await type(page, '请输入手机号码', freeNumber())
  await tap(page, '确认并上传')
  await closeAlert(page, `正在审核的新手机号是${mobile}`)
  await type(page, '请输入手机号码', mobile)
  await tap(page, '确认并上传')
  await closeAlert(page, SENT)

  await row(page, `手机 ${username}`).click()
  await titled(page, '审核中')
  await control(page, 'review', { username })
  await tap(page, '返回')
  await tap(page, '返回')
  await expect.poll(() => stored(page, 'jk_mobile')).toBe(mobile)
})

test('a look-up that fails says why, and is tried again', async ({ page }) => {
  const details = 'personal/UserProfile/getUserCertificationInfo'
  await openTab(page, '13800000003')
  await tap(page, '暖舟 已实名')
  await answer(page, details, { success: false, error_msg: '系统维护中' })
  await tap(page, '查看认证信息')
  await told(page, '系统维护中')
  await answer(page, details, { true_name: '林暖舟', creadit_card: null, front_pic: 7, remark: null })
  await tap(page, '重试')
  await expect(front(page).getByText('林暖舟')).toBeVisible()
  await expect(front(page)).not.toContainText(/null|审核备注/)
})
