/*
 * Voice and video posts are published through the forum's form, then looked up where residents
 * would see them. A typical run goes through `startPost`, `type`, `pickTopic` and `record` to a
 * tap on 发布, whose toast tells the outcome, and ends with `posts`. Failures are staged by routes
 * and by `control`, and have to be set up before the tap that sends the request. Generated
 * usernames in the texts tell a test's posts from others in the forum.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import manifest from '../../package.json' with { type: 'json' }
import config from '../../playwright.config'
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  endpoint,
  enter,
  expect,
  framed,
  front,
  holdRequests,
  startPastAdvert,
  loseAnswers,
  newcomer,
  openHybrid,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { signIn } from '../sign-in/steps'

const { launchOptions } = config.use!
// Launch options given here replace those of the configuration, so its options and arguments are
// spread in again. The added argument makes Chromium supply an artificial microphone and camera,
// so recording needs no hardware.
test.use({
  permissions: ['microphone', 'camera'],
  launchOptions: { ...launchOptions, args: [...launchOptions!.args!, '--use-fake-device-for-media-stream'] },
})

/** Stored on phones on which this version has already shown its hint on how to delete a post. */
const hintShown = { old_wgtNew: manifest.version }

const TEXT = '别憋着，说点什么吧'
const DESCRIPTION = '请输入视频描述'

async function toForum(page: Page) {
  await tabBar(page).getByRole('button', { name: '爱生活' }).click()
  await page.getByRole('tab', { name: 'Pictorn' }).click()
}

/** Opens the page for a new post by its button in the forum. */
async function startPost(page: Page, name: string) {
  await toForum(page)
  await tapFramed(page, name)
}

async function pickTopic(page: Page, topic: string) {
  await tap(page, '#添加标签')
  await tapFramed(page, topic)
  // Waiting for the topic on the form ensures that the choice is done before the caller goes on.
  await expect(button(page, topic)).toBeVisible()
}

async function record(page: Page, seconds = 1) {
  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible()
  // The timer must have left the values below `seconds`: 1 gives `0[0-0]`, which waits for
  // 00:00:01, and 2 gives `0[0-1]`, which waits for 00:00:02. The upper end of the range has to be
  // a single digit, so `seconds` may be 1 to 10.
  await expect(front(page).getByRole('timer')).not.toHaveText(new RegExp(`00:00:0[0-${seconds - 1}]`))
  await tap(page, '结束录制')
  await expect(button(page, '播放录音')).toBeVisible()
}

const posts = (page: Page, text: string) => framed(page).locator('article', { hasText: text })

test('a resident publishes a voice post after a review; markup in its text stays text', async ({ page }) => {
  const { username } = await enter(page, '13800000002')
  // The text mixes a tag, an emoji and a literal `&#60;`. Shown to residents, it must read exactly
  // like this: no bold type, and no `<` in place of the reference.
  const text = `<b>早安</b>😀 &#60; ${username}`
  await startPost(page, '发语音')
  await expectTitle(page, '发贴')
  await tap(page, '发布')
  await expectToast(page, '内容不能为空')
  await type(page, TEXT, text)
  await tap(page, '发布')
  await expectToast(page, '请选择标签')
  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible()
  await pickTopic(page, '#湖边')
  // The recording is still running here. It counts as missing until it has been stopped, so
  // publishing is refused.
  await tap(page, '发布')
  await expectToast(page, '请录制音频')
  await tap(page, '结束录制')
  await tap(page, '播放录音')
  await expect(front(page).getByRole('slider')).not.toHaveValue('0')
  await tap(page, '删除录音')
  await expect(front(page).getByRole('timer')).toHaveText('00:00:00')
  await record(page, 2)

  // The wait is set up before the tap and read only after the toast, so the request can't slip by.
  const sent = page.waitForRequest(/cardAdd/)
  await tap(page, '发布')
  await expectToast(page, '发布成功')
  const fields = Object.fromEntries(new URLSearchParams((await sent).postData()!))
  // Only the emoji is turned into a numeric reference for sending. The tag and the typed `&#60;`
  // go out unchanged.
  expect(fields).toMatchObject({ content: `<b>早安</b>&#128512; &#60; ${username}`, type: '301', card_type: '2' })
  // Two seconds were recorded, and the lower limit leaves some tolerance. The upper limit would
  // catch a duration in the wrong unit, such as 2000 for milliseconds.
  expect(Number(fields.duration)).toBeGreaterThan(1.5)
  expect(Number(fields.duration)).toBeLessThan(60)

  // The author already sees the post while it is under review. The `review` call then changes its
  // state, which the list of own posts shows as 审核成功.
  await expect(posts(page, text)).toContainText('审核中')
  await control(page, 'review', { username })
  await tabBar(page).getByRole('button', { name: '政服务' }).click()
  await buttonWith(page, '我的帖子').click()
  // `enter` got no `hintShown` in this test, so the hint on deleting appears and has to be closed
  // first.
  await tap(page, '我知道了')
  await expect(buttonWith(page, text)).toContainText('审核成功')
  await buttonWith(page, text).click()
  await expect(framed(page).locator('article')).toContainText(text)
  await framed(page).getByPlaceholder('说说你的看法').fill('<i>自己</i>顶一下😀')
  await tapFramed(page, '发送')
  await expect(framed(page).getByText('<i>自己</i>顶一下😀')).toBeVisible()
  await back(page)

  await openHybrid(page, 'my/comment-1')
  await expect(buttonWith(page, '<i>自己</i>顶一下😀')).toContainText(text)
  await openHybrid(page, 'index/main_search_list', { type: 2, searchWord: username })
  await expect(buttonWith(page, text)).toBeVisible()

  await openHybrid(page, 'my/post-1')
  await button(page, '删除').focus()
  await tap(page, '删除')
  await expect(page.getByRole('dialog', { name: '删除确认' })).toContainText('确认删除该条帖子吗？')
  await tap(page, '确定')
  await expectToast(page, '删除成功')
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
})

test('a post that is started under a topic needs no choice of one; a lost answer does not duplicate it', async ({ page }) => {
  const { username } = await enter(page, '13800000002', hintShown)
  await toForum(page)
  await tapFramed(page, '#夜市')
  await tapFramed(page, '发语音')
  // The form took over the topic from which it was opened, so it must not offer the choice again.
  await expect(button(page, '#添加标签')).toHaveCount(0)
  await type(page, TEXT, `夜市 ${username}`)
  await record(page)

  await failRequests(page, 'h5/Manage/audioUpload')
  await tap(page, '发布')
  await expectToast(page, '音频文件上传失败，请稍后重试')
  await page.unrouteAll()
  // The post gets stored although the app receives no answer. 发布成功 can then only be right if the
  // app finds the post by other means, and the count of 1 below rules out that it was sent twice.
  await loseAnswers(page, 'h5/Card/cardAdd')
  await tap(page, '发布')
  await expectToast(page, '发布成功')
  await expect(posts(page, username)).toHaveCount(1)
  await expect(posts(page, username)).toContainText('#夜市')

  await tabBar(page).getByRole('button', { name: '政服务' }).click()
  await buttonWith(page, '我的帖子').click()
  await front(page).getByRole('tab', { name: '审核中' }).click()
  await button(page, '删除').focus()
  await tap(page, '删除')
  await tap(page, '确定')
  await expectToast(page, '删除成功')
  await back(page)
  await tabBar(page).getByRole('button', { name: '爱生活' }).click()
  // Another resident's post shows that the list has loaded. Without this, the count of 0 below
  // would also hold for a list that is still empty.
  await expect(posts(page, '一勺糖').first()).toBeVisible()
  await expect(posts(page, username)).toHaveCount(0)
})

/** Fills the form for a voice post, but records nothing. */
async function fillForm(page: Page, text: string) {
  await toForum(page)
  await tapFramed(page, '#夜市')
  await tapFramed(page, '发语音')
  await type(page, TEXT, text)
}

test('a changed post can replace the first one, whose answer got lost', async ({ page }) => {
  const { username } = await enter(page, '13800000002')
  await fillForm(page, `早安 ${username}`)
  await record(page)
  await loseAnswers(page, 'h5/Card/cardAdd')
  // Playwright runs the route registered last first. This one makes the list of own posts fail as
  // soon as the post is sent, then `fallback` passes the request on to the route from
  // `loseAnswers`. Failing the list any earlier would also hit requests made before publishing.
  await page.route(endpoint('h5/Card/cardAdd'), async route => {
    await failRequests(page, 'card/card/getUserCard')
    await route.fallback()
  })
  await tap(page, '发布')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  const deleted: string[] = []
  // Recording starts after the first attempt, so the array holds deletions requested while the
  // post is being replaced.
  page.on('request', request => request.url().includes('cardDel') && deleted.push(request.url()))
  await type(page, TEXT, `加微信 ${username}`)
  await tap(page, '发布')
  await expect(page.getByRole('dialog')).toContainText('刚才的帖子已经发布，内容是修改前的')
  await tap(page, '替换')
  await expectToast(page, '发布失败：内容含有敏感词')
  // The replacement was refused for its words, so deleting the first post by now would have left
  // the resident with none. Only the accepted text may take its place, which leaves one post with
  // 晚安.
  expect(deleted, 'the first post stays until another one has replaced it').toEqual([])
  await type(page, TEXT, `晚安 ${username}`)
  await tap(page, '发布')
  await expectToast(page, '发布成功')
  await expect(posts(page, username)).toHaveCount(1)
  await expect(posts(page, username)).toContainText('晚安')
})

test('another phone’s post is not mistaken for the unanswered one, and a refusal shows its reason', async ({ page }) => {
  const { username } = await enter(page, '13800000002')
  await fillForm(page, `加微信 ${username}`)
  await record(page)
  await tap(page, '发布')
  await expectToast(page, '发布失败：内容含有敏感词')
  await type(page, TEXT, `早安 ${username}`)
  // The request is aborted, so this post is never stored. At the same moment a different post
  // turns up in the resident's list. Its being new must not be enough to report success: the title
  // differs, so the app has to report the timeout and keep text and recording.
  await page.route(endpoint('h5/Card/cardAdd'), async route => {
    await answer(page, 'card/card/getUserCard', { success: true, data: [{ article_id: 990001, title: '另一部手机' }] })
    await route.abort()
  })
  await tap(page, '发布')
  await expectToast(page, '网络超时')
  await expect(front(page).getByPlaceholder(TEXT)).toHaveValue(`早安 ${username}`)
  await expect(button(page, '播放录音')).toBeVisible()
})

test('leaving during the upload needs a confirmation; an upload that fails meanwhile says so afterwards', async ({ page }) => {
  const { username } = await enter(page, '13800000002')
  await fillForm(page, `早安 ${username}`)
  await record(page)
  // The third argument decides what happens to the held request on release: here it is aborted, so
  // that `fail()` makes the upload break off at a chosen moment.
  const fail = await holdRequests(page, 'h5/Manage/audioUpload', route => route.abort())
  await tap(page, '发布')
  const progress = page.getByRole('status')
  await expect(progress).toHaveText('正在上传录音...')
  await back(page)
  await tap(page, '继续发布')
  await expect(progress).toHaveText('正在上传录音...')
  await back(page)
  // The upload fails while the question whether to leave is still open. The event is awaited from
  // before `fail()`, because it may follow at once.
  const failed = page.waitForEvent('requestfailed', request => request.url().includes('audioUpload'))
  fail()
  await failed
  // Longer than a toast shows.
  await page.waitForTimeout(2500)
  await tap(page, '继续发布')
  // A toast shown behind the question would be gone after the wait above. Seeing it now proves
  // that the message was kept until the resident chose to go on.
  await expectToast(page, '音频文件上传失败，请稍后重试')

  await page.unrouteAll()
  const release = await holdRequests(page, 'h5/Manage/audioUpload')
  await tap(page, '发布')
  await expect(progress).toHaveText('正在上传录音...')
  await back(page)
  await tap(page, '离开')
  // The upload may finish only after the resident has left. It must not be followed by a post, nor
  // may its progress message stay on the screen.
  release()
  await expect(posts(page, '一勺糖').first()).toBeVisible()
  await expect(progress).toHaveCount(0)
  await expect(posts(page, username)).toHaveCount(0)
})

test('a session that expires during writing keeps text and recording; an expired one leads to sign-in at once', async ({
  page,
}) => {
  const { username, password } = await enter(page, '13800000002')
  await startPost(page, '发语音')
  await type(page, TEXT, `早安 ${username}`)
  await pickTopic(page, '#湖边')
  await record(page)
  // The session ends on the server while the form is filled in, so the app learns of it only from
  // the refusal of its next request.
  await control(page, 'expire', { username })
  await tap(page, '发布')
  await expectToast(page, '登录已过期，请重新登录')
  await signIn(page, username, password)
  await expect(front(page).getByPlaceholder(TEXT)).toHaveValue(`早安 ${username}`)
  await expect(button(page, '播放录音')).toBeVisible()
  await tap(page, '发布')
  await expectToast(page, '发布成功')
  // The server's page below has got the new session: it shows the resident what is under review.
  await expect(posts(page, username)).toContainText('审核中')
  // With the session expired before the form opens, sign-in must appear without a tap on 发布, so
  // that nobody writes a post first.
  await control(page, 'expire', { username })
  await tapFramed(page, '发语音')
  await expect(button(page, '登录')).toBeVisible()
})

test('sign-in does not open over the forum once the resident has left the new post', async ({ page }) => {
  // The wallet's answer is awaited so that this request is no longer under way when the session is
  // ended below. A late refusal of it could otherwise open sign-in by itself.
  const [{ username }] = await Promise.all([enter(page), page.waitForResponse('**/my/wallet/getWallet*')])
  await toForum(page)
  await expect(posts(page, '一勺糖').first()).toBeVisible()
  await control(page, 'expire', { username })
  const release = await holdRequests(page, 'card/card/getUserCard')
  await tapFramed(page, '发语音')
  await expectTitle(page, '发贴')
  await back(page)
  const refused = page.waitForResponse(/getUserCard/)
  release()
  await refused
  // That something does not open can't be awaited, so the app gets a second to react to the
  // refusal. The same button afterwards shows that sign-in does open while the form is in front.
  await page.waitForTimeout(1000)
  await expect(tabBar(page)).toBeVisible()
  await tapFramed(page, '发语音')
  await expect(button(page, '登录')).toBeVisible()
})

test('a guest on an iPhone keeps the recording when sign-in opens late', async ({ page }) => {
  // Init scripts run on each page load before the page's own code. `??=` sets the system only if
  // no value is stored yet, so a later load keeps what is there.
  await page.addInitScript(() => (sessionStorage.phone ??= '{"system":"ios"}'))
  const { username, password } = await newcomer(page, '13800000002')
  await startPastAdvert(page)
  const release = await holdRequests(page, 'card/card/getUserCard')
  await startPost(page, '发语音')
  await record(page)
  // The held answer is let through only now, so sign-in opens over a form that already has a
  // recording.
  release()
  await signIn(page, username, password)
  await expect(button(page, '播放录音')).toBeVisible()
})

test('a denied microphone is explained and can be allowed later; recording stops when the page closes', async ({ page }) => {
  await enter(page)
  // The handle refers to the live array within the page, so tracks captured later are in it when
  // it is read at the end. It would be lost if the page were loaded anew.
  const recordedTracks = await page.evaluateHandle(() => {
    const tracks: MediaStreamTrack[] = []
    const { mediaDevices } = navigator
    // `getUserMedia` has to stay bound to its object, since browsers reject a call without it.
    const capture = mediaDevices.getUserMedia.bind(mediaDevices)
    mediaDevices.getUserMedia = async constraints => {
      const stream = await capture(constraints)
      tracks.push(...stream.getTracks())
      return stream
    }
    return tracks
  })
  await page.evaluate(() => window.phone!.permit('microphone', 'denied'))
  await startPost(page, '发语音')
  await tap(page, '开始录制')
  await expect(page.getByRole('dialog')).toContainText('应用录音权限未开启,请在设置中开启')
  await tap(page, '取消')
  await page.evaluate(() => window.phone!.permit('microphone', 'granted'))
  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible()
  await back(page)
  await expect(button(page, '结束录制')).toHaveCount(0)
  // Exactly one track is expected: the denied attempt must not have captured any, and closing the
  // page must have stopped the one from the second attempt.
  expect(await recordedTracks.evaluate(tracks => tracks.map(({ readyState }) => readyState))).toEqual(['ended'])
})

/** A video file that claims this duration in its header. */
function videoFile(seconds: number) {
  const film = readFileSync(new URL('../../sandbox/areas/news/city/platform/upload/news/market-dusk.webm', import.meta.url))
  // The duration is written in milliseconds right after these three bytes: 15.2 seconds become
  // 15200. The double overwrites eight bytes, so the file keeps its length. The film has to
  // contain the sequence, since `indexOf` would otherwise return -1 and the write would start at
  // offset 2. Each call reads the file afresh, so no changed buffer is shared.
  const durationAt = film.indexOf(Buffer.from([0x44, 0x89, 0x88]))
  film.writeDoubleBE(seconds * 1000, durationAt + 3)
  return { name: 'film.webm', mimeType: 'video/webm', buffer: film }
}

async function chooseVideo(page: Page, seconds: number) {
  // The tap on 传视频 opens the file chooser directly, so the wait for it must already be running.
  const [album] = await Promise.all([page.waitForEvent('filechooser'), startPost(page, '传视频')])
  await album.setFiles(videoFile(seconds))
}

test('a video upload survives network failures, and the form survives a refusal', async ({ page }) => {
  const { username } = await enter(page, '13800000002')
  const signatures: string[] = []
  page.on('request', request => void (request.url().includes('h5/video/signature') && signatures.push(request.url())))
  // Counts as 15 seconds, because cameras stop slightly late.
  await chooseVideo(page, 15.2)
  await tap(page, '发布')
  await expectToast(page, '请输入视频描述')
  await type(page, DESCRIPTION, `收摊😀 ${username}`)
  await tap(page, '发布')
  await expectToast(page, '请选择选属标签')
  await pickTopic(page, '#夜市')

  await control(page, 'videos')
  await tap(page, '发布')
  await expectToast(page, '发布失败')
  await expect(front(page).getByPlaceholder(DESCRIPTION)).toHaveValue(`收摊😀 ${username}`)

  await control(page, 'company', { path: 'phone/videos/piece', lost: '1', times: '2' })
  // The wait at the end of the upload gives the check below time to see 100.00% before the success
  // message.
  await control(page, 'company', { path: 'phone/videos/end', wait: '1500' })
  const sent = page.waitForRequest(/videoAdd/)
  await tap(page, '发布')
  await expect(page.getByText('正在上传,已上传100.00%')).toBeVisible({ timeout: 10_000 })
  await expectToast(page, '发布成功')
  // The app asks for a new one after each failed try. Browsers may retry by themselves, so there can be more.
  expect(signatures.length).toBeGreaterThan(2)
  const fields = Object.fromEntries(new URLSearchParams((await sent).postData()!))
  expect(fields).toMatchObject({ video_name: 'film.webm', cover_name: 'cover.jpg', desc: `收摊😀 ${username}`, card_type: '303' })
  // Browsers resolve names under `localhost` themselves, but this request is sent from Node, where
  // that depends on the system. It therefore goes to the loopback address and names the intended
  // host in its header.
  const cover = await page.request.get(fields.cover_url.replace('city.localhost', '127.0.0.1'), {
    headers: { Host: 'city.localhost' },
  })
  expect([...(await cover.body()).subarray(0, 2)]).toEqual([0xff, 0xd8])

  await expect(posts(page, username)).toContainText('审核中')
  await openHybrid(page, 'my/publish_index')
  await front(page).getByRole('tab', { name: '小视频' }).click()
  const videos = front(page).frameLocator('iframe[src*=small_video_list]')
  await expect(videos.locator('article', { hasText: username }).locator('video')).toBeVisible()
})

test('a video of over 15 seconds is refused; buttons open the camera, and the album if it didn’t open by itself', async ({
  page,
}) => {
  await enter(page)
  await startPost(page, '拍视频')
  await expect(front(page).getByText('拍一段15秒以内的视频')).toBeVisible()
  const [camera] = await Promise.all([page.waitForEvent('filechooser'), tap(page, '拍摄视频')])
  await camera.setFiles(videoFile(22))
  await closeAlert(page, '只能上传时长小于15秒的视频')
  await expect(button(page, '拍摄视频')).toBeVisible()
  await back(page)
  // 16 seconds are too long, whereas the 15.2 of the previous test pass. After this refusal the
  // forum is in front again, while the camera's form above stayed open.
  await chooseVideo(page, 16)
  await closeAlert(page, '只能上传时长小于15秒的视频')
  await expect(tabBar(page)).toBeVisible()

  /** Browsers open the album only while this is `true`: for a moment after a tap. */
  const setActive = (isActive: boolean) =>
    page.evaluate(value => Object.defineProperty(navigator, 'userActivation', { value, configurable: true }) && undefined, {
      isActive,
    })
  await setActive(false)
  await tapFramed(page, '传视频')
  await expect(button(page, '从手机相册选择')).toBeVisible()
  await setActive(true)
  const [album] = await Promise.all([page.waitForEvent('filechooser'), tap(page, '从手机相册选择')])
  // The content is no video despite its name and type, so reading it fails. The form must stay
  // usable, which the second choice from the album proves.
  await album.setFiles({ name: 'film.mp4', mimeType: 'video/mp4', buffer: Buffer.from('no film') })
  await expectToast(page, '视频无法读取，请换一个')
  const [secondAlbum] = await Promise.all([page.waitForEvent('filechooser'), tap(page, '从手机相册选择')])
  await secondAlbum.setFiles(videoFile(8))
  await expect(button(page, '#添加标签')).toBeVisible()
})
