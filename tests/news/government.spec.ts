/*
 * Covers the tab "政民互动": interviews with their transcripts, and drafts whose text comes from the
 * government's website. The tests reach these pages by tapping, except for the transcript, which
 * one test opens directly with lines of its own. `answerDraft` stands in for the website, so a
 * test can let it fail, answer nonsense or send scripts.
 */
import type { Page } from '@playwright/test'
import { button, enter, expect, front, buttonWith, tap, test, expectTitle, expectToast } from '../city'

const tapTab = (page: Page, name: string) => front(page).getByRole('tab', { name }).click()
/** The government's website answers with this text of a draft. */
const answerDraft = (page: Page, body: string, status = 200) =>
  page.route(/government\/api\.php.*op=cons/, route =>
    route.fulfill({ status, body, contentType: 'text/html; charset=utf-8', headers: { 'Access-Control-Allow-Origin': '*' } }),
  )

test('a resident reads an interview and its transcript', async ({ page }) => {
  await enter(page)
  await tapTab(page, '政民互动')
  await tap(page, '公交线网调整答疑')
  await expect(front(page).getByText('科长 温岚', { exact: true })).toBeVisible()
  await tap(page, '访谈实录')
  await expectTitle(page, '访谈实录')
  await expect(front(page).getByRole('article').filter({ hasText: '网友 晴天' })).toContainText('23路为什么绕行？')
})

test('the interviews load once the network is back', async ({ page, context }) => {
  await enter(page)
  await expect(front(page).getByRole('tab', { name: '政民互动' })).toBeVisible()
  // The page's file loads before the network fails.
  await tapTab(page, '政民互动')
  await tapTab(page, '推荐')
  await context.setOffline(true)
  await tapTab(page, '政民互动')
  await expect(button(page, '重试')).toBeVisible()
  await context.setOffline(false)
  // Nothing taps "重试" here: the list has to load by itself when the connection returns.
  await expect(button(page, '公交线网调整答疑')).toBeVisible()
})

test('an interview without a transcript shows a message, and a malformed line does not hide the others', async ({ page }) => {
  await enter(page)
  // The lines are handed over as a parameter of the page, so no server is involved.
  const open = (param: unknown) => page.evaluate(param => window.phone!.open('/pages/publish/InterviewRecord', { param }), param)
  await open(undefined)
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  await open([
    null,
    { realname: null, content: '下面请听众提问' },
    { realname: 5 },
    { realname: '主持人', content: '<b>大家好</b>' },
  ])
  // Three texts for four lines: `null` is dropped, a missing name or content is tolerated, 5
  // becomes text, and markup is shown literally.
  await expect(front(page).getByRole('article')).toContainText(['下面请听众提问', '5', '<b>大家好</b>'])
})

test('a draft shows its title while the site is down, and scripts in its text do not run', async ({ page }) => {
  await enter(page)
  await tapTab(page, '政民互动')
  await tapTab(page, '意见征集')
  await answerDraft(page, '<h1>502 Bad Gateway</h1>', 502)
  await buttonWith(page, '城市公园夜间开放规定').click()
  await expectToast(page, '请求接口失败')
  // Title and source appear although the website failed, so they can't depend on its answer.
  await expectTitle(page, '关于《城市公园夜间开放规定（征求意见稿）》公开征求意见的公告')
  await expect(front(page)).toContainText('来源：Quistel市司法局')
  await expect(front(page)).not.toContainText('502')

  await page.unrouteAll()
  // This answer has status 200 and is valid JSON, yet holds no text, so it must count as a failure
  // and offer a retry.
  await answerDraft(page, 'null')
  await tap(page, '重试')
  await expect(button(page, '重试')).toBeVisible()

  await page.unrouteAll()
  // Each of the three ways to run a script would create the global `hurt`. The tap below is what
  // would trigger the first one.
  await answerDraft(page, '<p onclick="hurt = 1">请提意见</p><img src="x" onerror="hurt = 1"><script>hurt = 1</script>')
  await tap(page, '重试')
  await front(page).getByText('请提意见').click()
  expect(await page.evaluate(() => 'hurt' in window)).toBe(false)
})
