/*
 * Browser tests that drive an invented city through the pages for a resident's own invitation
 * code, for naming an inviter, and for the card that recommends the app. Where a test needs the
 * resident's code, it works it out with codeOf from the uid that enterMyTab returns. Faults are
 * put in with answer, loseAnswers or failRequests and lifted again with page.unrouteAll, so the
 * order of these calls decides which tap meets a fault.
 */
import {
  closeAlert,
  answer,
  back,
  button,
  expect,
  front,
  loseAnswers,
  newcomer,
  outside,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { enterMyTab } from './steps'

/** The invitation code that the invented city gives a resident. */
const codeOf = (uid: number) => uid.toString(36).padStart(4, 'q')

test('a resident copies their invitation code, and can name an inviter only once', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  // Two residents are needed, since nobody may enter their own code. codeOf writes the uid in base
  // 36 and fills it up to four characters with q: uid 1295 is zz, which becomes qqzz.
  const friend = codeOf((await newcomer(page)).uid)
  const ownCode = codeOf((await enterMyTab(page, '13800000002')).uid)
  const openPage = async () => {
    await buttonWith(page, '邀请码').click()
    await expectTitle(page, '邀请码')
  }
  await tap(page, '个人资料')
  await openPage()
  await tap(page, '复制邀请码')
  await expectToast(page, '复制成功')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(ownCode)
  // From here on the same button finds no clipboard and has to ask for a long press. The check
  // above reads the clipboard itself, so it must come first.
  await page.evaluate(() => Object.defineProperty(navigator, 'clipboard', { value: undefined }))
  await tap(page, '复制邀请码')
  await expectToast(page, '复制失败，请长按邀请码复制')

  await tap(page, '填写邀请码')
  const submit = async (code: string) => {
    await type(page, '请输入邀请码', code)
    await tap(page, '提交')
  }
  // These faults come as a message that 确定 must close before the next code can be typed. The
  // refusals of the second loop stand in an element with the role alert, and need no tap.
  for (const [code, fault] of [
    ['', '请填写邀请码'],
    [ownCode, '邀请码不能填写自己的哦~'],
  ]) {
    await submit(code)
    await expect(front(page)).toContainText(fault)
    await tap(page, '确定')
  }
  for (const [code, refusal] of [
    [ownCode.toUpperCase(), '邀请码不能填写自己的哦~'],
    ['0000', '邀请码不存在，请核对后再填写'],
  ]) {
    await submit(code)
    await expect(front(page).getByRole('alert')).toHaveText(refusal)
  }
  // The server saves the inviter, but its answer gets lost.
  await loseAnswers(page, 'login/front_user/bindUserInvitation')
  // Capitals must count for the inviter's code too. The second tap on 提交 sends the same code again
  // without retyping; the inviter is saved by then, so 绑定成功 shows that a repetition isn't refused.
  await submit(friend.toUpperCase())
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '提交')
  await expectToast(page, '绑定成功')
  await expectTitle(page, '个人资料')

  await openPage()
  await expect(front(page).getByText('填写邀请码')).toHaveCount(0)
})

test('pages load the resident’s invitation code if the tab "我的" hasn’t done so', async ({ page }) => {
  // This must be in place before the sign-in. Otherwise the tab would already have fetched the
  // code, and the later pages would have nothing to load.
  await answer(page, 'home/water/info_new', { code: 1, message: '系统维护中' })
  const ownCode = codeOf((await enterMyTab(page, '13800000002')).uid)
  await tap(page, '推荐下载')
  // The card can be shared without the code.
  await expect(front(page).getByRole('img', { name: /^扫描二维码下载/ })).toBeVisible()
  await expect(button(page, '分享')).toBeVisible()
  await back(page)
  await tap(page, '个人资料')
  await buttonWith(page, '邀请码').click()
  await expectToast(page, '系统维护中')
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(front(page).getByText(ownCode, { exact: true })).toBeVisible()
  await back(page)
  await back(page)
  await tap(page, '推荐下载')
  await expect(front(page).getByRole('img', { name: `邀请码 ${ownCode}，` })).toBeVisible()
})

test('without an invitation code nothing is copied', async ({ page }) => {
  await answer(page, 'home/water/info_new', { code: 0, data: { invitation: null, other_invitation: '' } })
  await enterMyTab(page, '13800000002')
  await tap(page, '个人资料')
  await buttonWith(page, '邀请码').click()
  await tap(page, '复制邀请码')
  await expectToast(page, '您还没有邀请码')
})

test('the number of invited people appears once the network returns', async ({ page }) => {
  await enterMyTab(page)
  // The wait starts before the tap so that the failure can't be missed. The fault may be lifted
  // only after it, or the first request could succeed and the network event would prove nothing.
  const lost = page.waitForEvent('requestfailed')
  await failRequests(page, 'my/notify/invitationTime')
  await tap(page, '推荐下载')
  await lost
  await page.unrouteAll()
  await page.evaluate(() => window.phone!.network({ type: '4g' }))
  await expect(front(page).getByText('已邀请6人')).toBeVisible()
})

test('the invitation card is shared as a picture, whose code leads to the app', async ({ page }) => {
  await enterMyTab(page)
  await tap(page, '推荐下载')
  await expect(front(page).getByText('已邀请6人')).toBeVisible()
  const shared: string[] = []
  // The listener also hears what follows 取消. As shared[0] must turn out to be the message to
  // Weibo, a share sent by the cancelled attempt would fail the comparison.
  page.on('request', request => request.url().endsWith('/phone/share') && shared.push(request.postData()!))

  await tap(page, '分享')
  await tap(page, '取消')
  await tap(page, '分享')
  await tap(page, '微博')
  await expect.poll(() => shared.length).toBe(1)
  const { picture, ...message } = Object.fromEntries(new URLSearchParams(shared[0]))
  expect(message).toEqual({ target: 'weibo', title: 'Morvane', text: 'Morvane，一部手机，读懂一座城' })

  // The shared picture's QR code can be scanned.
  await page.evaluate(() =>
    window.phone!.open('/pages/WebviewTemplateNoHeader', { link: '/hybrid/html/pages/address_list/scan_qr' }),
  )
  const album = page.waitForEvent('filechooser')
  await tap(page, '相册')
  const buffer = Buffer.from(picture.split(',')[1], 'base64')
  await (await album).setFiles({ name: 'card.png', mimeType: 'image/png', buffer })
  await expectTitle(page, '扫描结果')
  await expect(page.frameLocator('iframe').getByRole('heading', { name: '应用商店' })).toBeVisible()
})

test('a resident who can’t share is told why, but not if the chosen app fails', async ({ page }) => {
  await enterMyTab(page)
  await tap(page, '推荐下载')
  await answer(page, outside('phone/targets'), '系统繁忙', 500)
  await tap(page, '分享')
  await expectToast(page, '获取分享服务列表失败:系统繁忙')
  await page.unrouteAll()
  await answer(page, outside('phone/share'), '没有权限', 403)
  await tap(page, '分享')
  await tap(page, '朋友圈')
  await closeAlert(page, '认证授权失败：403---没有权限--')
  await page.unrouteAll()
  await answer(page, outside('phone/share'), '', 500)
  await tap(page, '分享')
  // That no alert appears means something only after the answer has arrived, so the test waits for
  // the response, and begins to do so before the tap.
  const failed = page.waitForResponse(outside('phone/share'))
  await tap(page, '微博')
  await failed
  await expect(page.getByRole('alert')).toHaveCount(0)
  await page.evaluate(() => window.phone!.apps())
  await page.reload()
  await enterMyTab(page)
  await tap(page, '推荐下载')
  await tap(page, '分享')
  await tap(page, '朋友圈')
  await expectToast(page, '请确认已安装客户端')
})
