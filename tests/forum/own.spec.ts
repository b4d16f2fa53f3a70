/*
 * A resident's own lists are opened in the app, a row is acted on, and what remains of the list is
 * checked. Most tests sign in with `enter` and reach a list through `openHybrid`. Server answers
 * are replaced, failed or held back to stage refusals, races and changes made elsewhere. Such
 * routes stay in force until `page.unrouteAll()`, so it has to come before a step that needs the
 * server's real answer.
 */
import type { Page } from '@playwright/test'
import manifest from '../../package.json' with { type: 'json' }
import {
  answer,
  fillStore,
  back,
  button,
  holdRequests,
  endpoint,
  enter,
  expect,
  framed,
  front,
  newcomer,
  openHybrid,
  buttonWith,
  tap,
  tapFramed,
  test,
  expectTitle,
  expectToast,
} from '../city'

/** A resident's own posts, comments and favourites. */

/** In the store of a phone on which this version has already shown the hint how to delete a post. */
const hintShown = { old_wgtNew: manifest.version }

const rows = (page: Page) => front(page).locator('.own-row')

test('own posts load while scrolling; approved ones open; one that another phone has deleted can be removed', async ({
  page,
}) => {
  const requests: URLSearchParams[] = []
  // The listener is in place before the list opens, so that the request for its first page is
  // recorded too.
  page.on(
    'request',
    request => void (request.url().includes('getUserCard') && requests.push(new URL(request.url()).searchParams)),
  )
  await enter(page, '13800000001', hintShown)
  await openHybrid(page, 'my/post-1')
  await buttonWith(page, '转卖音乐会门票').click()
  await expectToast(page, '审核失败,不能查看帖子详情')
  // Newly loaded rows push the last row further down, so one scroll may not reach the end. The
  // short timeout makes a try fail quickly, and `toPass` then scrolls to the row that is last by
  // now.
  await expect(async () => {
    await rows(page).last().scrollIntoViewIfNeeded()
    await expect(front(page).getByText('没有更多数据了')).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(rows(page)).toHaveCount(10)
  // The first request asks for 8 rows without an `update_time`, the second for 3 with one. The
  // exact comparison also fails on a repeated first request or on a third one after the end of the
  // list.
  expect(requests.map(fields => [fields.get('page_cnt'), !!fields.get('update_time')])).toEqual([
    ['8', false],
    ['3', true],
  ])
  await buttonWith(page, '早市第一锅豆浆').click()
  await expect(framed(page).getByText('早市第一锅豆浆')).toBeVisible()
  await back(page)

  await front(page).getByRole('tab', { name: '审核中' }).click()
  await buttonWith(page, '今天的晚霞😍').click()
  await expectToast(page, '审核成功后,才能查看帖子详情')
  await page.route(endpoint('h5/Card/cardDel'), route => route.fulfill({ status: 500 }))
  // The locator is evaluated anew on each use, so both deletions act on the first row shown at
  // that time. The filter keeps it to the panel of the selected tab.
  const firstDelete = front(page).getByRole('tabpanel').filter({ visible: true }).getByRole('button', { name: '删除' }).first()
  const askToDelete = async () => {
    await firstDelete.focus()
    await firstDelete.click()
    await tap(page, '确定')
  }
  await askToDelete()
  await expectToast(page, '网络')
  await expect(buttonWith(page, '今天的晚霞😍')).toBeVisible()

  // Another phone has deleted the post.
  await page.unrouteAll()
  // The deletion is refused because the post isn't found, and the list no longer contains it
  // either. The resident's wish is fulfilled all the same, so 删除成功 is expected here, unlike after
  // the plain failure above.
  await answer(page, 'h5/Card/cardDel', { error_code: 5, error_msg: '没有找到这条帖子' })
  await answer(page, 'card/card/getUserCard', { success: true, data: [] })
  await askToDelete()
  await expectToast(page, '删除成功')
  await expect(buttonWith(page, '今天的晚霞😍')).toHaveCount(0)
})

test('a deleted post leaves the list, even if that was reloaded during the deletion', async ({ page }) => {
  await enter(page, '13800000001', hintShown)
  await openHybrid(page, 'my/post-1')
  const firstPost = buttonWith(page, '青石巷的桂花开了')
  await expect(firstPost).toBeVisible()
  const release = await holdRequests(page, 'h5/Card/cardDel')
  await button(page, '删除').first().focus()
  await button(page, '删除').first().click()
  await tap(page, '确定')
  // A message opens its page over the list, which reloads when that closes.
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  await expectTitle(page, '服务通知')
  // Waiting for the response starts together with the way back. Started afterwards, it could miss
  // a fast reload.
  await Promise.all([page.waitForResponse(/getUserCard/), back(page)])
  // The reloaded list must be complete while the deletion is still held. Otherwise the row might
  // vanish through the reload, and the race would not be tested.
  await expect(front(page).locator('[aria-busy=false] .own-row').first()).toBeVisible()
  release()
  await expectToast(page, '删除成功')
  await expect(firstPost).toHaveCount(0)
})

test('own comments link to their post or article; malformed rows and refusals do not break the list', async ({ page }) => {
  const { username } = await enter(page)
  // The first row has neither an article nor a path to open. Its content must show the tag as text
  // and `&#128512;` as 😀, while the title stays `&lt;b&gt;` as written. Its date becomes 02/01星期三.
  // The second row has no date at all.
  const comments = [
    { content: '<img src=x>&#128512;', update_time: '2017-02-01 09:00', article_id: '', title: '&lt;b&gt;', path: '' },
    { content: '没有日期', update_time: '', article_id: 5 },
  ]
  await answer(page, 'card/card/getUserComment', { success: true, data: comments })
  await answer(page, 'news/news/getUserComment', { success: false, error_msg: '评论正在整理' })
  await openHybrid(page, 'my/comment-1')
  await expect(buttonWith(page, '<img src=x>😀')).toContainText('02/01星期三')
  await expect(buttonWith(page, '<img src=x>😀')).toContainText('&lt;b&gt;')
  await buttonWith(page, '<img src=x>😀').click()
  // Tapping the row without a target must leave the list open.
  await expectTitle(page, '我评论的')
  await front(page).getByRole('tab', { name: '新闻' }).click()
  await expectToast(page, '评论正在整理')
  await page.unrouteAll()
  await tap(page, '重试')
  await buttonWith(page, '住了十年').first().click()
  await expect(button(page, '分享')).toBeVisible()
  await back(page)

  await openHybrid(page, 'my/comment-1')
  await buttonWith(page, '带上厚袜子😀').click()
  await expect(framed(page).getByText('茶山上的露营地')).toBeVisible()
  // All tests share the post.
  const text = `${username}还要带热水`
  await framed(page).getByLabel('评论', { exact: true }).fill(text)
  await framed(page).getByLabel('评论', { exact: true }).press('Enter')
  await expect(framed(page).getByText(text)).toBeVisible()
  await back(page)
  // The list was first shown before this comment existed, so it has to be brought up to date on
  // the return.
  await expect(buttonWith(page, text)).toBeVisible()
})

test('a favourite leaves the list when it is removed on the page of the post', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'my/collect_index')
  const favourites = front(page).frameLocator('iframe[src*=hot_list]').locator('article')
  await expect(favourites).toHaveCount(3)
  await favourites.first().getByRole('link').click()
  await tapFramed(page, '已收藏')
  // `exact` matters: 已收藏 contains 收藏, so a looser match would succeed before the favourite is
  // removed.
  await expect(framed(page).getByRole('button', { name: '收藏', exact: true })).toBeVisible()
  await back(page)
  await expect(favourites).toHaveCount(2)
})

test('a post can be removed from the favourites, and stays there after a refusal', async ({ page }) => {
  const { user_token, uid } = await newcomer(page, '13800000001')
  // This test doesn't sign in through `enter`, so the token and the id are put in the store before
  // the page opens.
  await fillStore(page, { jk_user_token: user_token, jk_user_id: String(uid) })
  // The app has no page with this list, so the workbench shows it.
  await page.goto('/tests/workbench/index.html?Favourites&hybrid')
  await expect(rows(page)).toHaveCount(5)
  const removeFirst = async () => {
    await button(page, '取消 收藏').first().focus()
    await button(page, '取消 收藏').first().click()
    await expect(page.getByRole('dialog', { name: '取消收藏' })).toContainText('确认取消收藏该条帖子吗？')
    await tap(page, '确定')
  }
  await answer(page, 'h5/Card/collect', { error_code: 5, error_msg: '稍后再试' })
  await removeFirst()
  await expectToast(page, '操作失败')
  // The toast alone doesn't prove that the row is still there; the same five must remain for the
  // second try to leave four.
  await expect(rows(page)).toHaveCount(5)
  await page.unrouteAll()
  await removeFirst()
  await expect(rows(page)).toHaveCount(4)
})
