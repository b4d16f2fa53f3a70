/*
 * Follows a care worker from the home page and from an identity number to the visits they can
 * start. The number leads to one of three results: the elder's planned visits, the choice of a
 * service for an unplanned visit, or the message that nobody was found. The second test goes
 * through them on one search page, returning to it in between, so its steps depend on the number
 * left in the field by earlier ones.
 */
import { copyOfElders } from '../../sandbox/areas/care/elders'
import { answer, back, button, enter, expect, front, buttonWith, tap, tabBar, test, expectTitle, expectToast } from '../city'
import { careWorker } from './visiting'

const elders = copyOfElders()
const idCardOf = (name: string) => elders.find(({ xm }) => xm === name)!.idCard

test('the home of care workers always opens on the schedule, and leads to the planned and the missed visits', async ({
  page,
}) => {
  await enter(page, careWorker)
  await tabBar(page).getByRole('button', { name: '我的' }).click()
  await tap(page, '智慧养老')
  await expectTitle(page, '居家服务')
  await buttonWith(page, '您有0条进行中的服务').click()
  await expectToast(page, '暂无进行中的服务')

  await tap(page, '开始服务')
  await tap(page, '从排班中查询')
  await expectTitle(page, '从排班中查询')
  await expect(button(page, '沈月娥')).toBeVisible()
  // Absence is checked after presence, here and below: on a list that is still loading, a count of
  // 0 would prove nothing.
  await expect(button(page, '孟春梅')).toHaveCount(0)
  await buttonWith(page, '默认排班').click()
  await front(page).getByText('过期排班').last().click()
  await tap(page, '确认')
  await expect(button(page, '孟春梅')).toBeVisible()
  await expect(button(page, '沈月娥')).toHaveCount(0)

  // Leaves the query page and then the care home, so that the home is opened anew and has to show
  // the schedule again.
  await back(page)
  await back(page)
  await tap(page, '智慧养老')
  await expect(button(page, '排班记录')).toHaveAttribute('aria-current', 'page')
})

test('an identity number leads to an elder’s planned visits, to an unplanned visit, or to the message that nobody was found', async ({
  page,
}) => {
  await enter(page, careWorker)
  // `finish`: minutes served this month. Any would open a dialog.
  await answer(page, 'zhyl/service/getServedTime', { error_code: 0, data: { finish: 0 } })
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/service/IdCardSearch'))
  const field = front(page).getByRole('textbox', { name: '身份证号码' })
  const search = async (number: string) => {
    await field.fill(number)
    await tap(page, '确定')
  }
  await tap(page, '确定')
  await expectToast(page, '请输入身份证号')
  // The first number has 18 digits, but its weighted sum is 299, which leaves 2 when divided by 11
  // and calls for X at the end instead of 2. The second has only 15 digits.
  for (const number of ['860181194412080022', '860181441208002']) {
    await search(number)
    await expectToast(page, '身份证号不合法')
  }

  await field.fill('')
  await field.click()
  for (const key of idCardOf('沈月娥')) await buttonWith(page, `${key}`).first().click()
  await expect(field).toHaveValue(idCardOf('沈月娥'))
  // The keypad has closed by itself after the last digit.
  await expect(button(page, '完成')).toHaveCount(0)
  // Puts the cursor before the number, where there is nothing to delete.
  await field.click({ position: { x: 5, y: 20 } })
  await tap(page, '删除')
  await expect(field).toHaveValue(idCardOf('沈月娥'))
  // With the keypad open, going back closes only the keypad: the next tap still finds the search
  // page.
  await back(page)
  await expect(button(page, '完成')).toHaveCount(0)
  await tap(page, '确定')
  await expectTitle(page, '从排班中查询')
  await expect(button(page, '沈月娥')).toBeVisible()
  await expect(button(page, '顾长松')).toHaveCount(0)

  await back(page)
  await search(idCardOf('严巧云'))
  await expectTitle(page, '选择服务')
  await expect(front(page).getByText('严巧云', { exact: true })).toBeVisible()

  await page.evaluate(() => window.phone!.open('/pages/oldage_care/service/IdCardSearch'))
  await search('860181199203140025')
  await expect(front(page).getByText('未筛选到老人信息')).toBeVisible()
  await button(page, '返回').last().click()
  await expect(field).toHaveValue('860181199203140025')
  // An empty array in place of an elder has to be understood as nobody found.
  await answer(page, 'zhyl/service/fromIdCard', { error_code: 0, data: [] })
  await tap(page, '确定')
  await expect(front(page).getByText('未筛选到老人信息')).toBeVisible()
  await back(page)

  await answer(page, 'zhyl/service/fromPlan', { success: false, error_code: 40000, error_msg: '系统维护中' })
  await tap(page, '确定')
  await expectToast(page, '系统维护中')
})
