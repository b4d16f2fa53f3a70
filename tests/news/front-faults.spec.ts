import { answer, button, enter, expect, front, silence, tap, test } from '../city'

/** What the servers and the network may do to the front page. */

test('a front page that lost the network is whole after another try', async ({ page }) => {
  for (const path of ['channal_articles/article/articleList', 'base/home/getApplicationByName']) await silence(page, path)
  await enter(page)
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  for (const shown of ['停车', 'Pictorn', '下一个视频']) await expect(button(page, shown)).toBeVisible()
})

test('an empty row among the entries leaves the front page standing', async ({ page }) => {
  const application = [null, { name: '停车', newPath: '' }]
  await answer(page, 'base/home/getApplicationByName', { success: true, data: [null, { name: 'Kestrun', application }] })
  await enter(page)
  await expect(front(page).getByText('停车', { exact: true })).toBeVisible()
  await expect(front(page).getByRole('article').first()).toBeVisible()
})
