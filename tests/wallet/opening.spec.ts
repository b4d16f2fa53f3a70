/*
 * Takes residents from the tab “我的” into their wallet, creating it where there is none, and tries
 * out the keypad for the payment password on its own. Creation has several steps on the server,
 * and the tests break them one at a time to show that a repeated attempt finds the existing wallet
 * instead of making a second one. What the phone knows sits in localStorage and may lag behind the
 * server; control changes the server's side. recordRequests counts what was really sent, which the
 * screen can't tell.
 */
import type { Page, Request } from '@playwright/test'
import {
  closeAlert,
  answer,
  fillStore,
  back,
  button,
  control,
  enter,
  expect,
  framed,
  front,
  holdRequests,
  loseAnswers,
  mainServer,
  newcomer,
  openHybrid,
  buttonWith,
  failRequests,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'

/** A resident who is certified, but has no wallet. */
const withoutWallet = '13800000003'

/** The returned list grows with each request to this path. */
function recordRequests(page: Page, path: string) {
  const requests: Request[] = []
  // The listener records what is sent from now on, so call this before the action to be counted.
  // Comparing just the start of the address lets a query follow the path.
  page.on('request', request => request.url().startsWith(mainServer + path) && requests.push(request))
  return requests
}

const choosePassword = async (page: Page, password: string, repeated = password) => {
  const fields = front(page).getByRole('textbox')
  await fields.first().fill(password)
  await fields.last().fill(repeated)
  await tap(page, '下一步')
}

async function openWallet(page: Page, like?: string) {
  const user = await enter(page, like)
  await tap(page, '我的')
  await tap(page, '钱包')
  return user
}

/** Opens the page where a resident without a wallet chooses its password. */
async function beginWallet(page: Page) {
  const user = await openWallet(page, withoutWallet)
  await tap(page, '下一步')
  await expect(front(page).getByPlaceholder('请输入6位支付密码')).toBeVisible()
  return user
}

test('a resident who isn’t certified is led to certification', async ({ page }) => {
  await openWallet(page, '13800000002')
  await expect(page.getByText('您还不是实名认证用户，无法使用钱包，')).toBeVisible()
  await tap(page, '实名认证')
  await expectTitle(page, '实名认证')
})

test('a resident reads the agreement, opens a wallet, and returns from it to the tab “我的”', async ({ page }) => {
  await openWallet(page, withoutWallet)
  await tap(page, '《Morvane支付服务协议》')
  await expectTitle(page, '支付服务协议')
  await expect(framed(page).getByText('支付密码为6位数字')).toBeVisible()
  await back(page)
  const agreement = front(page).getByRole('checkbox')
  await expect(agreement).toBeChecked()
  await agreement.click()
  await expect(button(page, '下一步')).toBeDisabled()
  await agreement.click()
  await tap(page, '下一步')

  // The pairs reach the checks one after the other: nothing entered, a wrong length, a mismatch.
  // Without its letter, 12a345 is 12345, five digits, and this pair gets the message about the
  // length.
  for (const [password, repeated, fault] of [
    ['', '', '请输入密码'],
    ['12a345', '12345', '密码长度只能为6位'],
    ['135790', '135791', '两次密码输入不一致'],
  ]) {
    await choosePassword(page, password, repeated)
    await expectToast(page, fault)
  }
  await choosePassword(page, '246813')
  await expect(page.getByText('恭喜您！成功开通钱包功能')).toBeVisible()
  await tap(page, '跳过')
  await expect(page.getByText('¥0.00')).toBeVisible()
  await back(page)
  await expect(button(page, '钱包')).toBeVisible()
  // The chosen password must not stay behind in localStorage or in the address.
  expect(JSON.stringify(await page.evaluate(() => [{ ...localStorage }, location.href]))).not.toContain('246813')
})

test('a wallet is created once, however often the resident taps', async ({ page }) => {
  await beginWallet(page)
  const creations = recordRequests(page, 'my/wallet/setPass')
  await failRequests(page, 'my/wallet/getWallet')
  await choosePassword(page, '246813')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // The clicks run in one piece inside the page, so no answer can arrive between them. Taps sent
  // one by one would leave the page time to change.
  await button(page, '下一步').evaluate((next: HTMLElement) => {
    for (let taps = 0; taps < 50; taps++) next.click()
  })
  await expect(page.getByText('恭喜您！成功开通钱包功能')).toBeVisible()
  expect(creations).toHaveLength(1)
})

test('a wallet is found if the answer to its creation was lost', async ({ page }) => {
  await beginWallet(page)
  const creations = recordRequests(page, 'my/wallet/setPass')
  await loseAnswers(page, 'my/wallet/setPass')
  await choosePassword(page, '246813')
  await expectToast(page, '网络超时，请检查网络！')
  // Answers to a creation would still get lost here. Success with one recorded request shows that
  // the page found the wallet without creating it again.
  await tap(page, '下一步')
  await expect(page.getByText('恭喜您！成功开通钱包功能')).toBeVisible()
  expect(creations).toHaveLength(1)
})

test('a wallet that is being created while the user leaves is found later', async ({ page }) => {
  await beginWallet(page)
  await loseAnswers(page, 'my/wallet/setPass')
  await choosePassword(page, '246813')
  await expectToast(page, '网络超时，请检查网络！')
  await back(page)
  await tap(page, '下一步')
  await expect(page.getByText('¥0.00')).toBeVisible()
})

test('a wallet opens even if this phone doesn’t know of it yet', async ({ page }) => {
  await openWallet(page)
  // The phone no longer knows of the wallet, while the server still does. The attempt to create
  // one must then end in the existing wallet with its balance.
  await page.evaluate(() => localStorage.removeItem('jk_wallet'))
  await openHybrid(page, 'wallet/wallet_set_password')
  await choosePassword(page, '246813')
  await closeAlert(page, '您已开通钱包')
  await expect(page.getByText('¥1286.50')).toBeVisible()
})

test('a wallet can be opened while the profile doesn’t load', async ({ page }) => {
  await openWallet(page, withoutWallet)
  // Waiting for this title first keeps the failure away from the way here; it meets the steps that
  // follow.
  await expectTitle(page, '开通钱包')
  await answer(page, 'personal/user_profile/getselfprofile', '', 500)
  await tap(page, '下一步')
  await choosePassword(page, '246813')
  await expect(page.getByText('恭喜您！成功开通钱包功能')).toBeVisible()
})

test('if a wallet is refused, the resident reads why and can choose another password', async ({ page }) => {
  await openWallet(page, withoutWallet)
  // Error code 0 with empty data has to count as a failure, too.
  await answer(page, 'my/wallet/open', { error_code: 0, data: {} })
  await tap(page, '下一步')
  await closeAlert(page, '接口请求异常')
  await page.unrouteAll()
  await tap(page, '下一步')
  await answer(page, 'my/wallet/setPass', { error_code: 40000, error_msg: '密码过于简单' })
  await choosePassword(page, '111111')
  await closeAlert(page, '密码过于简单')
  await page.unrouteAll()
  await choosePassword(page, '246813')
  await expect(page.getByText('恭喜您！成功开通钱包功能')).toBeVisible()
})

test('the wallet shows the current balance, also after a return to the app', async ({ page }) => {
  const { username } = await openWallet(page)
  await expect(page.getByText('¥1286.50')).toBeVisible()
  const comeBack = async () => {
    // The wait is set up before the phone returns, and the balance is checked after the answer.
    // This matters for the malformed answer below: ¥12.00 is already on the screen and would pass
    // at once.
    const answered = page.waitForResponse(/getWallet/)
    await page.evaluate(() => (window.phone!.leave(), window.phone!.comeBack()))
    await answered
  }
  await control(page, 'wallet', { username, balance: '13' })
  await openHybrid(page, 'wallet/wallet')
  await expect(front(page).getByText('¥13.00')).toBeVisible()
  await control(page, 'wallet', { username, balance: '12' })
  await comeBack()
  await expect(page.getByText('¥12.00')).toBeVisible()
  // The balance is an object instead of an amount, so the last good one must stay.
  await answer(page, 'my/wallet/getWallet', { error_code: 0, data: { balance: {} } })
  await comeBack()
  await expect(page.getByText('¥12.00')).toBeVisible()
  await tap(page, '常见问题')
  await expect(framed(page).getByText('忘记支付密码怎么办？')).toBeVisible()
})

test('a transfer needs a debit card, and a refused list of cards changes nothing', async ({ page }) => {
  const answerCards = (...data: unknown[]) => answer(page, 'my/wallet/getCardList', { error_code: 0, data })
  // The first flag tells whether there is a card at all, the second whether there is a debit card.
  const storedFlags = () => Promise.all(['jk_card_bind', 'jk_dc_card_bind'].map(key => stored(page, key)))
  // A null in the list must not spoil the rest. The one credit card gives the flags 1 and 0.
  await answerCards(null, { card_type: 'CC' })
  await openWallet(page)
  await expect.poll(storedFlags).toEqual(['1', '0'])
  await tap(page, '转入')
  await expectToast(page, '请先绑定一张储蓄卡')
  await expectTitle(page, '银行卡')
  await back(page)

  await back(page)
  await answerCards({ card_type: 'CC' }, { card_type: 'DC' })
  await tap(page, '钱包')
  await expect.poll(storedFlags).toEqual(['1', '1'])

  await back(page)
  await answer(page, 'my/wallet/getCardList', { error_code: 40000, error_msg: '系统繁忙' })
  // The flags are already 1 and 1, so checking them before the refusal has arrived would prove
  // nothing.
  const refused = page.waitForResponse(/getCardList/)
  await tap(page, '钱包')
  await refused
  await expectTitle(page, '我的钱包')
  expect(await storedFlags()).toEqual(['1', '1'])
})

test('a certified resident opens the wallet from a menu right after signing in, when the phone doesn’t know of the certification yet', async ({
  page,
}) => {
  await enter(page)
  await tap(page, '政服务')
  await buttonWith(page, '钱包卡券').click()
  await expect(front(page).getByText('¥1286.50')).toBeVisible()
  await tap(page, '零钱 ¥1286.50')
  await tap(page, '转入')
  await expect(front(page).getByText('¥5000.00')).toBeVisible()
})

test('the wallet opens even if it is tapped before the profile has loaded', async ({ page }) => {
  // The requests are held before signing in, so that no profile arrives ahead of the tap on the
  // wallet.
  const releaseProfile = await holdRequests(page, 'personal/user_profile/getselfprofile')
  await enter(page)
  await tap(page, '我的')
  await tap(page, '钱包')
  releaseProfile()
  await expectTitle(page, '我的钱包')
})

test.describe('the keypad', () => {
  const press = async (page: Page, keys: string) => {
    for (const key of keys)
      await button(page, key === '×' ? '删除' : key)
        .first()
        .click()
  }
  const expectDigits = (page: Page, count: number) =>
    expect(front(page).getByRole('img', { name: `已输入${count}位，共6位` })).toBeVisible()

  // Writes the entries of a signed-in phone before the page loads, so that the keypad can be
  // tested without the app around it. Here stored is an object whose entries override those of the
  // sign-in, not the imported function.
  async function open(page: Page, stored = {}) {
    const user = await newcomer(page, '13800000001')
    const { user_token, uid, username } = user
    const signedIn = { jk_user_token: user_token, jk_user_id: String(uid), jk_mobile: username, jk_wallet: '5001' }
    await fillStore(page, { ...signedIn, ...stored })
    await page.goto('/tests/workbench/index.html?Keypad&hybrid')
    await expectTitle(page, 'Keypad')
    return user
  }

  test('each complete password is sent once', async ({ page }) => {
    const checks = recordRequests(page, 'my/wallet/verifyPass')
    await open(page)
    // The sixth key completes 135790 and sends it; the seventh, 4, must be ignored. Deleting one
    // digit leaves 13579, and fifty taps on 0 complete the password just once more, which makes
    // two requests.
    await press(page, '1357904')
    await expect(page.getByText('passed: 1')).toBeVisible()
    await press(page, '×')
    await button(page, '0')
      .first()
      .evaluate((key: HTMLElement) => {
        for (let taps = 0; taps < 50; taps++) key.click()
      })
    await expect(page.getByText('passed: 2')).toBeVisible()
    expect(checks).toHaveLength(2)
  })

  test('without a valid key no password is sent, and the user is told', async ({ page }) => {
    const checks = recordRequests(page, 'my/wallet/verifyPass')
    // This answer lacks the key that encrypts passwords.
    await answer(page, 'my/wallet/getWallet', { error_code: 0, data: { balance: 1 } })
    await open(page)
    await press(page, '135790')
    await expectToast(page, '暂时无法验证支付密码，请稍后重试')
    expect(checks).toHaveLength(0)

    await page.unrouteAll()
    // Removing and retyping the last digit sends the password again, now with a key and without
    // loading the page anew.
    await press(page, '×0')
    await expect(page.getByText('passed: 1')).toBeVisible()
  })

  test('after a wrong password the user can try again; too many wrong ones lock the wallet, and recovery opens', async ({
    page,
  }) => {
    const { username } = await open(page)
    const dialog = page.getByRole('dialog')
    await press(page, '111111')
    await expect(dialog).toContainText('支付密码错误，您还可以输入4次')
    await back(page)
    await expectDigits(page, 0)
    await expect(dialog).toHaveCount(0)

    // Four wrong passwords are already counted, so the next one is the fifth and locks the wallet.
    await control(page, 'wallet', { username, wrongPasswords: '4' })
    await press(page, '111111')
    await expect(dialog).toContainText('已被锁定')
    await tap(page, '取消')
    await expectDigits(page, 0)
    // In a locked wallet even the right password leads to the dialog, and from there to recovery.
    await press(page, '135790')
    await tap(page, '去解锁')
    await expectTitle(page, '验证手机号')
  })
})
