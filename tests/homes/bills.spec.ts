/*
 * Water and gas bills and market prices are opened as residents see them, with attention to
 * answers that are late, refused or malformed. Where the outcome depends on the server's answer,
 * `answer` is set up before the page opens, and `page.unrouteAll()` returns to the real data.
 */
import {
  answer,
  back,
  button,
  holdRequests,
  enter,
  expect,
  framed,
  front,
  openHybrid,
  openLink,
  buttonWith,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'

test('certified residents can look up any water number', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'life_housekeeper/water_rate')
  // Each lookup replaces the number in the same form, so the three numbers run through one open
  // page: 2.5 is rejected as input, 7 isn't found, and the last one has no debt.
  const lookUp = async (code: string) => {
    await type(page, '请输入用户号', code)
    await tap(page, '查询')
  }
  await lookUp('2.5')
  await expectToast(page, '请输入数字!')
  await lookUp('7')
  await expectToast(page, '查询失败，未查询到该户号相关水费信息')
  await lookUp('20260600')
  await expect(front(page).getByText('您无未缴水费')).toBeVisible()
  await tap(page, '用水详情')
  await expectTitle(page, '用水列表')
})

/**
 * Codes and amounts may come as numbers or as strings. An empty amount means no debt, like '0',
 * but `null` makes the answer unusable, as does a page of HTML in place of data. Only the row with
 * 7 and 19.95 has something to pay.
 */
const cases = [
  { body: { code: 1 }, text: '查询失败，请修改户号绑定', canPay: false },
  { body: { code: 0, data: { code: '1', amount: '0', money: '0.00' } }, text: '您无未缴水费', canPay: false },
  { body: { code: 0, data: { code: '1', amount: '', money: '' } }, text: '您无未缴水费', canPay: false },
  { body: { code: '0', data: { code: '1', amount: 7, money: 19.95 } }, text: '请尽快前往缴费', canPay: true },
  { body: { code: 0, data: { code: '1', amount: null, money: null } }, text: '加载失败', canPay: false },
  { body: '<p>请登录无线网络</p>', text: '加载失败', canPay: false },
]

test('only a customer number with debts can pay for water, and an unusable answer counts as failed', async ({ page }) => {
  await enter(page)
  for (const { body, text, canPay } of cases) {
    await answer(page, 'home/water/arrears_new', body)
    await openHybrid(page, 'life_housekeeper/user_water_query', { code: '1' })
    await expect(front(page).getByText(text)).toBeVisible()
    // The text is awaited first, because a page that is still loading has no button either and
    // would pass the check for 0.
    await expect(button(page, '前往缴费')).toHaveCount(canPay ? 1 : 0)
    await page.unrouteAll()
  }
})

test('a late answer without a bill says nothing over another page', async ({ page }) => {
  await enter(page)
  await answer(page, 'home/water/arrears_new', { code: 1 })
  // The order of these two routes matters: the one registered last runs first, so it holds the
  // request and, on release, `fallback` hands it to the prepared answer.
  const release = await holdRequests(page, 'home/water/arrears_new', route => route.fallback())
  await openHybrid(page, 'life_housekeeper/user_water_query', { code: '1' })
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  const answered = page.waitForResponse(/arrears_new/)
  release()
  await answered
  // An alert would need a moment to appear, so checking at once would prove little. The message
  // belongs to the page below, where it is found after going back.
  await page.waitForTimeout(500)
  await expect(page.getByRole('alert')).toHaveCount(0)
  await back(page)
  await expect(front(page).getByText('查询失败，请修改户号绑定')).toBeVisible()
})

test('a gas debt of several months shows the total and each bill', async ({ page }) => {
  await enter(page)
  await answer(page, 'home/gas/getArrears', { code: 1 })
  await openHybrid(page, 'life_housekeeper/gas_query', { code: '300512' })
  await expectToast(page, '查询失败，请稍后再试')
  // The made-up refusal is removed before 重试, so that the second attempt gets the server's bills.
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(front(page).getByText('67.20元')).toBeVisible()
  await expect(front(page).getByText('126.30元')).toBeVisible()
  await expect(front(page).getByText('违约金')).toHaveCount(0)

  await tap(page, '用气详情')
  await expect(front(page).getByText('未缴费')).toHaveCount(2)
  await buttonWith(page, '用气量：24立方米').click()
  // The bills' months are not fixed here, so the pattern accepts any of them, such as 2026年03月.
  // The anchors require the whole text to match, and in the second pattern only the day, 08, is
  // given.
  await expect(front(page).getByText(/^\d{4}年\d\d月应缴总额$/)).toBeVisible()
  await expect(front(page).getByText(/^\d{4}年\d\d月08日$/)).toBeVisible()
  await expect(front(page).getByText('300512（苏**）')).toBeVisible()
})

test('residents can read the prices of the city’s markets, and those of the region', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'life_housekeeper/vegetable_list')
  // The name of the market also occurs in other buttons, or may do so, hence `first()`.
  await button(page, '石桥菜市场').first().click()
  await expect(front(page).getByText('番茄')).toBeVisible()
  await front(page).getByRole('tab', { name: '水产' }).click()
  await expect(front(page).getByText('58.20元/500克')).toBeVisible()
  await back(page)
  await tap(page, '石桥批发价')
  await expectTitle(page, '石桥批发价')
  // The region's prices are a page within a frame, so they are looked up through `framed`, unlike
  // those of the city's markets above.
  await expect(framed(page).getByText('上海青 每公斤2.60元')).toBeVisible()
})
