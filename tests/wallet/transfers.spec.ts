/*
 * Moves money between the wallet and bank cards in a browser, and checks the result on the page,
 * in the app's stored entries and in the test server's own record. The tests open the wallet,
 * which starts at ¥1286.50, choose a direction, and mostly go through `transfer`, which types an
 * amount and then the password. Several change the balance, the cards or the session on the server
 * while a page is open, so that the page has to work with outdated knowledge. Balances are in
 * yuan, but the amounts of bills are in cents: 80 yuan is 8000.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  control,
  holdRequests,
  expect,
  front,
  loseAnswers,
  openLink,
  buttonWith,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { answerDialog } from '../orders/steps'
import { enterKeys, openWallet, storedWallet } from './steps'

/** The `kind` of bills about transfers into the wallet, and out of it. */
const [TRANSFER_IN, TRANSFER_OUT] = [2, 3]

const amountField = (page: Page) => front(page).getByRole('textbox')

/**
 * Needs a transfer page in front with a usable card. It returns after the last key without waiting
 * for a result, so the caller must check for the outcome.
 */
async function transfer(page: Page, money: string) {
  await amountField(page).fill(money)
  await tap(page, '下一步')
  // By default these are the keys of the payment password.
  await enterKeys(page)
}

/**
 * The button is found by the card type that it shows, so a debit card must already be selected.
 * Waiting for the dialog to go keeps the next step from acting on the page while it is still
 * covered.
 */
async function chooseCard(page: Page, lastDigits: string) {
  await buttonWith(page, '储蓄卡').click()
  const choice = page.getByRole('dialog', { name: '选择付款方式' })
  await choice.getByRole('button', { name: lastDigits }).click()
  await expect(choice).toBeHidden()
}

test('money is moved into the wallet from the chosen card, within its limit', async ({ page }) => {
  const username = await openWallet(page)
  const card = { bank_code_name: '望潮银行', card_type: 'DC', card_type_name: '储蓄卡', one_balance: 5000 }
  // The limit is the smaller of the two amounts: 2000 for the first card and 100 for the second,
  // although both allow 5000 at once. The third card has neither amount.
  await answer(page, 'my/wallet/getCardList', {
    error_code: 0,
    data: [
      { ...card, id: 71, bank_card: '6021', available_balance: '2000.00' },
      { ...card, id: 90, bank_card: '1111', available_balance: '100.00' },
      { ...card, id: 91, bank_card: '2222', one_balance: null },
    ],
  })
  await tap(page, '转入')
  // Further decimals are cut off, not rounded: 2000.009 becomes 2000.00 and is just within the
  // limit, while rounding up would give 2000.01 and a fault.
  for (const [typed, shown, fault] of [
    ['0.00', '0.00', '（转入金额须大于0.01）'],
    ['2000.01', '2000.01', '（转入金额超过了交易限额）'],
    ['2000.009', '2000.00', ''],
  ]) {
    await amountField(page).fill(typed)
    await expect(amountField(page)).toHaveValue(shown)
    await expect(front(page).getByRole('alert')).toHaveText(fault)
  }
  // The field still holds 2000.00, so changing to the card with a limit of 100 must bring the
  // fault back without any typing.
  await chooseCard(page, '1111')
  await expect(front(page).getByRole('alert')).toHaveText('（转入金额超过了交易限额）')
  await expect(button(page, '下一步')).toBeDisabled()
  // Only the server knows this card's limit.
  await chooseCard(page, '2222')
  await expect(front(page).getByText('本次交易限额：')).toHaveText('本次交易限额：')
  await expect(button(page, '下一步')).toBeEnabled()
  await chooseCard(page, '6021')

  await transfer(page, '13.5')
  await expect(front(page).getByText('转入成功')).toBeVisible()
  await expect(front(page).getByText('1300.00')).toBeVisible()
  await tap(page, '完成')
  await expect(front(page).getByText('¥1300.00')).toBeVisible()
  // 1286.50 and 13.50 make the 1300.00 shown above. The newest bill comes first, with its amount
  // in cents.
  expect((await storedWallet(page, username)).bills[0]).toMatchObject({ kind: TRANSFER_IN, amount: 1350 })
})

test('after a lost answer a transfer is not repeated by itself', async ({ page }) => {
  const username = await openWallet(page)
  await tap(page, '转出')
  // ¥3.20 of the balance can't be transferred.
  await expect(front(page).getByText('¥1283.30')).toBeVisible()
  await expect(amountField(page)).toBeFocused()
  // One cent more than 1286.50 less 3.20.
  await amountField(page).fill('1283.31')
  await expect(front(page).getByRole('alert')).toHaveText('（转出金额超过了可用余额）')
  // The page still believes in the old balance, so 80 passes its own check and the server has to
  // refuse it. Afterwards the page must show 50 less 3.20 and keep the typed amount.
  await control(page, 'wallet', { username, balance: '50' })
  await transfer(page, '80')
  await answerDialog(page, '转出金额超过可用余额')
  await expect(amountField(page)).toHaveValue('80')
  await expect(front(page).getByText('¥46.80')).toBeVisible()
  // The refresh after coming back still gets its answer, as the 996.80 shows; the transfer that
  // follows is the one that loses it.
  await control(page, 'wallet', { username, balance: '1000', loseAnswer: '1' })
  await page.evaluate(() => (window.phone!.leave(), window.phone!.comeBack()))
  await expect(front(page).getByText('¥996.80')).toBeVisible()
  await transfer(page, '80')
  await answerDialog(page, '转账可能已经成功，请先核对账单，以免重复转账。')
  await expectTitle(page, '账单明细')
  await expect(buttonWith(page, '转出').first()).toContainText('-80.00处理中')
  await tap(page, '返回')
  // The server did carry out the transfer: 1000 less 80.
  await expect(front(page).getByText('¥920.00')).toBeVisible()

  // Two more transfers of the same amount are the user's own wish, so the app must not take them
  // for repetitions of the uncertain one.
  for (const left of ['840', '760']) {
    await tap(page, '转出')
    await transfer(page, '80')
    await expect(front(page).getByText('转出进度')).toBeVisible()
    await tap(page, '完成')
    await expect(front(page).getByText(`¥${left}.00`)).toBeVisible()
  }
  expect(await stored(page, 'jk_wallet_balance')).toBe('760.00')
  const { balance, bills } = await storedWallet(page, username)
  expect(balance).toBe(760)
  // One transfer with a lost answer and two normal ones make three bills. The one refused for lack
  // of money has left none, and nothing was sent twice.
  expect(
    bills.filter(({ kind, amount }: { kind: number; amount: number }) => kind === TRANSFER_OUT && amount === 8000),
  ).toHaveLength(3)
})

test('a transfer that an expired session has refused isn’t called uncertain behind another page', async ({ page }) => {
  const username = await openWallet(page)
  await tap(page, '转出')
  await amountField(page).fill('80')
  await tap(page, '下一步')
  // Has to be in place before the password is entered, because the last key sends the request.
  const release = await holdRequests(page, 'my/wallet/withdraw')
  await enterKeys(page)
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  await expect(front(page).getByText('没有更多数据了')).toBeVisible()
  // The session ends while the request is held, so the server refuses the transfer when it is let
  // through. That is a definite no, unlike a lost answer.
  await control(page, 'expire', { username })
  release()
  // Gives the app time to handle the refusal while the other page covers the transfer.
  await page.waitForTimeout(1000)
  await back(page)
  await expectToast(page, '登录已过期，请重新登录')
  await expect(page.getByRole('dialog', { name: '请输入支付密码' })).toBeVisible()
})

test('if another phone has unbound all cards, the page offers to bind one', async ({ page }) => {
  const username = await openWallet(page)
  // Makes sure that the app has noted a bound debit card before the server drops all cards.
  // Otherwise it might not start from outdated knowledge.
  await expect.poll(() => stored(page, 'jk_dc_card_bind')).toBe('1')
  await control(page, 'wallet', { username, cards: '0' })
  await tap(page, '转出')
  await tap(page, '选择转出银行卡')
  await tap(page, '添加银行卡')
  await expectTitle(page, '添加银行卡')
})

test('a transfer whose answer has no details counts as done, and shows in the balance', async ({ page }) => {
  await openWallet(page)
  await tap(page, '转出')
  await tap(page, '全部转出')
  // The answer reports success but carries no data, so the result page has no details to rely on.
  // The 3.20 that can't be transferred must still be there at the end.
  await loseAnswers(page, 'my/wallet/withdraw', '{"error_code":0}')
  await tap(page, '下一步')
  await enterKeys(page)
  await expect(front(page).getByText('¥1283.30', { exact: true })).toBeVisible()
  await tap(page, '完成')
  await expect(front(page).getByText('¥3.20')).toBeVisible()
})

test('money goes to the card that showed before the password, even if another phone has bound a new one', async ({ page }) => {
  const username = await openWallet(page)
  const card = { bank_code_name: '澄湾银行', card_type: 'DC', card_type_name: '储蓄卡', one_balance: 5000 }
  const [old, added] = [
    // The only debit card that the city knows: it refuses transfers to any other.
    { ...card, id: 71, bank_card: '6021' },
    { ...card, id: 90, bank_card: '1111' },
  ]
  await answer(page, 'my/wallet/getCardList', { error_code: 0, data: [old] })
  await tap(page, '转出')
  await amountField(page).fill('80')
  await tap(page, '下一步')
  await answer(page, 'my/wallet/getCardList', { error_code: 0, data: [added, old] })
  await page.evaluate(() => (window.phone!.leave(), window.phone!.comeBack()))
  // Shows that the new card has reached the app before the password is entered. Without this wait
  // the test could pass because the list had not been refreshed yet.
  await expect(page.getByText('储蓄卡（1111）')).toBeVisible()
  await enterKeys(page)
  await expect(front(page).getByText('转出进度')).toBeVisible()
  expect((await storedWallet(page, username)).bills[0]).toMatchObject({ kind: TRANSFER_OUT, amount: 8000 })
})
