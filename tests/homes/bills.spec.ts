import { answer, back, button, enter, expect, framed, front, openHybrid, row, tap, test, titled, told, type } from '../city'

test('certified residents can look up any water number', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'life_housekeeper/water_rate')
  const look = async (code: string) => {
    await type(page, '请输入用户号', code)
    await tap(page, '查询')
  }
  await look('2.5')
  await told(page, '请输入数字!')
  await look('7')
  await told(page, '查询失败，未查询到该户号相关水费信息')
  await look('20260600')
  await expect(front(page).getByText('您无未缴水费')).toBeVisible()
  await tap(page, '用水详情')
  await titled(page, '用水列表')
})

const water = [
  { answered: { code: 1 }, shows: '查询失败，请修改户号绑定', pays: false },
  { answered: { code: 0, data: { code: '1', amount: '0', money: '0.00' } }, shows: '您无未缴水费', pays: false },
  { answered: { code: 0, data: { code: '1', amount: '', money: '' } }, shows: '您无未缴水费', pays: false },
  { answered: { code: '0', data: { code: '1', amount: 7, money: 19.95 } }, shows: '请尽快前往缴费', pays: true },
  { answered: { code: 0, data: { code: '1', amount: null, money: null } }, shows: '加载失败', pays: false },
  { answered: '<p>请登录无线网络</p>', shows: '加载失败', pays: false },
]

test('only numbers with debts are asked to pay for water, and a failed look-up can be repeated', async ({ page }) => {
  await enter(page)
  for (const { answered, shows, pays } of water) {
    await answer(page, 'home/water/arrears_new', answered)
    await openHybrid(page, 'life_housekeeper/user_water_query', { code: '1' })
    await expect(front(page).getByText(shows)).toBeVisible()
    await expect(button(page, '前往缴费')).toHaveCount(pays ? 1 : 0)
    await page.unrouteAll()
  }
})

test('a gas debt of several months shows the total and each bill', async ({ page }) => {
  await enter(page)
  await answer(page, 'home/gas/getArrears', { code: 1 })
  await openHybrid(page, 'life_housekeeper/gas_query', { code: '300512' })
  await told(page, '查询失败，请稍后再试')
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(front(page).getByText('67.20元')).toBeVisible()
  await expect(front(page).getByText('126.30元')).toBeVisible()
  await expect(front(page).getByText('违约金')).toHaveCount(0)

  await tap(page, '用气详情')
  await expect(front(page).getByText('未缴费')).toHaveCount(2)
  await row(page, '用气量：24立方米').click()
  await expect(front(page).getByText(/^\d{4}年\d\d月应缴总额$/)).toBeVisible()
  await expect(front(page).getByText(/^\d{4}年\d\d月08日$/)).toBeVisible()
  await expect(front(page).getByText('300512（苏**）')).toBeVisible()
})

test('the prices of the city’s markets show first, those of the region after a swipe', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'life_housekeeper/vegetable_list')
  await button(page, '石桥菜市场').first().click()
  await expect(front(page).getByText('番茄')).toBeVisible()
  await front(page).getByRole('tab', { name: '水产' }).click()
  await expect(front(page).getByText('58.20元/500克')).toBeVisible()
  await back(page)
  await tap(page, '石桥批发价')
  await titled(page, '石桥批发价')
  await expect(framed(page).getByText('上海青 每公斤2.60元')).toBeVisible()
})
