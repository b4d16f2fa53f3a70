/*
 * Looks up social insurance as a resident, from the prefilled form through the menu of kinds to
 * the details. Besides the normal path, the tests check that a crafted `type` starts no request
 * and that failures end in the right place. A refusal returns to the menu with its reason, whereas
 * a request without an answer stays on the page and offers a retry.
 */
import {
  answer,
  back,
  expect,
  openLink,
  front,
  openHybrid,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { enterMyTab } from './steps'

test('a certified resident looks up each kind of insurance', async ({ page }) => {
  await enterMyTab(page, '13800000003')
  await tap(page, '社保')
  // Name and number appear masked, and the look-up must work with them unedited.
  await expect(front(page).getByPlaceholder('请输入姓名')).toHaveValue('*暖舟')
  await expect(front(page).getByPlaceholder('请输入身份证号')).toHaveValue('*****11988091700**')
  await tap(page, '查询')

  const kinds = {
    基础信息: '社会保障号：',
    养老保险: '社保卡号：',
    医疗保险: '单位缴纳：',
    失业保险: '缴纳月数：',
    工伤保险: '缴纳基数：',
    生育保险: '参保人姓名：',
  }
  for (const [kind, text] of Object.entries(kinds)) {
    await buttonWith(page, kind).click()
    // Basic information keeps its plain title; the others gain a suffix, as in 养老保险查询.
    await expectTitle(page, kind === '基础信息' ? kind : `${kind}查询`)
    await expect(front(page).getByText(text).first()).toBeVisible()
    // This resident has no paid months of maternity insurance.
    if (kind === '生育保险') await expect(front(page).getByText('缴纳月数：')).toHaveCount(0)
    await back(page)
  }
  await buttonWith(page, '医疗保险').click()
  await front(page).getByRole('tab', { name: '账户信息' }).click()
  await expect(front(page).getByText('账户余额：')).toBeVisible()
})

test('a link can’t choose the endpoint that the insurance page requests', async ({ page }) => {
  await enterMyTab(page)
  const requests: string[] = []
  page.on('request', request => request.method() === 'POST' && requests.push(request.url()))
  // Appended to `home/social/`, this would resolve to `home/water/info_new`, an endpoint of
  // another service.
  const type = 'info_new/../../water/info_new'
  await openLink(page, `pages/my/security-info.html?type=${encodeURIComponent(type)}`)
  // No link may open this page, so the app offers an update, as for a missing one.
  await expect(page.getByRole('dialog')).toContainText('请先更新版本')
  await tap(page, '暂不更新')
  // Opens the page from within the app, where the block on links doesn't apply, so the page itself
  // has to reject the value.
  await openHybrid(page, 'my/security-info', { type })
  await expectTitle(page, '社保查询')
  expect(requests.filter(address => address.includes('/home/'))).toEqual([])
})

test('a refused look-up says why and returns to the menu; one without an answer can be retried', async ({ page }) => {
  const CARD = 'login/front_user/getCard'
  await enterMyTab(page)
  await answer(page, CARD, { code: 1, message: '证件信息核对中' })
  await tap(page, '社保')
  await expectToast(page, '证件信息核对中')
  await page.unrouteAll()
  await tap(page, '重试')
  await tap(page, '查询')

  // The code is a string here and a number below; both must count as a refusal.
  await answer(page, 'home/social/injury', { code: '1', message: '参保系统维护中' })
  // Fills the tab that is hidden at first.
  await answer(page, 'home/social/change', { code: 1, message: '' })
  for (const [kind, reason] of [
    ['工伤保险', '查询失败，参保系统维护中'],
    ['医疗保险', '查询失败，'],
  ]) {
    await buttonWith(page, kind).click()
    await expectToast(page, reason)
    await expectTitle(page, '类型选择')
  }
  await page.unrouteAll()
  await failRequests(page, 'home/social/injury')
  await buttonWith(page, '工伤保险').click()
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // The null entry has to be skipped, and numbers must show like text.
  await answer(page, 'home/social/injury', { code: 0, user: { AAC003: 7 }, list: { list: [null, { JFNY: 202611 }] } })
  await tap(page, '重试')
  await expect(front(page).getByText('202611')).toBeVisible()
})
