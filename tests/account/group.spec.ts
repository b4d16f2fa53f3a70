/*
 * Checks how the group of a cable TV account is chosen, on a workbench page that is loaded before
 * each test. A new account hands on the typed name, while a bound one sends an edit request and
 * stays on the page if the server refuses.
 */
import { alerted, answer, expect, front, tap, test, titled, told, type } from '../city'

test.beforeEach(({ page }) => page.goto('/tests/workbench/index.html?my/cable-tv&hybrid'))

test('a new account gets a group of its own name, as it was typed', async ({ page }) => {
  await tap(page, 'New account')
  await tap(page, '下一步')
  await alerted(page, '请输入自定义分组名称')
  await front(page).getByRole('radio', { name: '我家' }).click()
  // Typing alone moves the choice from 我家 to the custom group, and the leading space must survive.
  await type(page, '自定义分组名称', ' 奶奶家')
  await expect(front(page).getByRole('radio', { name: '自定义分组' })).toBeChecked()
  await tap(page, '下一步')
  await expect(front(page).locator('output')).toHaveText(' 奶奶家')
})

test('the group of a bound account changes once the server has agreed', async ({ page }) => {
  const EDIT = 'my/number/edit'
  await tap(page, 'Bound account')
  await front(page).getByRole('radio', { name: '亲戚' }).click()
  await answer(page, EDIT, { error_code: 40000, error_msg: '户号不存在' })
  await tap(page, '下一步')
  await told(page, '修改失败')
  await titled(page, '选择分组')

  await answer(page, EDIT, { error_code: 0 })
  const sent = page.waitForRequest(request => request.url().includes(EDIT))
  await tap(page, '下一步')
  // The fields travel in the query string, so the URL is enough to read them.
  const { searchParams } = new URL((await sent).url())
  expect([searchParams.get('group'), searchParams.get('id'), searchParams.get('code')]).toEqual(['亲威', '7', '20260418'])
  await titled(page, 'Cable TV')
})
