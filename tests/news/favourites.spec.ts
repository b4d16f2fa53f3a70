/*
 * Tries to delete favourites with nothing ticked, with a refusing server and with a working one,
 * then checks that the list starts from its top again and still loads while scrolling.
 */
import { answer, button, enter, expect, follow, front, mainServer, row, tap, test, told } from '../city'

test('a resident deletes favourites, and the list begins anew', async ({ page }) => {
  await enter(page)
  await follow(page, 'pages/my/Collection')
  const titles = row(page, '收藏时间：')
  await expect(titles.first()).toContainText('澄湾步道')
  await tap(page, '编辑')
  const remove = button(page, '删除')
  await remove.click()
  await told(page, '请勾选删除数据！')

  // These ticks serve both attempts below: the selection has to outlive the refusal, because
  // nothing is ticked again before the second one.
  for (const place of [2, 0]) await front(page).getByRole('checkbox').nth(place).click()
  await answer(page, 'channal_articles/article/cancelCollect', { success: false, error_msg: '请稍后再试' })
  await remove.click()
  await told(page, '删除失败！')
  await page.unrouteAll()
  const sent = page.waitForRequest(`${mainServer}channal_articles/article/cancelCollect`)
  await remove.click()
  // One request carries both articles, with their ids joined by a comma.
  expect(new URLSearchParams((await sent).postData()!).get('article_id')).toBe('7100,7098')
  await told(page, '删除成功！')
  await expect(titles.first()).toContainText('航拍')
  await expect(async () => {
    await titles.last().scrollIntoViewIfNeeded()
    await expect(titles).toHaveCount(13, { timeout: 500 })
  }).toPass()
  await tap(page, '取消')
  await expect(front(page).getByRole('checkbox')).toHaveCount(0)
})
