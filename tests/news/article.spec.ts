/*
 * Opens articles and tests what readers do there: comment, reply, like, collect, delete and
 * listen. Most tests enter, open an article by its number, and then hold, lose or refuse the
 * answers of single endpoints to see what the app keeps and repeats. Fields of sent requests are
 * collected to tell whether something was really sent again or only reported as done. New comments
 * show only after the publishComments control has run and the article has been opened again.
 */
import type { Page } from '@playwright/test'
import {
  back,
  closeAlert,
  answer,
  button,
  closeAdvert,
  control,
  endpoint,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
  startPastAdvert,
  loseAnswers,
  loseAnswerOnce,
  newcomer,
  reachServer,
  buttonWith,
  failRequests,
  stored,
  tabBar,
  tap,
  tapTwice,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { signIn } from '../sign-in/steps'

/** Published comments show to all residents, so tests that publish some use different articles, or texts with the author's name. */

const COMMENTS = 'channal_articles/article/getComment'
const ADD = 'channal_articles/article/commentAdd'
const THANKS = '提交成功，请等待审核'

/**
 * Opens the article through the phone, as a new page even if the same article is open already.
 * Tests use this to see a freshly loaded list of comments. The parameters are passed to evaluate
 * because its function runs in the browser.
 */
async function openArticle(page: Page, number: number) {
  const param = { globalId: `qs-10-${number}`, channelId: 23965, articleType: 10 }
  await page.evaluate(param => window.phone!.open('/pages/publish/NewsDetail', { param }), param)
}

const field = (page: Page) => front(page).getByRole('textbox', { name: '评论' })
const comments = (page: Page) => front(page).locator('.comment-item')
/**
 * Matches any comment that contains the text, so texts need to be distinctive where the number of
 * matches counts.
 */
const comment = (page: Page, text: string) => comments(page).filter({ hasText: text })

/**
 * Replaces whatever the field held. It doesn't wait for the answer, so callers can check the field
 * or the toast while the request is still on its way.
 */
async function sendComment(page: Page, text: string) {
  await field(page).fill(text)
  await tap(page, '发送')
}

/** Enters, and waits for the last request of the tabs, which could notice the expired session before the article does. */
const enterSettled = async (page: Page) => (await Promise.all([enter(page), page.waitForResponse('**/my/wallet/getWallet*')]))[0]

/** Collects the fields of the requests that the app sends to an endpoint. */
function collectRequests(page: Page, action: string) {
  // The caller gets this same array and it goes on filling. Tests empty it with length = 0 or
  // splice to count from a certain moment on.
  const requests: Record<string, string>[] = []
  // Requests are noted when they are sent, so those that are later held, aborted or left without
  // an answer count too.
  page.on('request', request => {
    // Requests without a body carry their fields in the address, so the query is read in that
    // case.
    const { pathname, search } = new URL(request.url())
    if (pathname.endsWith(`/article/${action}`))
      requests.push(Object.fromEntries(new URLSearchParams(request.postData() ?? search)))
  })
  return requests
}

test('guests can read and share, and are asked to sign in for the rest', async ({ page }) => {
  // Collects from before the start, so that the empty list further down covers everything the
  // guest does.
  const shares = collectRequests(page, 'share')
  await startPastAdvert(page)
  await openArticle(page, 7100)
  await expectTitle(page, '澄湾步道今日开放，全长六公里')
  await expect(front(page).getByText('登录后查看评论')).toBeVisible()

  await tap(page, '分享')
  await tap(page, '微信好友')
  // Filled in before "发送" is tapped, as an empty field would lead to a request for text instead of
  // the sign-in question.
  await field(page).fill('真好')
  for (const name of ['发送', '收藏', '点赞 140']) {
    await tap(page, name)
    await expect(front(page)).toContainText('需先登录才能进行此操作')
    await tap(page, '取消')
  }
  expect(shares).toEqual([])
  await tap(page, '登录')
  await expect(button(page, '新用户注册')).toBeVisible()
  // Leaving the sign-in page must lead back to the article the guest was reading.
  await back(page)
  await expectTitle(page, '澄湾步道今日开放，全长六公里')
})

test('a comment shows after its review; a refused one stays in the field; authors can delete their own', async ({ page }) => {
  const { username } = await enter(page)
  await openArticle(page, 7096)
  await tap(page, '发送')
  await expectToast(page, '请输入评论内容')
  // Refused for its content, the comment has to stay in the field so that its author can change
  // it.
  await sendComment(page, '要票的加微信')
  await closeAlert(page, '您的评论含有敏感词')
  await expect(field(page)).toHaveValue('要票的加微信')
  await failRequests(page, ADD)
  await sendComment(page, '我们楼也装上了')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()

  // Collecting starts after the article has loaded, so the one request expected below is the
  // reload that follows a successful comment.
  const listRequests = collectRequests(page, 'getComment')
  // Sends the text that the failed attempt left in the field, this time with the Enter key.
  await field(page).press('Enter')
  await expectToast(page, THANKS)
  await expect(field(page)).toHaveValue('')
  await expect.poll(() => listRequests.length).toBe(1)
  await control(page, 'publishComments', { username })
  await openArticle(page, 7096)
  const own = comment(page, '我们楼也装上了')
  await expect(own.getByText('我', { exact: true })).toBeVisible()
  await expect(own.getByRole('button', { name: '回复' })).toHaveCount(0)

  // Forgets the earlier requests, so that only the reload after the deletion counts. It must be a
  // single request for page 1.
  listRequests.length = 0
  const remove = own.getByRole('button', { name: '删除' })
  // Cancelled the first time: the comment must still be there for the second tap to find its
  // button.
  await remove.click()
  await tap(page, '取消')
  await remove.click()
  await tap(page, '确定')
  await expectToast(page, '删除成功')
  await expect(own).toHaveCount(0)
  expect(listRequests.map(({ page }) => page)).toEqual(['1'])
})

test('a double tap on "发送" leaves the thanks for the comment', async ({ page }) => {
  await enter(page)
  await openArticle(page, 7096)
  await field(page).fill('两下也只发一条')
  // The first tap may already have emptied the field, and a second one could then replace the
  // thanks with the request to enter a comment.
  await tapTwice(button(page, '发送'), 400)
  await expect(page.getByRole('alert')).toHaveText(THANKS)
})

// Both interruptions run the given action and leave the app without an answer. untilReceived is a
// function declaration, so it can be used here although it stands further down.
for (const [fate, interrupt] of [
  ['whose answer got lost', (page: Page, act: () => Promise<void>) => loseAnswerOnce(page, ADD, act)],
  ['that was being sent when the phone died', untilReceived],
] as const)
  test(`a comment ${fate} is not duplicated after a restart`, async ({ page }) => {
    const { username } = await enter(page)
    // Comments are visible to all residents and stay on the server, so the user's name keeps these
    // texts apart from those of other runs.
    const [firstText, secondText] = [`${username}说一次就够`, `${username}再说一句`]
    const openAndSend = async (text: string) => {
      await openArticle(page, 7083)
      await sendComment(page, text)
      // An emptied field is the sign that the app regards the comment as sent, even if it
      // recognised it as one the server already has.
      await expect(field(page)).toHaveValue('')
    }
    await openArticle(page, 7083)
    await interrupt(page, () => sendComment(page, firstText))
    // Reloads before the routes are removed, so the old page can't send the comment again over the
    // restored connection.
    await page.reload()
    await page.unrouteAll()
    await closeAdvert(page)
    await expect(tabBar(page)).toBeVisible()
    // The reader repeats the comment because no answer ever came. The server has it already, so
    // only one copy may be published in the end.
    await openAndSend(firstText)
    await openAndSend(secondText)
    await control(page, 'publishComments', { username })
    await openArticle(page, 7083)
    // Looks for the second comment first: once it shows, the list has loaded, and a duplicate of
    // the first would show too.
    await expect(comment(page, secondText)).toHaveCount(1)
    await expect(comment(page, firstText)).toHaveCount(1)
  })

/** Waits until the server has received the comment that `act` sends. The app gets no answer. */
async function untilReceived(page: Page, act: () => Promise<void>) {
  // The request is passed on to the server but never answered to the page. The promise resolves
  // when the server has it, which is the moment when the phone "dies".
  const received = new Promise(resolve => page.route(endpoint(ADD), route => reachServer(route).then(resolve)))
  await act()
  await received
}

test('a comment whose answer got lost is not duplicated, although another article’s comment arrives meanwhile', async ({
  page,
}) => {
  const { username } = await enter(page)
  const sent = collectRequests(page, 'commentAdd')
  await openArticle(page, 7083)
  // Keeps the first comment on its way while the reader moves on to another article.
  const release = await holdRequests(page, ADD)
  await sendComment(page, `${username}先说`)
  // The request must be out before the next article opens, or it would not be the one that is
  // held.
  await expect.poll(() => sent.length).toBe(1)
  const param = JSON.stringify({ globalId: 'qs-10-7077', channelId: 23965, articleType: 10 })
  await openLink(page, `pages/publish/NewsDetail?param=${encodeURIComponent(param)}`)
  await expect(field(page)).toHaveValue('')
  // By now the first comment's request is already held, so it is the second comment whose answer
  // gets lost.
  await loseAnswers(page, ADD)
  await sendComment(page, `${username}再说`)
  await expectToast(page, '网络超时')
  // Set up before the release and awaited after it, so the first comment's answer has surely
  // arrived before the second is tried again.
  const arrived = page.waitForResponse(/commentAdd/)
  release()
  await arrived
  await page.unrouteAll()
  await tap(page, '发送')
  await expectToast(page, THANKS)
  // One request for each comment. The last tap on "发送" brought the thanks without a third request,
  // because the second comment had reached the server the first time.
  expect(sent).toHaveLength(2)
})

test('retrying a failed comment sends it, even if another phone has sent the same text before', async ({ page }) => {
  await enter(page)
  await openArticle(page, 7077)
  await sendComment(page, '顶')
  await expectToast(page, THANKS)
  // This phone forgets the comment, as if another one had sent it.
  await page.evaluate(() => {
    // Object.keys gives a fixed list of the keys, so removing entries during the loop skips none.
    for (const key of Object.keys(localStorage)) if (key.startsWith('resident.')) localStorage.removeItem(key)
  })
  await page.reload()
  await closeAdvert(page)
  await openArticle(page, 7077)
  // This attempt fails outright. The same text from before is on the server, though, and must not
  // be mistaken for it.
  await failRequests(page, ADD)
  await sendComment(page, '顶')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // Collects only from the retry on, so a length of 1 means that the comment was really sent and
  // not just taken for delivered.
  const sent = collectRequests(page, 'commentAdd')
  await tap(page, '发送')
  await expectToast(page, THANKS)
  expect(sent).toHaveLength(1)
})

test('a comment is sent while the reader’s own comments don’t load; after a lost answer the reader decides', async ({ page }) => {
  await enter(page)
  const sent = collectRequests(page, 'commentAdd')
  // Without the reader's own comments, the app can't find out whether a comment with a lost answer
  // has arrived.
  await answer(page, 'news/news/getUserComment', '', 500)
  await openArticle(page, 7077)
  await sendComment(page, '第一条')
  await expectToast(page, THANKS)
  // Fails just once, so the comment that is repeated later gets through.
  await page.route(endpoint(ADD), route => route.abort(), { times: 1 })
  await sendComment(page, '第二条')
  await expectToast(page, '网络超时')
  await tap(page, '发送')
  // Since the app can't tell, it asks the reader to check first. Going back keeps the text, and
  // only "再次评论" sends it again.
  await expect(page.getByRole('dialog')).toContainText('请先核对“我评论的”')
  await tap(page, '返回')
  await expect(field(page)).toHaveValue('第二条')
  await tap(page, '发送')
  await tap(page, '再次评论')
  await expect(field(page)).toHaveValue('')
  // The aborted attempt counts as well, hence the second text twice. The tap that only opened the
  // dialog sent nothing.
  expect(sent.map(({ content }) => content)).toEqual(['第一条', '第二条', '第二条'])
})

test('a half-written comment survives an expired session', async ({ page }) => {
  const { username, password } = await enter(page)
  await openArticle(page, 7081)
  // Waits for the comments before the session expires, so that sending is what notices it and not
  // the loading of the article.
  await expect(comments(page)).not.toHaveCount(0)
  await control(page, 'expire', { username })
  await sendComment(page, '写了半天的话')
  await signIn(page, username, password)
  await expect(field(page)).toHaveValue('写了半天的话')
  // The text is back in the field after the sign-in but was not sent by itself, so the reader taps
  // again.
  await tap(page, '发送')
  await expectToast(page, THANKS)
})

test('an article that was opened with an expired session shows after sign-in that it is a favourite', async ({ page }) => {
  const { username, password } = await enterSettled(page)
  await control(page, 'expire', { username })
  await openArticle(page, 7100)
  await signIn(page, username, password)
  // The article was first loaded without a valid session, so the state of the heart has to be
  // fetched anew after the sign-in.
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
})

test('on a slow network, comments and a favourite from before the session expired arrive after sign-in', async ({ page }) => {
  const { username, password } = await enterSettled(page)
  // The braces match both endpoints. The like is left out on purpose: its request goes through,
  // meets the expired session and brings up the sign-in.
  const release = await holdRequests(page, 'channal_articles/article/{getComment,setCollect}')
  await openArticle(page, 7081)
  await tap(page, '收藏')
  await control(page, 'expire', { username })
  await buttonWith(page, /^点赞/).first().click()
  await signIn(page, username, password)
  await expectTitle(page, '详情')
  // Only now are the requests from before the sign-in let through. Their results must still reach
  // the article.
  release()
  await expect(comments(page)).not.toHaveCount(0)
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
})

test('a guest’s half-written comment survives their sign-in', async ({ page }) => {
  const { username, password } = await newcomer(page, '13800000001')
  await startPastAdvert(page)
  await openArticle(page, 7081)
  await sendComment(page, '先写了再说')
  await tap(page, '去登录')
  await signIn(page, username, password)
  // Guests don't see comments, so their appearance shows that the article was loaded again for the
  // signed-in reader.
  await expect(comments(page)).not.toHaveCount(0)
  await expect(field(page)).toHaveValue('先写了再说')
  // One step back reaches the tabs, so no sign-in page is left underneath the article.
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})

test('an unanswered like, favourite or comment blocks nothing; a late answer keeps what was written since', async ({ page }) => {
  await enter(page)
  await openArticle(page, 7083)
  const release = await holdRequests(page, 'channal_articles/article/{setLike,setCollect,commentAdd}')
  await buttonWith(page, /^点赞/).first().click()
  await tap(page, '收藏')
  await sendComment(page, '真好')
  // Written while the first version is still being sent. The late answer may clear the field only
  // if it still held the text that was sent.
  await field(page).fill('真好，明天就去')
  // Opening and closing the share sheet shows that the three waiting requests don't block the
  // page.
  await tap(page, '分享')
  await tap(page, '取消')
  release()
  await expectToast(page, THANKS)
  await expect(field(page)).toHaveValue('真好，明天就去')
  for (const name of [/^点赞/, '收藏']) await expect(buttonWith(page, name).first()).toHaveAttribute('aria-pressed', 'true')
})

test('if the session has expired, sign-in does not cover a page that was opened after tapping the heart', async ({ page }) => {
  const { username } = await enter(page)
  await openArticle(page, 7081)
  await expect(comments(page)).not.toHaveCount(0)
  await control(page, 'expire', { username })
  // Holds the like, so that its answer about the expired session comes when another page is
  // already open.
  const release = await holdRequests(page, 'channal_articles/article/setLike')
  await buttonWith(page, /^点赞/).first().click()
  await openLink(page, 'pages/live/Index')
  await expectTitle(page, '直播间')
  release()
  // The removed token shows that the app has noticed the expired session. Checking the title
  // before that would prove nothing.
  await expect.poll(() => stored(page, 'jk_user_token')).toBeNull()
  await expectTitle(page, '直播间')
  await back(page)
  // The like was never accepted, so the heart has to go back. The next tap, now without a session,
  // asks for a sign-in.
  await expect(buttonWith(page, /^点赞/).first()).toHaveAttribute('aria-pressed', 'false')
  await buttonWith(page, /^点赞/).first().click()
  await tap(page, '去登录')
  await expect(button(page, '新用户注册')).toBeVisible()
})

test('a deleted comment disappears even if the answer was lost', async ({ page }) => {
  const { username } = await enter(page)
  await openArticle(page, 7092)
  await sendComment(page, '写错了地方')
  await expectToast(page, THANKS)
  await control(page, 'publishComments', { username })
  await openArticle(page, 7092)
  // Set only after the article has been opened again, so that just the answer to the deletion is
  // lost.
  await loseAnswers(page, 'channal_articles/article/delComment')
  const own = comment(page, '写错了地方')
  await own.getByRole('button', { name: '删除' }).click()
  await tap(page, '确定')
  await expect(own).toHaveCount(0)
})

test('a reply keeps its addressee when "发送" takes the focus, and after a refusal', async ({ page }) => {
  const replies = collectRequests(page, 'commentSecAdd')
  /** For each reply since the last call: whether it answers another reply. */
  const takeAddressed = () => replies.splice(0).map(({ rid }) => !!rid)
  await enter(page)
  await openArticle(page, 7074)
  await buttonWith(page, '查看全部14条回复').click()
  await expectTitle(page, '评论详情页')
  await comments(page).last().scrollIntoViewIfNeeded()
  // The comment that started the thread counts as an item too, followed by its 14 replies.
  await expect(comments(page)).toHaveCount(1 + 14)
  const reply = comment(page, '好呀，我穿红马甲。').getByRole('button', { name: '回复' })
  await reply.click()
  await expect(field(page)).toBeFocused()
  await expect(field(page)).toHaveAttribute('placeholder', '回复 竹影')
  // Tapping "发送" takes the focus from the field, which must not drop the addressee.
  await sendComment(page, '代开证明')
  await closeAlert(page, '敏感词')
  await sendComment(page, '我也去')
  await expectToast(page, THANKS)
  // The refused reply and the corrected one both name the reply they answer, so the refusal kept
  // the addressee as well.
  expect(takeAddressed()).toEqual([true, true])

  // A tap right after success would count as the second one of a double tap.
  await expect(page.getByRole('alert')).toHaveCount(0)
  await reply.click()
  // Leaving the field while it is empty gives up the addressee, so the next text goes to the
  // thread as a whole.
  await field(page).blur()
  await sendComment(page, '大家好')
  // Each poll takes the collected replies away. It sees [] until the request goes out and then
  // [false] once, which is enough as only one reply is sent.
  await expect.poll(takeAddressed).toEqual([false])
})

test('scripts in an article do not run, comments are plain text, and a malformed comment does not break the others', async ({
  page,
}) => {
  // Would change the page's title under the pointer if it became an element. The title is compared
  // at the end.
  const bold = '<b onmouseover="document.title=1">粗体</b>'
  // One entry is no comment at all, the other has a number as its text and null likes. The first
  // is left out and the second still shows, which with the valid comment makes the 2 expected
  // below.
  const malformed = [null, { id: 2, content: 4, like: null }]
  // Answers a reply that is not in the list, so there is no name to show after "回复".
  const orphan = { id: 4, nickname: '南风', rid: 9, reply: null, content: '谢谢' }
  const replies = { count: 2, data: [null, { id: 3, nickname: '回答', content: bold }, orphan] }
  const validComment = {
    id: 1,
    nickname: bold,
    content: bold,
    like: '2',
    headimgurl: 'javascript:alert(1)',
    sec_comments: replies,
  }
  await answer(page, COMMENTS, { success: true, data: [...malformed, validComment] })
  await enter(page)
  await openArticle(page, 7078)
  await expect(buttonWith(page, '回答：')).toContainText(bold)
  await expect(buttonWith(page, '回答：')).toContainText('南风回复：谢谢')
  await expect(comments(page)).toHaveCount(2)
  // Three places show the markup as text: the name and the text of the valid comment, and the text
  // of its first reply.
  await expect(front(page).getByText(bold)).toHaveCount(3)
  await expect(page.locator('iframe')).toHaveCount(0)
  expect(await page.title()).toBe('Morvane')
})

test('favourites and deletions in a thread show on the article below it', async ({ page }) => {
  const reply = { id: 5, nickname: '慢慢', content: '同意', like: 0 }
  const nameless = { id: 6, nickname: null, content: '我也是', like: 0 }
  const replies = { count: 2, data: [reply, nameless] }
  const ownComment = { id: 4, nickname: '禾音', content: '我先说一句', like: 0, is_me: 1, sec_comments: replies }
  await answer(page, COMMENTS, { success: true, data: [ownComment] })
  // The thread loads its comment from an endpoint of its own, so both must give the same one.
  await answer(page, 'channal_articles/article/getCommentDetail', { success: true, data: ownComment })
  await answer(page, 'channal_articles/article/delComment', { success: true })
  await enter(page)
  await openArticle(page, 7073)
  await buttonWith(page, '慢慢：').click()
  await expectTitle(page, '- 全部回复 -')
  await comment(page, '我也是').getByRole('button', { name: '回复' }).click()
  // An author without a name leaves the placeholder with nothing after the space, rather than the
  // word "null".
  await expect(field(page)).toHaveAttribute('placeholder', '回复 ')
  await tap(page, '收藏')
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')

  // Set before the deletion, because the article below then loads its list again and must find it
  // empty.
  await answer(page, COMMENTS, { success: true, data: [] })
  await tap(page, '删除')
  await tap(page, '确定')
  await expectToast(page, '删除成功')
  // Deleting the comment that the thread belongs to closes the thread and returns to the article.
  await expectTitle(page, '评论')
  await expect(comments(page)).toHaveCount(0)
  // The heart was tapped in the thread, and the article below must show it without being opened
  // again.
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
})

test('an article and its further comments can be retried after a network failure', async ({ page }) => {
  await enter(page)
  await failRequests(page, 'channal_articles/article/articleDetail')
  await openArticle(page, 7100)
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '重试')
  // The first page holds 10 comments.
  await expect(comments(page)).toHaveCount(10)

  await failRequests(page, COMMENTS)
  // Scrolling to the end asks for the second page, which fails. The first 10 stay, and the retry
  // adds 10 more to make 20.
  await comments(page).last().scrollIntoViewIfNeeded()
  const retry = button(page, '加载失败，点击重试')
  await expect(retry).toBeVisible()
  await page.unrouteAll()
  await retry.click()
  await expect(comments(page)).toHaveCount(20)
})

test('the audio button follows the player, also at the end of the recording', async ({ page }) => {
  await enter(page)
  await openArticle(page, 7100)
  const listen = button(page, '听文章')
  const expectPlaying = (isPlaying: boolean) => expect(listen).toHaveAttribute('aria-pressed', String(isPlaying))
  const player = front(page).locator('audio')
  // Makes the recording fail to load, after which the button must not stay pressed.
  await page.route(/spoken\.mp3/, route => route.abort())
  await listen.click()
  await expectToast(page, '网络错误！')
  await expectPlaying(false)
  await page.unrouteAll()

  await listen.click()
  await expectPlaying(true)
  // The duration is NaN until the player knows the recording, and NaN is not greater than 1, so
  // this waits until jumping is possible.
  await expect.poll(() => player.evaluate((audio: HTMLAudioElement) => audio.duration)).toBeGreaterThan(1)
  // Jumps to a tenth of a second before the end, so that the recording ends by itself as it would
  // for a listener.
  await player.evaluate((audio: HTMLAudioElement) => (audio.currentTime = audio.duration - 0.1))
  await expect.poll(() => player.evaluate((audio: HTMLAudioElement) => audio.ended)).toBe(true)
  await expectPlaying(false)
})
