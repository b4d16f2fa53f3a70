/*
 * Plays calls between a worker's app and an office's page, and checks what both sides show, which
 * devices are in use and which pages remain. The usual path is `openVisit`, which gives the
 * worker's number, `openOffice` with that number, and then `connectCall` or single taps. A script
 * in the worker's page collects hints and media tracks; `expectHint` uses up the hints in their
 * order, so one that was passed over can't be awaited later. The last three tests start from
 * `beginVisit` instead, where recordings and uploads take part.
 */
import type { Browser, Page } from '@playwright/test'
import config from '../../playwright.config'
import { addPhoto, beginVisit, finishVisit, shoot, withMicrophone } from '../care/visiting'
import {
  closeAlert,
  control,
  holdRequests,
  fillStore,
  back,
  button,
  expect,
  front,
  outside,
  tap,
  test,
  expectTitle,
} from '../city'
import { signIn } from '../sign-in/steps'

/** The worker's app (`page`) and the office's page (`desk`) run in separate browser contexts. */

test.use(withMicrophone)

declare global {
  interface Window {
    /** All camera and microphone tracks that the page has opened. */
    captured: MediaStreamTrack[]
    /** The texts of all hints so far, because a slow test may look for a hint after it has gone. */
    hints: string[]
  }
}

// An init script runs before the page's own scripts, and again after each navigation. So the app
// finds the replaced `getUserMedia` from the start, and both lists begin empty on a newly loaded
// page. The office's page belongs to another context and doesn't get the script.
test.beforeEach(({ page }) =>
  page.addInitScript(() => {
    const { mediaDevices } = navigator
    // Without `bind` the browser would reject the call, because `getUserMedia` needs its own
    // object as `this`.
    const capture = mediaDevices.getUserMedia.bind(mediaDevices)
    window.captured = []
    window.hints = []
    let lastText = ''
    new MutationObserver(() => {
      const text = document.querySelector('.call-hints')?.textContent ?? ''
      // The observer fires for changes anywhere in the document, so the comparison keeps a hint
      // that stays from being added again. When the hint goes, `lastText` becomes empty, and the
      // same text counts anew the next time it shows.
      if (text && text !== lastText) window.hints.push(text)
      lastText = text
    }).observe(document, { subtree: true, childList: true, characterData: true })
    mediaDevices.getUserMedia = async wish => {
      const stream = await capture(wish)
      window.captured.push(...stream.getTracks())
      return stream
    }
  }),
)

/**
 * The process id keeps parallel test processes apart, the time separates runs, and this counter
 * separates numbers made within one millisecond.
 */
let lastNumber = 0
/** A phone number that no other test uses. */
const newNumber = () => `${process.pid}${Date.now()}${++lastNumber}`

/** Opens a page on which the office can call the worker, as during a visit. Gives the worker's number. */
async function openVisit(page: Page) {
  const mobile = newNumber()
  // The store is filled before the page opens, so the page finds the number when it starts.
  await fillStore(page, { jk_mobile: mobile })
  await page.goto('/tests/workbench/index.html?Visit')
  // Waits until the microphone is granted, and uses up the hint, so that it doesn't get in the way
  // of later ones.
  await expectHint(page, '录音已获得授权,可正常使用')
  return mobile
}

/** Makes the page of the visit open another page, even while a call covers its buttons. */
const visitOpensPage = (page: Page) => page.evaluate(() => dispatchEvent(new Event('visit-leads-on')))

/** Opens the office's page, from where it can call that worker. */
async function openOffice(browser: Browser, worker: string) {
  const context = await browser.newContext({ ...config.use, isMobile: false, viewport: { width: 900, height: 900 } })
  const page = await context.newPage()
  // Each office gets a user number of its own, so two offices are two different callers. The
  // number is part of the address, so a reload keeps it.
  await page.goto(outside(`calls/index.html?user=${newNumber()}&worker=${worker}`))
  return page
}

/** Waits for a hint with this text. Then forgets the text and all earlier hints. */
async function expectHint(page: Page, text: string) {
  await page.waitForFunction(wanted => window.hints.some(hint => hint.includes(wanted)), text)
  await page.evaluate(wanted => {
    const index = window.hints.findIndex(hint => hint.includes(wanted))
    // With the hints "A", "B C", "D" and the text "B", the index is 1: the first two go, and " C"
    // takes their place before "D". The rest is kept because one hint can hold two texts that a
    // test awaits one after the other.
    window.hints.splice(0, index + 1, window.hints[index].replace(wanted, ''))
  }, text)
}

/**
 * This uses nothing up, unlike `expectHint`. A text that still stands in the log from an earlier
 * step passes too.
 */
const officeSees = (desk: Page, text: string) => expect(desk.locator('#log')).toContainText(text)
const officeTaps = (desk: Page, name: string) => desk.getByRole('button', { name, exact: true }).click()

/** The kinds of devices that are in use: "audio" for the microphone, "video" for the camera. */
const devicesInUse = (page: Page) =>
  page.evaluate(() =>
    window.captured
      .filter(track => track.readyState === 'live')
      .map(track => track.kind)
      .sort(),
  )
/**
 * Polls because devices may open and close with a delay. The kinds must be given in alphabetical
 * order, as `devicesInUse` sorts them; no kinds means that nothing may be in use.
 */
const expectInUse = (page: Page, ...kinds: string[]) => expect.poll(() => devicesInUse(page)).toEqual(kinds)

const shownPages = (page: Page) => page.evaluate(() => window.phone!.shown())

/** The page of the visit shows, without a call: neither camera nor microphone is in use. */
async function expectVisitAlone(page: Page) {
  // The title is awaited first, because the next line reads the list of pages only once and could
  // still find the call in it.
  await expectTitle(page, 'Visit')
  expect(await shownPages(page)).toEqual(['/Visit'])
  await expectInUse(page)
}

/** The office calls, and the worker takes the call. */
async function connectCall(page: Page, desk: Page) {
  // Works for video calls only. Tests of voice calls tap the buttons themselves.
  await officeTaps(desk, '视频呼叫')
  await tap(page, '接听')
  await expectHint(page, '连接成功')
}

test('a worker takes a call, swaps the pictures, goes on with sound alone, and hangs up', async ({ page, browser }) => {
  const desk = await openOffice(browser, await openVisit(page))
  await connectCall(page, desk)
  expect(await page.evaluate(() => window.phone!.notices.map(({ text }) => text))).toEqual(['收到后台管理员发起的视频通话'])
  await expectInUse(page, 'audio', 'video')
  const widths = () =>
    front(page)
      .locator('video')
      .evaluateAll(all => all.map(video => video.clientWidth))
  // The first picture fills the width and the second is the small one. After the swap the elements
  // keep their order in the page and only exchange their sizes.
  expect(await widths()).toEqual([390, 153])
  await tap(page, '交换画面')
  expect(await widths()).toEqual([153, 390])

  await officeTaps(desk, '转为语音')
  // Going on with sound alone has to stop the camera's track, not just hide the picture.
  await expectInUse(page, 'audio')
  await tap(page, '挂断')
  await expectHint(page, '通话已结束')
  await expectVisitAlone(page)
  await officeSees(desk, '对方已挂断')
})

/**
 * Gets both pages, so that either side can end the call.
 */
type Act = (page: Page, desk: Page) => Promise<unknown>
const hangUp: Act = page => tap(page, '挂断')
const pressBack: Act = page => back(page)
const officeHangsUp: Act = (_, desk) => officeTaps(desk, '挂断')

/**
 * The same act has a different outcome before and after the call is taken: the back key refuses a
 * ringing call but hangs up a connected one. `hint` is what the worker reads, `officeLog` what the
 * office reads.
 */
const endings: [what: string, isConnected: boolean, act: Act, hint: string, officeLog: string][] = [
  ['the worker refuses', false, hangUp, '拒绝呼叫邀请成功', '被叫已拒绝呼叫邀请'],
  ['the back key refuses', false, pressBack, '拒绝呼叫邀请成功', '被叫已拒绝呼叫邀请'],
  ['the office gives up', false, officeHangsUp, '取消呼叫', '已挂断'],
  ['the back key hangs up', true, pressBack, '通话已结束', '对方已挂断'],
  ['the office hangs up', true, officeHangsUp, '通话已结束', '已挂断'],
]

for (const [what, isConnected, act, hint, officeLog] of endings)
  test(`${what}${isConnected ? ' during a call' : ''}: both sides are told, and the visit goes on`, async ({ page, browser }) => {
    const desk = await openOffice(browser, await openVisit(page))
    if (isConnected) await connectCall(page, desk)
    else await officeTaps(desk, '视频呼叫')
    // The button exists while it rings as well as during the call. Without this wait the act could
    // come before the call has reached the worker.
    await expect(button(page, '挂断')).toBeVisible()
    await act(page, desk)
    await expectHint(page, hint)
    await expectVisitAlone(page)
    await officeSees(desk, officeLog)
  })

test('another caller changes nothing for the call that rings, neither by a call nor by messages', async ({ page, browser }) => {
  const worker = await openVisit(page)
  const [desk, stranger] = await Promise.all([openOffice(browser, worker), openOffice(browser, worker)])
  await officeTaps(desk, '视频呼叫')
  await expect(button(page, '接听')).toBeVisible()
  await officeTaps(stranger, '视频呼叫')
  await officeSees(stranger, '被叫正在通话中')
  await stranger.getByText('其他情况').click()
  // An order to end the call, a state, a text that isn't JSON, and last a question, which is the
  // one that gets an answer below.
  const messages = ['{"Cmd":"EndCall"}', '{"Cmd":"CallStateResult","state":2,"Mode":0}', '再见', '{"Cmd":"CallState"}']
  for (const text of messages) {
    await stranger.getByLabel('消息').fill(text)
    await officeTaps(stranger, '发送')
  }
  // The stranger has sent state 2 itself, so state 0 in the log can't be its own message.
  await officeSees(stranger, '{"Cmd":"CallStateResult","state":0,"Mode":0}')
  // Ringing alone opens neither camera nor microphone.
  await expectInUse(page)
  await tap(page, '接听')
  await expectHint(page, '连接成功')
})

test('a call lies over dialogs and indicators of the visit, which show again after the call', async ({ page, browser }) => {
  const desk = await openOffice(browser, await openVisit(page))
  await tap(page, 'Ask')
  await officeTaps(desk, '语音呼叫')
  // A time above 0 proves that the ringing really plays, not merely that its element exists.
  await expect.poll(() => page.locator('audio[loop]').evaluate((ring: HTMLAudioElement) => ring.currentTime)).toBeGreaterThan(0)
  await tap(page, '接听')
  await expectHint(page, '连接成功')
  await expectInUse(page, 'audio')
  await tap(page, '挂断')
  // This button belongs to the dialog from "Ask", so the tap succeeds only if the dialog is back.
  await tap(page, '取消')

  await tap(page, 'Upload')
  await officeTaps(desk, '语音呼叫')
  await tap(page, '挂断')
  await expect(page.getByText('Uploading')).toBeVisible()

  await officeTaps(desk, '语音呼叫')
  await expect(button(page, '接听')).toBeVisible()
  // The visit opens its page beneath the ringing call. The call's buttons have to stay within
  // reach, and its end has to uncover "/Fields".
  await visitOpensPage(page)
  await tap(page, '接听')
  await expectHint(page, '连接成功')
  await tap(page, '挂断')
  await expect.poll(() => shownPages(page)).toEqual(['/Fields'])
})

test('the back key refuses the call, and doesn’t close the page that the visit has opened meanwhile', async ({
  page,
  browser,
}) => {
  const desk = await openOffice(browser, await openVisit(page))
  await officeTaps(desk, '语音呼叫')
  await expect(button(page, '接听')).toBeVisible()
  await visitOpensPage(page)
  // The call lies on top, so the back key belongs to it. If the key closed the page beneath,
  // "/Fields" would be missing from the list.
  await back(page)
  await expect.poll(() => shownPages(page)).toEqual(['/Fields'])
})

test('a new call from the same office replaces the previous one', async ({ page, browser }) => {
  const desk = await openOffice(browser, await openVisit(page))
  await officeTaps(desk, '视频呼叫')
  await expect(button(page, '接听')).toBeVisible()
  // The caller's number survives the reload, so the next call comes from the same caller and isn't
  // turned away as busy, as that of the stranger is above.
  await desk.reload()
  await officeTaps(desk, '语音呼叫')
  await expectTitle(page, '收到后台管理员发起的语音')
  await tap(page, '接听')
  await expectHint(page, '连接成功')

  await desk.reload()
  await officeTaps(desk, '视频呼叫')
  await expectTitle(page, '收到后台管理员发起的视频')
  // The replaced call had the microphone open. It must be released although the new call already
  // rings.
  await expectInUse(page)
  await tap(page, '挂断')
  await expectVisitAlone(page)
})

test('a call continues when the visit beneath it ends', async ({ page, browser }) => {
  const desk = await openOffice(browser, await openVisit(page))
  await officeTaps(desk, '语音呼叫')
  await tap(page, '接听')
  await expectHint(page, '连接成功')
  await page.evaluate(() => dispatchEvent(new Event('visit-ends')))
  await expect(page.getByRole('heading', { name: 'Visit' })).toHaveCount(0)
  // The call holds its own microphone track, which must outlive the page of the visit.
  await expectInUse(page, 'audio')
  await tap(page, '挂断')
  await expectHint(page, '通话已结束')
  await expect.poll(() => shownPages(page)).toEqual(['/Home'])
  await expectInUse(page)
  await officeSees(desk, '对方已挂断')
})

const setNetwork = (page: Page, type: 'none' | 'wifi') => page.evaluate(now => window.phone!.network({ type: now }), type)

test('a call survives a short loss of the network, and ends with a message after a long one', async ({ page, browser }) => {
  // Has to come before the page sets its timers, or they would keep to real time. The clock
  // belongs to the worker's browser context, so the office's page isn't affected.
  await page.clock.install()
  const desk = await openOffice(browser, await openVisit(page))
  await connectCall(page, desk)
  await setNetwork(page, 'none')
  await expectHint(page, '联网中')
  await setNetwork(page, 'wifi')
  await expectHint(page, '连接成功')

  await setNetwork(page, 'none')
  // Skips 31 seconds without waiting for them. By then the call must have given up, while the
  // short loss above let it go on.
  await page.clock.fastForward(31_000)
  await expectHint(page, '通话异常')
  await expectVisitAlone(page)

  await setNetwork(page, 'wifi')
  // The office still has the old call open and must end it before it can call again. The ringing
  // then shows that the worker can be reached after the failure.
  await officeTaps(desk, '挂断')
  await officeTaps(desk, '视频呼叫')
  await expect(button(page, '接听')).toBeVisible()
})

test('a hang-up without a network reaches the office once there is one', async ({ page, browser }) => {
  const desk = await openOffice(browser, await openVisit(page))
  await connectCall(page, desk)
  await setNetwork(page, 'none')
  await tap(page, '挂断')
  await expectVisitAlone(page)
  // For now the office learns only that the worker is gone. The hang-up itself arrives after the
  // network is back.
  await officeSees(desk, '护理员已离开')
  await setNetwork(page, 'wifi')
  await officeSees(desk, '对方已挂断')
})

test('the ringing stops if the office has hung up while the worker was offline', async ({ page, browser }) => {
  const desk = await openOffice(browser, await openVisit(page))
  await officeTaps(desk, '视频呼叫')
  await expect(button(page, '接听')).toBeVisible()
  await setNetwork(page, 'none')
  await officeTaps(desk, '挂断')
  // The cancellation was sent while the worker was offline, so the app has to find out on its
  // return that nobody is calling any more.
  await setNetwork(page, 'wifi')
  await expectHint(page, '对方已取消呼叫')
  await expectVisitAlone(page)
})

test('a call without a camera goes on with sound, and says why', async ({ page, browser }) => {
  const desk = await openOffice(browser, await openVisit(page))
  await page.evaluate(() => window.phone!.permit('camera', 'blocked'))
  await connectCall(page, desk)
  // `connectCall` has dropped all hints before "连接成功", so the reason must stand in that same hint
  // or in a later one.
  await expectHint(page, '没有摄像头使用权限')
  await expectInUse(page, 'audio')
})

test('group calls and malformed invitations are refused without ringing', async ({ page, browser }) => {
  const desk = await openOffice(browser, await openVisit(page))
  await desk.getByText('其他情况').click()
  // The first content isn't JSON at all, the second is JSON but asks for a conference. Each must
  // be refused, hence the two log entries below.
  for (const content of ['视频', '{"Mode":0,"Conference":true,"ChanId":"1"}']) {
    await desk.getByLabel('邀请').fill(content)
    await officeTaps(desk, '呼叫')
  }
  await expectHint(page, '当前不支持多人呼叫，已拒绝')
  await expect(desk.locator('#log').getByText('被叫已拒绝呼叫邀请')).toHaveCount(2)
  await expectVisitAlone(page)
})

/** Waits until the video `other` on the page `side` moves and can be heard. */
const seesAndHears = (side: Page, other: string) =>
  side.locator(other).evaluate(async (view: HTMLVideoElement) => {
    const stream = view.srcObject as MediaStream
    const audio = new AudioContext()
    const analyser = audio.createAnalyser()
    // The analyser isn't connected to an output, so it measures the sound without playing it.
    audio.createMediaStreamSource(stream).connect(analyser)
    const levels = new Float32Array(analyser.fftSize)
    const frames = () => view.getVideoPlaybackQuality().totalVideoFrames
    const before = frames()
    // Sound may be heard at any moment and is then remembered, while the picture needs at least 5
    // new frames, so a frozen one doesn't pass. The loop has no limit of its own; if either is
    // missing, the test runs into its timeout.
    for (let heard = false; !heard || frames() < before + 5;) {
      await new Promise(resolve => setTimeout(resolve, 50))
      analyser.getFloatTimeDomainData(levels)
      // Samples swing around 0 between -1 and 1, so the absolute value counts: -0.02 is sound,
      // while 0.005 is taken for silence.
      heard ||= levels.some(level => Math.abs(level) > 0.01)
    }
    await audio.close()
  })

test('worker and office see and hear each other, also after either side has lost the network, and with another camera', async ({
  page,
  browser,
}) => {
  const desk = await openOffice(browser, await openVisit(page))
  const bothSeeAndHear = () => Promise.all([seesAndHears(page, 'video >> nth=0'), seesAndHears(desk, '#worker')])
  await connectCall(page, desk)
  await bothSeeAndHear()

  await setNetwork(page, 'none')
  // Waiting for this proves that the connection was really lost before the network returns.
  // Otherwise the test might not notice that nothing was interrupted.
  await officeSees(desk, '护理员已离开')
  await setNetwork(page, 'wifi')
  await expectHint(page, '连接成功')
  await bothSeeAndHear()

  await desk.getByText('其他情况').click()
  await desk.getByLabel('断开网络').check()
  await expectHint(page, '对方网络异常')
  await desk.getByLabel('断开网络').uncheck()
  await expectHint(page, '连接成功')
  await tap(page, '翻转')
  await bothSeeAndHear()
  await expectInUse(page, 'audio', 'video')
})

test('a call that comes while a recording is about to start isn’t recorded', async ({ page, browser }) => {
  const { username } = await beginVisit(page)
  const desk = await openOffice(browser, username)
  await page.evaluate(() => {
    const { mediaDevices } = navigator
    const capture = mediaDevices.getUserMedia
    mediaDevices.getUserMedia = async wish => {
      // Puts the previous function back at once, so only the recording's request has to wait, and
      // the call gets its devices without delay. That function is the arrow function from
      // `beforeEach`, which needs no `bind` and still notes the tracks.
      mediaDevices.getUserMedia = capture
      await new Promise(resolve => addEventListener('microphone-opens', resolve, { once: true }))
      return capture(wish)
    }
  })
  await tap(page, '开始录制')
  await connectCall(page, desk)
  // The recording gets its microphone only now, in the middle of the call. After the call no
  // device may be left in use, and the recording must be ready to start afresh.
  await page.evaluate(() => dispatchEvent(new Event('microphone-opens')))
  await officeTaps(desk, '挂断')
  await expectHint(page, '通话已结束')
  await expectInUse(page)
  await expect(button(page, '开始录制')).toBeVisible()
})

test('a call ends a running recording, which stays part of the visit', async ({ page, browser }) => {
  const { username } = await beginVisit(page)
  await addPhoto(page)
  const desk = await openOffice(browser, username)
  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible({ timeout: 20_000 })
  await connectCall(page, desk)
  await officeTaps(desk, '挂断')
  await expectHint(page, '通话已结束')
  // The call has ended the recording, but what was recorded until then can still be played, and
  // the visit can be handed in with it.
  await expect(button(page, '播放录音')).toBeVisible()
  await finishVisit(page)
  await closeAlert(page, '提交成功')
})

test('a photo whose upload finds the session expired during a call is sent after the call and a sign-in', async ({
  page,
  browser,
}) => {
  const { username, password } = await beginVisit(page)
  const desk = await openOffice(browser, username)
  // The order matters: the upload is held, the session expires, the call connects, and only then
  // does the upload reach the server, which refuses it.
  const release = await holdRequests(page, 'zhyl/service/fillInfo')
  const sent = page.waitForRequest(/fillInfo/)
  await shoot(page, button(page, '添加图片'))
  await sent
  await control(page, 'expire', { username })
  await connectCall(page, desk)
  // The wait begins before the release, or a quick response could be missed.
  const refused = page.waitForResponse(/fillInfo/)
  release()
  // The refusal has to arrive completely while the call still runs, because that is the case under
  // test.
  await (await refused).finished()
  await tap(page, '挂断')
  await signIn(page, username, password)
  await expect(button(page, '查看图片1')).toBeVisible()
})
