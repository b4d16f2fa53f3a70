/*
 * Residents link a housing fund account, read its balance, payments, statements and loan, and
 * unlink it again. The tests go through the app's pages and use routes to fail, hold or lose
 * single requests, and `page.unrouteAll()` ends such a disturbance before the next try. Two tests
 * cover answers that arrive while another page is in front: the fund page may react to them only
 * once it is visible again.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  endpoint,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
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

/**
 * The helper only submits the form. Whether the account gets linked is left to the caller to
 * check, because some calls expect a refusal.
 */
const linkAccount = async (page: Page, account: string, password = 'city2026') => {
  await type(page, '请输入你的公积金账户/身份证号', account)
  await type(page, '请填写', password)
  await tap(page, '查询')
}

const expectText = (page: Page, text: string | RegExp) => expect(front(page).getByText(text)).toBeVisible()

test('a resident links a fund account, reads its records, and unlinks it', async ({ page }) => {
  await enter(page)
  await tap(page, '我的')
  // The value may be stored some time after the page opens, so it is polled before the fund page
  // is entered.
  await expect.poll(() => stored(page, 'jk_certification')).toBe('1')
  await tap(page, '公积金')
  await tap(page, '查询')
  await expectToast(page, '请输入您的账户')
  await linkAccount(page, '60118264', '111111')
  await expectToast(page, '默认密码不能绑定')
  await linkAccount(page, '860181199203140025')
  await tap(page, '显示余额')
  // The pattern takes a complete amount such as 12,345.67, so a balance that is still hidden
  // doesn't match.
  await expectText(page, /^\d\d,\d{3}\.\d\d$/)
  await back(page)
  // A phone on which the account wasn't linked hasn't stored its number.
  await page.evaluate(() => localStorage.removeItem('spcode'))
  await tap(page, '公积金')
  await tap(page, '显示余额')
  await expectText(page, /^\d\d,\d{3}\.\d\d$/)

  await tap(page, '我的缴存')
  await buttonWith(page, '汇缴').first().click()
  await expectText(page, '澄湾文化创意有限公司')
  await back(page)
  await front(page).getByRole('tab', { name: '提取' }).click()
  await expect(front(page).getByText('-9,000.00').first()).toBeVisible()
  await back(page)

  await tap(page, '对账查询')
  const thisYear = new Date().getFullYear()
  await expectText(page, `${thisYear - 1}-01-01至${thisYear - 1}-12-31`)
  await expect(button(page, '下一年')).toBeDisabled()
  await failRequests(page, 'home/provident/getStatementInfo')
  await tap(page, '上一年')
  // The chosen year is one ahead of the period of its statement. In 2026 the page starts with
  // 2025-01-01至2025-12-31; 上一年 then shows 2025年, whose statement covers 2024. The previous
  // statement must be gone while the new one fails to load, or it would stand under the wrong
  // year.
  await expectText(page, `${thisYear - 1}年`)
  await expect(front(page).getByText('职工姓名')).toHaveCount(0)
  await page.unrouteAll()
  await tap(page, '重试')
  await expectText(page, `${thisYear - 2}-01-01至${thisYear - 2}-12-31`)
  await back(page)

  await tap(page, '个人贷款')
  await buttonWith(page, '还款明细').click()
  await expectTitle(page, '还款明细')
  await back(page)
  await back(page)

  await tap(page, '查看账户信息')
  await answer(page, 'home/provident/unbind', { code: 7, message: '系统繁忙' })
  await tap(page, '退出登录')
  await expectToast(page, '退出失败，请重试！')
  await page.unrouteAll()
  // The app can't tell whether the account was unlinked when the answer is lost. Trying again must
  // lead to the form in either case.
  await loseAnswers(page, 'home/provident/unbind')
  await tap(page, '退出登录')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  await tap(page, '退出登录')
  await expect(button(page, '查询')).toBeVisible()
  await back(page)
  // Opening the page anew shows that the account is really unlinked and not merely hidden.
  await tap(page, '公积金')
  await expect(button(page, '查询')).toBeVisible()
})

test('the form to link an account doesn’t open over another page', async ({ page }) => {
  await enter(page)
  await tap(page, '我的')
  // This answer names the linked account.
  const release = await holdRequests(page, 'home/water/info_new')
  await tap(page, '公积金')
  await expectTitle(page, '公积金查询')
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  const response = page.waitForResponse(/info_new/)
  release()
  await response
  // The late answer gets a moment to take effect, since nothing marks that the form stayed away.
  // It may appear only after going back.
  await page.waitForTimeout(300)
  await expectTitle(page, '我的收藏')
  await back(page)
  await expect(front(page).getByPlaceholder('请填写')).toBeVisible()
})

test('an account can be linked while the list of linked accounts doesn’t load', async ({ page }) => {
  await answer(page, 'home/water/info_new', '', 500)
  await enter(page)
  await tap(page, '我的')
  await tap(page, '公积金')
  await linkAccount(page, '60118264')
  await expect(button(page, '显示余额')).toBeEnabled()
})

test('an account that can’t be linked can still be read; if one year fails to load, the other shows', async ({ page }) => {
  await enter(page, '13800000003')
  await tap(page, '我的')
  await expect.poll(() => stored(page, 'jk_certification')).toBe('1')
  // Menus open the page by this address.
  await openLink(page, 'pages/my/fund.html')
  // A response made up by a route carries just the headers given here. Without this one, a browser
  // refuses to hand a cross-origin answer to the page, and the app would see a network failure
  // instead of the refusal.
  const release = await holdRequests(page, 'home/provident/bind', route =>
    route.fulfill({ headers: { 'Access-Control-Allow-Origin': '*' }, json: { code: 3, message: '该账户已被他人绑定' } }),
  )
  const request = page.waitForRequest(/provident\/bind/)
  await linkAccount(page, '60120077')
  // The request has to be under way before the other page opens, otherwise the late answer would
  // not be tested.
  await request
  // A message opens another page meanwhile, over which this one says nothing.
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  const response = page.waitForResponse(/provident\/bind/)
  release()
  await response
  await page.waitForTimeout(300)
  await expect(page.getByRole('alert')).toHaveCount(0)
  await back(page)
  // The reason was held back while the page was covered and is shown on return. The account's data
  // can be read nevertheless.
  await expectToast(page, '该账户已被他人绑定')
  await expectText(page, '*暖舟 60120077')
  await tap(page, '个人贷款')
  await expectText(page, '暂无信息')
  await back(page)

  // The year in the form data selects the request to break: in 2026, those containing `jcnf=2025`
  // are aborted and the others reach the server.
  const lastYear = `jcnf=${new Date().getFullYear() - 1}`
  await page.route(endpoint('home/provident/getPaymentInfo'), route =>
    route.request().postData()?.includes(lastYear) ? route.abort() : route.continue(),
  )
  await tap(page, '我的缴存')
  await expect(buttonWith(page, '汇缴').first()).toBeVisible()
  await expect(button(page, '加载失败，点击重试')).toBeVisible()
  // The account was read but not linked, so its number must not be stored on the phone.
  expect(await stored(page, 'spcode')).toBeNull()
})
