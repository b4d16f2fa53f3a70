/*
 * Plays applications for a purchase subsidy and for a discount through the app's pages, and checks
 * each outcome against the list that the server holds for the resident. The helpers fill in forms
 * and photograph papers; the username that `openApplications` returns ties a page to its data at
 * the server. Many tests break the connection at a chosen moment by stubbing, holding or losing
 * answers, and then count applications to show that a retry adds none by accident. Such stubs stay
 * active until they are used up or removed, so their place between the steps matters.
 */
import type { Locator, Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  control,
  endpoint,
  expect,
  front,
  holdRequests,
  loseAnswers,
  loseAnswerOnce,
  openLink,
  pick,
  buttonWith,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { chargeServer, holdFinger, expectChargeTab, openMyCharging } from './steps'

const endpointUrl = (path: string) => chargeServer + path

interface SentApplication {
  plate: string
  mobile: string
  /** 1: subsidy, 2: discount. */
  application_type: number
  status: number
  /**
   * The server holds this in capitals, also when it was typed in small letters:
   * `lqtev4c18n0062117` arrives as `LQTEV4C18N0062117`.
   */
  vin_code: string
  bank_name: string
  contract: string
  other_pic: string
}
/** The applications of a resident, the latest first. */
const applicationsOf = (page: Page, username: string): Promise<SentApplication[]> => control(page, 'applications', { username })
/** The office, or another phone, changes the resident's latest application. `status` 1: first review passed, -1: refused. */
const changeLatest = (page: Page, username: string, changes: Record<string, string>) =>
  control(page, 'applications', { username, ...changes })

/**
 * Ends on the page with both kinds of application. Stubs that should affect the first loading of
 * the driver's data have to be set before this call.
 */
async function openApplications(page: Page) {
  const username = await openMyCharging(page)
  await tap(page, '首页')
  await expectChargeTab(page, '首页')
  await tap(page, '补贴申请')
  return username
}

/** Chooses a picture of a written page from the album. */
async function photograph(page: Page, what: string | Locator) {
  // Draws 40 bars, 9 units apart and each 3 wider than the one before. The last has index 39, so
  // it starts at height 351 and is 317 wide, which still fits the white page of 400 by 360.
  const lines = Array.from({ length: 40 }, (_, index) => `<path d="M0 ${index * 9}h${200 + index * 3}v4H0z"/>`).join('')
  // A name may match several buttons, of which the first is taken; a locator is clicked as it is
  // and so must match exactly one element.
  await (typeof what === 'string' ? button(page, what).first() : what).click()
  await pick(
    page,
    '从手机相册选择',
    `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="360"><path fill="#fff" d="M0 0h400v360H0z"/>${lines}</svg>`,
  )
}

async function choose(page: Page, field: string, option: string) {
  await buttonWith(page, field).click()
  // The option's text can also stand elsewhere on the page, so the last match is clicked.
  await front(page).getByText(option, { exact: true }).last().click()
  await tap(page, '确认')
}

async function photographPapers(page: Page, papers: string[]) {
  for (const paper of papers) {
    await photograph(page, paper)
    await expectToast(page, '图片上传成功')
    // The toast doesn't say which paper it belongs to, so the picture on this paper's own button
    // is checked before the next one is photographed.
    await expect(button(page, paper).locator('img')).toHaveAttribute('src', /^data:image/)
  }
}

/**
 * The first two numbers share their first ten digits and belong to one bank. `OTHER_BANK` differs
 * from `DEBIT` only in the sixth digit, 2 instead of 1, and that alone has to lead to another
 * bank.
 */
const DEBIT = '6210118812004321'
const SAME_BANK = '6210118812005555'
const OTHER_BANK = '6210128812004321'
const CREDIT = '4062118812009900'

async function enterCard(page: Page, number: string) {
  await type(page, '请输入银行卡号', number)
  // Leaving the field completes the input. The tests expect the result of the bank lookup after
  // this step, not while digits are being typed.
  await front(page).getByPlaceholder('请输入银行卡号').blur()
}

test('a subsidy is applied for, arrives once although its answer gets lost, and is corrected', async ({ page }) => {
  test.setTimeout(240_000)
  const username = await openApplications(page)
  await tap(page, '购置补贴申请')
  await expect(front(page).getByPlaceholder('请输入姓名')).toHaveValue('苏禾音')
  await tap(page, '下一步')
  await expectToast(page, '请选择申请人类型')
  await choose(page, '请选择申请人类型', '经认定的“Aldmere英才榜” D类及以上人才')
  await tap(page, 'D类及以上人才说明')
  await expect(front(page)).toContainText('相当于上述层次的人才。')
  await back(page)

  await answer(page, endpointUrl('file/upload'), { error_code: 40000, error_msg: '图片太模糊' })
  await photograph(page, '身份证正面')
  await expectToast(page, '接口错误：图片太模糊')
  // Without this the stubbed refusal would also meet the uploads that follow.
  await page.unrouteAll()
  await photographPapers(page, ['身份证正面', '身份证反面', '驾驶证', '发票照片'])
  await photograph(page, '添加图片')
  await expect(button(page, '查看图片1')).toBeVisible()

  // While the card is being looked up, another page opens. The refusal shows only once that is closed.
  const release = await holdRequests(page, 'apply/getBankAddress')
  await enterCard(page, CREDIT)
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  // The wait begins before the request is released, because a response that came earlier would be
  // missed. `finished()` then makes sure that the whole answer has arrived while the other page
  // still covers the form.
  const lookedUp = page.waitForResponse(/getBankAddress/)
  release()
  await (await lookedUp).finished()
  await back(page)
  await expectTitle(page, '购置补贴申请')
  await expectToast(page, '购置补贴申请不能使用信用卡')
  await expect(front(page).getByPlaceholder('请输入银行卡号')).toHaveValue('')
  await enterCard(page, DEBIT)
  await expect(front(page)).toContainText('Caddera省 Brannick市 Quistel市')
  await buttonWith(page, '请选择开户行').click()
  // This name has 4 characters and is refused, as 6 are the minimum. The chooser stays open, so a
  // listed branch can be tapped right afterwards.
  await type(page, '请输入开户行名称', '石桥支行')
  await tap(page, '确认')
  await expectToast(page, '支行名称不得少于6个字')
  await tap(page, '云杉银行石桥支行')
  await expect(button(page, '云杉银行石桥支行')).toBeVisible()
  // Confirming the same region again and entering another card of the same bank both have to keep
  // the chosen branch.
  await buttonWith(page, 'Caddera省 Brannick市 Quistel市').click()
  await tap(page, '确认')
  await enterCard(page, SAME_BANK)
  await expect(button(page, '云杉银行石桥支行')).toBeVisible()
  await enterCard(page, '999912345678')
  await expectToast(page, '未找到该卡的银行')
  await expect(button(page, '请选择开户行')).toHaveCount(0)
  // A card of another bank drops the branch, since it belonged to the former bank, and the empty
  // chooser comes back.
  await enterCard(page, OTHER_BANK)
  await expect(button(page, '请选择开户行')).toBeVisible()
  await expect(front(page).getByPlaceholder('银行卡类型')).toHaveValue('望潮银行储蓄卡')
  await tap(page, '请选择开户行')
  await tap(page, '望潮银行北岭支行')
  // Minus zero is not less than zero in JavaScript, so a check for negative amounts alone would
  // let it pass.
  await type(page, '请输入发票金额', '-0')
  await tap(page, '下一步')
  await expectToast(page, '发票金额有误')
  await type(page, '请输入发票金额', '128600')
  await tap(page, '下一步')

  await expectTitle(page, '添加车辆信息')
  await control(page, 'licencePhoto', { username, plate: 'none' })
  await photograph(page, '立即上传')
  await expectToast(page, '行驶证识别失败，请重新上传')
  // The number is read with a small letter l before the final 17, where the right one has a digit
  // 1. It still counts as recognised, and the date is the last day before the limit that is
  // checked on submitting.
  await control(page, 'licencePhoto', { username, vin: 'lqtev4c18n0062l17', date: '20210531' })
  await buttonWith(page, '重新拍摄').click()
  await pick(
    page,
    '从手机相册选择',
    '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"><path d="M0 0h99v99z"/></svg>',
  )
  await expectToast(page, '行驶证识别成功')
  // A field that is unreadable in a new photo is cleared.
  await control(page, 'licencePhoto', { username, vin: ' ', date: '20210531' })
  await photograph(page, buttonWith(page, '重新拍摄'))
  await expectToast(page, '行驶证未能全部识别，请填写车架号码')
  await expect(front(page).getByPlaceholder('请输入车架号码')).toHaveValue('')
  await type(page, '请输入车架号码', 'lqtev4c18n0062117')
  // An unreadable photo clears nothing.
  await control(page, 'licencePhoto', { username, plate: 'none' })
  await photograph(page, buttonWith(page, '重新拍摄'))
  await expectToast(page, '行驶证识别失败，请重新上传')
  await expect(front(page).getByPlaceholder('请输入车牌号码')).toHaveValue('卡A·D20618')
  await expect(front(page).getByPlaceholder('请输入车架号码')).toHaveValue('lqtev4c18n0062117')
  await control(page, 'licencePhoto', { username })
  // Leaving the vehicle page and returning must not lose what was typed there.
  await back(page)
  await tap(page, '下一步')
  await expect(front(page).getByPlaceholder('请输入车架号码')).toHaveValue('lqtev4c18n0062117')

  await tap(page, '提交')
  await expectToast(page, '请同意电动Quistel补贴申请承诺书')
  await tap(page, '《电动Quistel补贴申请承诺书》')
  await expect(front(page)).toContainText('阅读')
  // The button to agree is absent at first and appears after a while without another tap. Its
  // absence has to be checked right after opening, and the click then waits up to 10 seconds for
  // it.
  await expect(button(page, '同意')).toHaveCount(0)
  await button(page, '同意').click({ timeout: 10_000 })
  await tap(page, '提交')
  await expectToast(page, '2021年6月1日以前上牌的车辆无法申请购置补贴')
  await buttonWith(page, '2021-05-31').click()
  // Only the year changes, so 2021-05-31 becomes 2022-05-31, which is past the limit of 1 June
  // 2021.
  await front(page).getByText('2022', { exact: true }).click()
  await tap(page, '确认')
  await tap(page, '提交')

  await expectTitle(page, '确认信息')
  await expect(front(page)).toContainText('LQTEV4C18N0062117')
  await expect(button(page, '查看图片2')).toBeVisible()
  await loseAnswers(page, endpointUrl('apply/purchase'))
  await tap(page, '确认')
  await expectToast(page, '网络超时')
  // Answers must get through again before the retry, or the app could not learn that the first
  // attempt has arrived.
  await page.unrouteAll()
  // A retry finds the application, also after going back and submitting again.
  await back(page)
  await tap(page, '提交')
  await tap(page, '确认')
  await expectToast(page, '申请已提交')
  await expectTitle(page, '补贴申请')
  const [latest, ...earlier] = await applicationsOf(page, username)
  expect(latest).toMatchObject({
    application_type: 1,
    vin_code: 'LQTEV4C18N0062117',
    bank_name: '望潮银行北岭支行',
    other_pic: '',
  })
  // The resident starts with three applications. If the retry had sent a second copy, there would
  // be four.
  expect(earlier).toHaveLength(3)

  await tap(page, '申请记录')
  await buttonWith(page, '购置补贴申请 初审').click()
  await tap(page, '修改')
  await expect(button(page, '望潮银行北岭支行')).toBeVisible()
  await expect(button(page, '身份证正面').locator('img')).toHaveAttribute('src', /^data:image/)
  // The region is not shown while a branch is filled in. It appears after the branch has been
  // cleared and the form was refused for lacking one.
  await expect(buttonWith(page, 'Caddera省')).toHaveCount(0)
  await tap(page, '清除')
  // The number changes at the server while the form still shows the old one. The correction of the
  // branch must not write that old number back, which the comparison after it checks.
  await changeLatest(page, username, { mobile: '13900000009' })
  await tap(page, '确认修改')
  await expectToast(page, '请填写银行卡开户行')
  await expect(buttonWith(page, 'Caddera省')).toBeVisible()
  await tap(page, '请选择开户行')
  // A branch that is typed rather than picked from the list is accepted if it is long enough; this
  // one has 8 characters.
  await type(page, '请输入开户行名称', '望潮银行茶坞支行')
  await tap(page, '确认')
  await tap(page, '确认修改')
  await expectTitle(page, '申请记录')
  expect((await applicationsOf(page, username))[0]).toMatchObject({
    bank_name: '望潮银行茶坞支行',
    contract: latest.contract,
    mobile: '13900000009',
  })

  // A correction gets no answer, and the review goes on before the retry.
  await buttonWith(page, '购置补贴申请 初审').click()
  await tap(page, '修改')
  await type(page, '请输入车牌号码', '卡A·D20619')
  await loseAnswerOnce(page, endpointUrl('apply/changeApply'), () => tap(page, '确认修改'))
  await expectToast(page, '网络超时')
  // The plate has already been corrected, but the application has left the state in which it can
  // be corrected. The retry has to see that the server holds the wanted plate and report success
  // instead of a refusal.
  await changeLatest(page, username, { status: '1' })
  await tap(page, '确认修改')
  await expectToast(page, '修改成功')
  expect((await applicationsOf(page, username))[0].plate).toBe('卡A·D20619')
  await buttonWith(page, '购置补贴申请 公示').click()
  await expect(front(page)).toContainText('复审')
  await expect(button(page, '修改')).toHaveCount(0)
})

test("a discount needs no bank account; a refusal shows its reason, and a reviewed application can't be corrected", async ({
  page,
}) => {
  const username = await openApplications(page)
  await tap(page, '95折优惠申请')
  await choose(page, '请选择申请人类型', 'Quistel荣誉市民')
  await photographPapers(page, ['身份证正面', '身份证反面', '驾驶证'])
  await expect(front(page).getByPlaceholder('请输入银行卡号')).toHaveCount(0)
  await tap(page, '下一步')
  // Text recognition fails, so the fields are typed.
  await answer(page, endpointUrl('apply/getBaiduAccessToken'), { error_code: 40000, error_msg: '识别服务维护中' })
  await photograph(page, '立即上传')
  await expectToast(page, '识别服务维护中')
  await type(page, '请输入品牌车型', '麓行 小满')
  // Small letters are typed on purpose: when the application is opened for correction, the plate
  // reads `卡A·D62077`.
  await type(page, '请输入车牌号码', '卡a·d62077')
  await type(page, '请输入车架号码', 'LQTEV2A15M0051820')
  await tap(page, '提交')
  await tap(page, '确认')
  // The refusal comes from confirming the summary, not from the form, so one step back leads to
  // the fields, where only the vehicle number has to change.
  await expectToast(page, '该车辆已申请过95折优惠')
  await back(page)
  await type(page, '请输入车架号码', 'LQTEV9D11P0062077')
  await tap(page, '提交')
  // The request is held so that the second click and the step back both happen while it is under
  // way. After the release there must be one success and a single application with this vehicle
  // number.
  const release = await holdRequests(page, 'apply/allowance')
  await button(page, '确认').dblclick()
  await back(page)
  release()
  await expectToast(page, '提交成功')
  await expectTitle(page, '补贴申请')
  expect((await applicationsOf(page, username)).filter(({ vin_code }) => vin_code === 'LQTEV9D11P0062077')).toHaveLength(1)

  await tap(page, '申请记录')
  // Several discounts can be under review, so the first listed is opened, and the plate in its
  // form shows that it is the one just sent.
  await buttonWith(page, '95折优惠申请 初审').first().click()
  await tap(page, '修改')
  await expect(front(page).getByPlaceholder('请输入车牌号码')).toHaveValue('卡A·D62077')
  // The office refuses the application while its form is open, so the app cannot rely on the state
  // it loaded when the form was opened.
  await changeLatest(page, username, { status: '-1', reason: '行驶证照片不清晰' })
  await tap(page, '确认修改')
  await expectToast(page, '该申请已进入下一步审核，不能修改')
  // The first step back leaves the form and the second the application's details, down to the list
  // that now shows the refusal.
  await back(page)
  await back(page)
  await buttonWith(page, '95折优惠申请 审核不通过').first().click()
  await expect(front(page)).toContainText('行驶证照片不清晰')
})

/** Fills in the application for a discount, up to the photo of the vehicle licence. */
async function startDiscountForm(page: Page) {
  await tap(page, '95折优惠申请')
  await choose(page, '请选择申请人类型', 'Quistel荣誉市民')
  await photographPapers(page, ['身份证正面', '身份证反面', '驾驶证'])
  // Ends on the vehicle page before a photo of the licence is taken, so that each test can first
  // decide what is read from it.
  await tap(page, '下一步')
}

test('an application can be filled in while the operator tells nothing about the driver', async ({ page }) => {
  // Set before the pages open, so that the name, identity number and phone number can't be filled
  // in from the driver's data and have to be typed.
  await answer(page, endpointUrl('user/userInfo'), {}, 500)
  await openApplications(page)
  await tap(page, '95折优惠申请')
  await type(page, '请输入姓名', '苏禾音')
  await type(page, '请输入身份证号码', '860181 19920314 0025')
  await type(page, '请输入手机号码', '13800000001')
  await tap(page, '下一步')
  await expectToast(page, '请选择申请人类型')
  await back(page)
  await back(page)

  // Later the form shows what the latest answer has said.
  await page.unrouteAll()
  await tap(page, '我的')
  // Waits until the driver's data has arrived. If the failure were stubbed again before that,
  // there would be no earlier answer for the form to use.
  await expect(front(page)).toContainText('禾音')
  await answer(page, endpointUrl('user/userInfo'), {}, 500)
  await tap(page, '首页')
  await tap(page, '补贴申请')
  await tap(page, '95折优惠申请')
  await expect(front(page).getByPlaceholder('请输入姓名')).toHaveValue('苏禾音')
})

test('a paper is photographed once, although the driver has to link the account again before it is uploaded', async ({
  page,
}) => {
  const username = await openApplications(page)
  await tap(page, '95折优惠申请')
  await expect(button(page, '身份证正面')).toBeVisible()
  // Ends the link to the driver's charging account after the form has opened, so the upload is the
  // first step that needs a new one.
  await control(page, 'chargers', { username, expire: '1' })
  await photograph(page, '身份证正面')
  await tap(page, '授权登录')
  // No second photo is chosen after linking: the picture taken before has to be kept and uploaded
  // by the app itself.
  await expect(button(page, '身份证正面').locator('img')).toHaveAttribute('src', /^data:image/)
})

test('a driver who goes back while a new licence is being read keeps the earlier photo with its car', async ({ page }) => {
  const username = await openApplications(page)
  await startDiscountForm(page)
  await control(page, 'licencePhoto', { username, vin: 'LQTEV9D11P0062001' })
  await photograph(page, '立即上传')
  await expectToast(page, '行驶证识别成功')
  // Leaves the vehicle page and enters it again, so that it shows what was kept and not what was
  // merely on the screen. The returned picture source lets two visits to the page be compared.
  const reopen = async () => {
    await back(page)
    await tap(page, '下一步')
    await expect(front(page).getByPlaceholder('请输入车架号码')).toHaveValue('LQTEV9D11P0062001')
    return button(page, '查看行驶证').locator('img').getAttribute('src')
  }
  const licence = await reopen()
  // The returned release function is ignored, so the reading of the second photo never finishes in
  // this test. The photo and the vehicle number must then both be those of the first.
  await holdRequests(page, 'vehicle_license')
  await photograph(page, buttonWith(page, '重新拍摄'))
  await expect(front(page).getByText('行驶证识别中')).toBeVisible()
  expect(await reopen()).toBe(licence)
})

test('a lost answer and a new photo of the licence lead to no second application for the same car', async ({ page }) => {
  test.setTimeout(120_000)
  const username = await openApplications(page)
  const before = (await applicationsOf(page, username)).length
  await startDiscountForm(page)
  // The number contains the letter O where the right one has a zero, `0062O77` instead of
  // `0062077`. The later photo corrects it, so the two attempts for one car differ in the very
  // number that identifies it.
  await control(page, 'licencePhoto', { username, vin: 'LQTEV9D11P0062O77' })
  await photograph(page, '立即上传')
  await expectToast(page, '行驶证识别成功')
  // A double tap doesn't send the application before the resident has read the summary.
  await button(page, '提交').dblclick({ delay: 400 })
  await expectTitle(page, '确认信息')
  expect(await applicationsOf(page, username)).toHaveLength(before)
  // The second tap may open a photo, but no more.
  if (await page.getByRole('dialog', { name: '图片' }).isVisible()) await back(page)
  await loseAnswerOnce(page, endpointUrl('apply/allowance'), () => tap(page, '确认'))
  await expectToast(page, '网络超时')

  await back(page)
  await control(page, 'licencePhoto', { username, vin: 'LQTEV9D11P0062077' })
  await photograph(page, buttonWith(page, '重新拍摄'))
  await expectToast(page, '行驶证识别成功')
  await control(page, 'licencePhoto', { username })
  await tap(page, '提交')
  await tap(page, '确认')
  // The app finds the application whose answer was lost and offers to change it to the present
  // content. Accepting that sends a correction instead of a new application, and its answer is
  // lost as well.
  await loseAnswerOnce(page, endpointUrl('apply/changeApply'), () => tap(page, '改为现在填写的内容'))
  await expectToast(page, '网络超时')

  // The corrected number has reached the server too, and is corrected once more.
  await back(page)
  await type(page, '请输入车架号码', 'LQTEV9D11P0062078')
  await tap(page, '提交')
  await tap(page, '确认')
  await tap(page, '改为现在填写的内容')
  await expectToast(page, '修改成功')
  const sent = await applicationsOf(page, username)
  // One application was added through three confirmations with three different numbers, and it
  // carries the last of them.
  expect(sent).toHaveLength(before + 1)
  expect(sent[0].vin_code).toBe('LQTEV9D11P0062078')
})

test('an application that was being sent when the app was killed is found when it is filled in again', async ({ page }) => {
  test.setTimeout(120_000)
  const username = await openApplications(page)
  const before = (await applicationsOf(page, username)).length
  // Fills in the same content each time, so that the second round after the restart describes the
  // same car as the first.
  const fillForm = async () => {
    await startDiscountForm(page)
    await photograph(page, '立即上传')
    await expectToast(page, '行驶证识别成功')
    await tap(page, '提交')
  }
  await fillForm()
  await loseAnswers(page, endpointUrl('apply/allowance'))
  await tap(page, '确认')
  // The app gets no answer that could tell when the application has arrived, so the server is
  // asked. Reloading earlier could stop the request before it was stored.
  await expect.poll(async () => (await applicationsOf(page, username)).length).toBe(before + 1)
  // The reload comes before the routes are removed, so the old page can't receive an answer in
  // between.
  await page.reload()
  await page.unrouteAll()
  // The reloaded page needs a moment until `window.phone` exists again, and the next step would
  // fail without it.
  await page.waitForFunction(() => window.phone)
  await page.evaluate(() => window.phone!.open('/pages/electric/e_apply/index'))
  await fillForm()
  await tap(page, '确认')
  await tap(page, '改为现在填写的内容')
  await expectToast(page, '修改成功')
  expect(await applicationsOf(page, username)).toHaveLength(before + 1)
})

test('if nobody can tell whether an application has arrived, the driver decides whether to send it again', async ({ page }) => {
  test.setTimeout(120_000)
  const username = await openApplications(page)
  const before = (await applicationsOf(page, username)).length
  await startDiscountForm(page)
  await photograph(page, '立即上传')
  await expectToast(page, '行驶证识别成功')
  await tap(page, '提交')
  // This request is dropped before it reaches the server, unlike a lost answer, but the app
  // reports the same timeout. It happens once, so a later attempt can get through.
  await page.route(endpoint(endpointUrl('apply/allowance')), route => route.abort(), { times: 1 })
  await tap(page, '确认')
  await expectToast(page, '网络超时')
  // With the record of applications failing too, the app can't look up whether the first attempt
  // has arrived and has to ask the driver.
  await answer(page, endpointUrl('apply/record'), {}, 500)
  await tap(page, '确认')
  await expect(page.getByRole('dialog')).toContainText('申请可能已经成功，请先核对申请记录')
  await tap(page, '返回')
  await expectTitle(page, '确认信息')
  // Neither the dropped request nor the choice to go back may have added anything.
  expect(await applicationsOf(page, username)).toHaveLength(before)
  await tap(page, '确认')
  await tap(page, '再次申请')
  await expectToast(page, '提交成功')
  expect(await applicationsOf(page, username)).toHaveLength(before + 1)
})

test('a correction whose answer was lost can be reverted', async ({ page }) => {
  const username = await openApplications(page)
  const [{ mobile }] = await applicationsOf(page, username)
  await tap(page, '申请记录')
  await buttonWith(page, '95折优惠申请 初审').click()
  await tap(page, '修改')
  const field = front(page).getByPlaceholder('请输入手机号码')
  await expect(field).toHaveValue(mobile)
  await field.fill('13900000009')
  await loseAnswerOnce(page, endpointUrl('apply/changeApply'), () => tap(page, '确认修改'))
  await expectToast(page, '网络超时')
  expect((await applicationsOf(page, username))[0].mobile).toBe('13900000009')
  // This is the value the form was opened with. Compared with that, nothing would seem to have
  // changed, yet the server holds the other number by now, so the correction has to be sent.
  await field.fill(mobile)
  await tap(page, '确认修改')
  await expectToast(page, '修改成功')
  expect((await applicationsOf(page, username))[0].mobile).toBe(mobile)
})

test('choosing a car model leads back to the page below the list of brands, also with gaps in the catalogue', async ({
  page,
}) => {
  await openApplications(page)
  await page.evaluate(() => window.phone!.open('/pages/electric/e_apply/index'))
  // This puts the list of applications below the brands, and the test has to end on it.
  await tap(page, '申请记录')
  // The first brand lacks its `text` and the second group its `name`. The catalogue must still
  // open, and the models of the second group must stay selectable.
  const brands = [{ name: 'A', data: [{ product: ['安岚 E3'] }] }, { data: [{ text: '云雀', product: ['云雀 EV500'] }] }]
  await answer(page, endpointUrl('apply/carBrand'), { error_code: 0, data: brands })
  await page.evaluate(() => window.phone!.link('morvane://pages/electric/e_apply/selectCar'))
  await expectTitle(page, '选择品牌')
  // The letter is shown only while the finger rests on it, so it is checked inside the callback
  // and must be gone afterwards.
  await holdFinger(page, front(page).getByText('L', { exact: true }), () =>
    expect(front(page).getByRole('status')).toHaveText('L'),
  )
  await expect(front(page).getByRole('status')).toHaveCount(0)
  await buttonWith(page, '云雀').click()
  await tap(page, '云雀 EV500')
  // Choosing a model closes the list of brands as well, instead of going back by a single step.
  await expectTitle(page, '申请记录')
})
