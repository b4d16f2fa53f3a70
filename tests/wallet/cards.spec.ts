/*
 * Binds, replaces and unbinds bank cards, and checks that the phone and the server agree
 * afterwards, even if an answer got lost on the way. Most paths start in openCards, with two
 * cards, and go through the number, its confirmation and the code from a text message. The helpers
 * for these steps expect to be called in that order, each on the page that the one before has
 * opened. The screen shows what the phone believes, while cardCount tells what the server holds;
 * the tests compare both.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  back,
  control,
  enter,
  expect,
  front,
  loseAnswers,
  buttonWith,
  failRequests,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { enterPassword, openBills, tick } from '../orders/steps'

const debitCard = '6210128812007788'
const creditCard = '4062128812009900'
const code = '202612'
// Each test worker has its own phone number, because a number gets only a few codes a minute.
const mobile = `139${String(Date.now()).slice(-8)}`

/** Opens the list of cards of a resident with a debit and a credit card. */
async function openCards(page: Page) {
  const { username } = await enter(page)
  await tap(page, '我的')
  await tap(page, '钱包')
  await tap(page, '银行卡')
  await expect(buttonWith(page, '云杉银行 信用卡')).toBeVisible()
  return username
}

/**
 * Asks through control and not on the screen, so that an outdated list can't satisfy the check.
 */
const cardCount = async (page: Page, username: string) => (await control(page, 'wallet', { username })).cards

/** Takes a photo, in which this card is recognised. */
async function photograph(page: Page, card: Record<string, string>, way = '拍照') {
  await control(page, 'cardPhoto', card)
  // The wait for the file chooser starts before the taps that open it. The picture is the same in
  // each call; what gets recognised was set with cardPhoto above.
  const camera = page.waitForEvent('filechooser')
  await tap(page, '拍照识别卡号')
  await tap(page, way)
  await (await camera).setFiles('public/icons/512.png')
}

/** Goes on from the page that asks whether the number is right. */
async function confirmNumber(page: Page) {
  await expectTitle(page, '请核对卡号信息')
  await tap(page, '下一步')
}

async function enterCode(page: Page) {
  await tap(page, '手机号验证')
  await type(page, '请输入验证码', code)
  await tap(page, '下一步')
}

test('correcting a misread card number drops the recognised expiry date', async ({ page }) => {
  const username = await openCards(page)
  await tap(page, '添加银行卡')
  // This typed number must survive the failed recognition that follows.
  await type(page, '请输入银行卡号', debitCard)
  await photograph(page, { number: 'none' })
  await expectToast(page, '识别卡号失败')
  await expect(front(page).getByPlaceholder('请输入银行卡号')).toHaveValue(debitCard)
  await photograph(page, { number: creditCard, validDate: '07/29' }, '从手机相册选择')
  await expect(front(page).getByText('9900', { exact: true })).toBeVisible()
  await confirmNumber(page)
  await expect(buttonWith(page, '07/29')).toBeVisible()
  await back(page)

  // One digit differs from the recognised number, 9901 instead of 9900, so the date 07/29 belongs
  // to another card and has to be chosen again. The number is accepted with its spaces.
  await type(page, '请输入银行卡号', '4062 1288 1200 9901')
  await tap(page, '下一步')
  await confirmNumber(page)
  await tap(page, '手机号验证')
  await expectToast(page, '请输入信用卡有效期！')
  await buttonWith(page, '请选择').click()
  await tap(page, '确认')
  await front(page).getByLabel('CW2码', { exact: true }).fill('123')
  await type(page, '输入银行预留手机号', mobile)
  await enterCode(page)
  await expect(front(page).getByText('**** **** **** 9901')).toBeVisible()
  // Two cards at the start, and the new one.
  expect(await cardCount(page, username)).toBe(3)
  await back(page)
  await expectTitle(page, '我的钱包')
})

test('after a lost answer the list shows the new card', async ({ page }) => {
  await openCards(page)
  await tap(page, '添加银行卡')
  await type(page, '请输入银行卡号', debitCard)
  await tap(page, '下一步')
  await confirmNumber(page)
  await type(page, '输入银行预留手机号', mobile)
  await loseAnswers(page, 'my/wallet/bindVerify')
  await enterCode(page)
  await expectToast(page, '网络超时，请检查网络！')
  // The first two steps back lead to pages with the same title, the third to the list. There the
  // card must appear although its binding was not confirmed to this phone.
  for (const title of ['添加银行卡', '添加银行卡', '银行卡']) {
    await back(page)
    await expectTitle(page, title)
  }
  await expect(buttonWith(page, '望潮银行')).toBeVisible()
})

test('a card whose bank could not be looked up is not called unsupported', async ({ page }) => {
  await openCards(page)
  await tap(page, '添加银行卡')
  for (const [number, fault] of [
    ['', '请填写银行卡号'],
    ['6210a', '银行卡号不合法'],
  ]) {
    await type(page, '请输入银行卡号', number)
    await tap(page, '下一步')
    await expectToast(page, fault)
  }
  // With times: 1 this route aborts one lookup and then lets requests pass, so the retry below
  // works without page.unrouteAll.
  await page.route('**/validateAndCacheCardInfo.json*', route => route.abort(), { times: 1 })
  await type(page, '请输入银行卡号', debitCard)
  await tap(page, '下一步')
  await expect(front(page).getByText('暂时无法核对这张银行卡，请重试')).toBeVisible()
  await tap(page, '重试')
  await confirmNumber(page)
  await expect(front(page).getByLabel('开卡行')).toHaveValue('望潮银行')
  await back(page)

  // A credit card of a bank whose debit cards can be bound.
  await type(page, '请输入银行卡号', '4062108812001234')
  await tap(page, '下一步')
  await confirmNumber(page)
  await expect(page.getByRole('dialog')).toContainText('暂不支持该行储蓄卡或信用卡，请更换其他银行卡重试')
  await tap(page, '查询支持银行卡')
  await expectTitle(page, '常见问题')
  await back(page)
  await expect(front(page).getByPlaceholder('请输入银行卡号')).toHaveValue('4062108812001234')
})

test('a card is replaced by another one, but not by itself', async ({ page }) => {
  const username = await openCards(page)
  await buttonWith(page, '澄湾银行').click()
  await expect(front(page).getByText('¥5000.00')).toBeVisible()
  await tap(page, '更多')
  await tap(page, '更换银行卡')
  await expectTitle(page, '更换银行卡')
  // This is the number of the card that is being replaced.
  await type(page, '请输入银行卡号', '6210108812006021')
  await tap(page, '下一步')
  await closeAlert(page, '所填银行卡号不能为原银行卡号')
  await type(page, '请输入银行卡号', debitCard)
  await tap(page, '下一步')
  await confirmNumber(page)
  await type(page, '输入银行预留手机号', mobile)
  // The server replaces the card, but its answer arrives as an unreadable text.
  await loseAnswers(page, 'my/wallet/changeCard', '<h1>Busy</h1>')
  await enterCode(page)
  await closeAlert(page, '接口请求异常')
  await page.unrouteAll()
  // The first request has already replaced the card, so the repetition must arrive at that result
  // rather than fail. The count stays at two: one card went and one came.
  await tap(page, '下一步')
  await expect(buttonWith(page, '望潮银行')).toBeVisible()
  await expect(buttonWith(page, '澄湾银行')).toHaveCount(0)
  expect(await cardCount(page, username)).toBe(2)
})

test('after a lost answer to a replacement the old card no longer shows', async ({ page }) => {
  const username = await openCards(page)
  await buttonWith(page, '澄湾银行').click()
  await tap(page, '更多')
  await tap(page, '更换银行卡')
  await type(page, '请输入银行卡号', debitCard)
  await tap(page, '下一步')
  await confirmNumber(page)
  await type(page, '输入银行预留手机号', mobile)
  await loseAnswers(page, 'my/wallet/changeCard')
  await enterCode(page)
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // After the lost answer the phone still has pages open about a card that no longer exists. Two
  // steps back stay within the replacement; the third reaches a page that looks for the old card
  // and reports its absence.
  for (let step = 0; step < 2; step++) {
    await back(page)
    await expectTitle(page, '更换银行卡')
  }
  await back(page)
  await closeAlert(page, '没有找到这张银行卡')
  await expectTitle(page, '银行卡')
  await expect(front(page).getByText('澄湾银行')).toHaveCount(0)
  // The old card can't be unbound either. Two cards remain on the server, the untouched one and
  // the replacement.
  await tap(page, '更多')
  await tap(page, '解绑银行卡')
  await enterPassword(page)
  await expectToast(page, '没有找到这张银行卡')
  expect(await cardCount(page, username)).toBe(2)
})

test('a card that another phone has bound is found, and a failed request is not taken for "no card"', async ({ page }) => {
  await enter(page)
  await tap(page, '我的')
  await failRequests(page, 'my/wallet/getCardList')
  await tap(page, '钱包')
  await expectTitle(page, '我的钱包')
  // A late answer would store the cards again.
  await page.waitForLoadState('networkidle')
  await page.evaluate(() => ['jk_card_bind', 'jk_dc_card_bind'].forEach(key => localStorage.setItem(key, '0')))
  // The flags now claim that there is no card. While the request for the list fails, both ways
  // must report the network instead of sending the resident off to bind a card.
  for (const way of ['银行卡', '转入']) {
    await tap(page, way)
    await expectToast(page, '网络超时，请检查网络！')
    await expectTitle(page, '我的钱包')
  }
  await page.unrouteAll()
  await tap(page, '银行卡')
  await expect(buttonWith(page, '云杉银行 信用卡')).toBeVisible()
})

test('the payment password unbinds cards, also after a lost answer', async ({ page }) => {
  const username = await openCards(page)
  const unbind = async (bank: string) => {
    await buttonWith(page, bank).click()
    await tap(page, '更多')
    await tap(page, '解绑银行卡')
  }
  await unbind('澄湾银行')
  await enterPassword(page, '111111')
  await tap(page, '重试')
  // The server unbinds the card, but neither that answer nor the wallet request comes through. The
  // page must still report success and show a list without the card.
  await loseAnswers(page, 'my/wallet/unbindCard')
  await failRequests(page, 'my/wallet/getWallet')
  await enterPassword(page)
  await expectToast(page, '解绑成功')
  await expect(buttonWith(page, '云杉银行')).toBeVisible()
  await expect(buttonWith(page, '澄湾银行')).toHaveCount(0)

  await page.unrouteAll()
  await unbind('云杉银行')
  await enterPassword(page)
  await expectTitle(page, '我的钱包')
  // Unbinding the last card ends at the wallet instead of an empty list, and the flag on the phone
  // agrees with the server.
  expect(await stored(page, 'jk_card_bind')).toBe('0')
  expect(await cardCount(page, username)).toBe(0)

  await tap(page, '转出')
  await expect(front(page).getByText('您还未绑定储蓄卡，暂不能转出！')).toBeVisible()
  await tap(page, '绑定银行卡')
  await enterPassword(page)
  await expectTitle(page, '添加银行卡')
})

test('the pay desk selects the card that was bound from there', async ({ page }) => {
  const username = await openBills(page)
  // The cards are taken away before the pay desk opens, so the one bound from there is the only
  // card it can select.
  await control(page, 'wallet', { username, cards: '0' })
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await buttonWith(page, '付款方式').click()
  await tap(page, '添加银行卡')
  await type(page, '请输入银行卡号', debitCard)
  await tap(page, '下一步')
  await confirmNumber(page)
  await type(page, '输入银行预留手机号', mobile)
  await enterCode(page)
  // The label ends in 7788, the last four digits of debitCard.
  await expect(buttonWith(page, '望潮银行储蓄卡（7788）')).toHaveAttribute('aria-pressed', 'true')
  // Otherwise a card that is bound elsewhere later would lead back to this pay desk.
  expect(await stored(page, 'pay_page_id')).toBeNull()
})
