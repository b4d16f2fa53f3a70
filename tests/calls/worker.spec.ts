import type { Browser, Page } from '@playwright/test'
import config from '../../playwright.config'
import { addPhoto, begin, finish, withMicrophone } from '../care/visiting'
import { closeAlert, arrange, back, button, expect, front, outside, tap, test, titled } from '../city'

/** The worker's app and the office's page run in separate browser contexts. */

test.use(withMicrophone)

declare global {
  interface Window {
    /** All camera and microphone tracks that the page has opened. */
    captured: MediaStreamTrack[]
    /** The texts of all hints so far, because a slow test may look for one after it has gone. */
    said: string[]
  }
}

test.beforeEach(({ page }) =>
  page.addInitScript(() => {
    const { mediaDevices } = navigator
    const capture = mediaDevices.getUserMedia.bind(mediaDevices)
    window.captured = []
    window.said = []
    let last = ''
    new MutationObserver(() => {
      const text = document.querySelector('.call-hints')?.textContent ?? ''
      if (text && text !== last) window.said.push(text)
      last = text
    }).observe(document, { subtree: true, childList: true, characterData: true })
    mediaDevices.getUserMedia = async wish => {
      const stream = await capture(wish)
      window.captured.push(...stream.getTracks())
      return stream
    }
  }),
)

let last = 0
/** A phone number that no other test uses. */
const newNumber = () => `${process.pid}${Date.now()}${++last}`

/** Gives the worker's number. */
async function visit(page: Page) {
  const mobile = newNumber()
  await arrange(page, { jk_mobile: mobile })
  await page.goto('/tests/workbench/index.html?Visit')
  await told(page, '录音已获得授权,可正常使用')
  return mobile
}

async function office(browser: Browser, worker: string) {
  const context = await browser.newContext({ ...config.use, isMobile: false, viewport: { width: 900, height: 900 } })
  const page = await context.newPage()
  await page.goto(outside(`calls/index.html?user=${newNumber()}&worker=${worker}`))
  return page
}

/** Waits for a hint, and forgets it together with the earlier ones. */
async function told(page: Page, text: string) {
  await page.waitForFunction(wanted => window.said.some(hint => hint.includes(wanted)), text)
  await page.evaluate(wanted => {
    const place = window.said.findIndex(hint => hint.includes(wanted))
    window.said.splice(0, place + 1, window.said[place].replace(wanted, ''))
  }, text)
}

const officeHears = (desk: Page, text: string) => expect(desk.locator('#log')).toContainText(text)
const officeTaps = (desk: Page, name: string) => desk.getByRole('button', { name, exact: true }).click()

const inUse = (page: Page) =>
  page.evaluate(() =>
    window.captured
      .filter(track => track.readyState === 'live')
      .map(track => track.kind)
      .sort(),
  )
const uses = (page: Page, ...kinds: string[]) => expect.poll(() => inUse(page)).toEqual(kinds)

const shown = (page: Page) => page.evaluate(() => window.phone!.shown())

/** The page of the visit shows, and nothing of the call is left. */
async function visitStands(page: Page) {
  await titled(page, 'Visit')
  expect(await shown(page)).toEqual(['/Visit'])
  await uses(page)
}

async function talk(page: Page, desk: Page) {
  await officeTaps(desk, '视频呼叫')
  await tap(page, '接听')
  await told(page, '连接成功')
}

test('a worker sees who calls, takes the call, swaps the pictures, goes on without a picture, and hangs up', async ({
  page,
  browser,
}) => {
  const desk = await office(browser, await visit(page))
  await talk(page, desk)
  expect(await page.evaluate(() => window.phone!.notices.map(({ text }) => text))).toEqual(['收到后台管理员发起的视频通话'])
  await uses(page, 'audio', 'video')
  const widths = () =>
    front(page)
      .locator('video')
      .evaluateAll(all => all.map(video => video.clientWidth))
  expect(await widths()).toEqual([390, 153])
  await tap(page, '交换画面')
  expect(await widths()).toEqual([153, 390])

  await officeTaps(desk, '转为语音')
  await uses(page, 'audio')
  await tap(page, '挂断')
  await told(page, '通话已结束')
  await visitStands(page)
  await officeHears(desk, '对方已挂断')
})

type Act = (page: Page, desk: Page) => Promise<unknown>
const hangUp: Act = page => tap(page, '挂断')
const pressBack: Act = page => back(page)
const officeHangsUp: Act = (_, desk) => officeTaps(desk, '挂断')

const endings: [what: string, talks: boolean, act: Act, hint: string, office: string][] = [
  ['the worker refuses', false, hangUp, '拒绝呼叫邀请成功', '被叫已拒绝呼叫邀请'],
  ['the back key refuses', false, pressBack, '拒绝呼叫邀请成功', '被叫已拒绝呼叫邀请'],
  ['the office gives up', false, officeHangsUp, '取消呼叫', '已挂断'],
  ['the back key hangs up', true, pressBack, '通话已结束', '对方已挂断'],
  ['the office hangs up', true, officeHangsUp, '通话已结束', '已挂断'],
]

for (const [what, talks, act, hint, state] of endings)
  test(`${what}${talks ? ' during a call' : ''}: both sides know, and the visit goes on`, async ({ page, browser }) => {
    const desk = await office(browser, await visit(page))
    if (talks) await talk(page, desk)
    else await officeTaps(desk, '视频呼叫')
    await expect(button(page, '挂断')).toBeVisible()
    await act(page, desk)
    await told(page, hint)
    await visitStands(page)
    await officeHears(desk, state)
  })

test('a second caller and a stranger change nothing for the call that rings', async ({ page, browser }) => {
  const worker = await visit(page)
  const [desk, stranger] = await Promise.all([office(browser, worker), office(browser, worker)])
  await officeTaps(desk, '视频呼叫')
  await expect(button(page, '接听')).toBeVisible()
  await officeTaps(stranger, '视频呼叫')
  await officeHears(stranger, '被叫正在通话中')
  await stranger.getByText('其他情况').click()
  const said = ['{"Cmd":"EndCall"}', '{"Cmd":"CallStateResult","state":2,"Mode":0}', '再见', '{"Cmd":"CallState"}']
  for (const text of said) {
    await stranger.getByLabel('消息').fill(text)
    await officeTaps(stranger, '发送')
  }
  await officeHears(stranger, '{"Cmd":"CallStateResult","state":0,"Mode":0}')
  await uses(page)
  await tap(page, '接听')
  await told(page, '连接成功')
})

test('a call comes through dialogs and indicators of the visit, which show again after it', async ({ page, browser }) => {
  const desk = await office(browser, await visit(page))
  await tap(page, 'Ask')
  await officeTaps(desk, '语音呼叫')
  await expect.poll(() => page.locator('audio[loop]').evaluate((ring: HTMLAudioElement) => ring.currentTime)).toBeGreaterThan(0)
  await tap(page, '接听')
  await told(page, '连接成功')
  await uses(page, 'audio')
  await tap(page, '挂断')
  await tap(page, '取消')

  await tap(page, 'Upload')
  await officeTaps(desk, '语音呼叫')
  await tap(page, '挂断')
  await expect(page.getByText('Uploading')).toBeVisible()

  await officeTaps(desk, '语音呼叫')
  await expect(button(page, '接听')).toBeVisible()
  await page.evaluate(() => dispatchEvent(new Event('visit-leads-on')))
  await tap(page, '接听')
  await told(page, '连接成功')
  await tap(page, '挂断')
  await expect.poll(() => shown(page)).toEqual(['/Fields'])
})

test('the back key refuses the call alone, not the page that the visit has opened meanwhile', async ({ page, browser }) => {
  const desk = await office(browser, await visit(page))
  await officeTaps(desk, '语音呼叫')
  await expect(button(page, '接听')).toBeVisible()
  await page.evaluate(() => dispatchEvent(new Event('visit-leads-on')))
  await back(page)
  await expect.poll(() => shown(page)).toEqual(['/Fields'])
})

test('a new call from the same office replaces the previous one', async ({ page, browser }) => {
  const desk = await office(browser, await visit(page))
  await officeTaps(desk, '视频呼叫')
  await expect(button(page, '接听')).toBeVisible()
  await desk.reload()
  await officeTaps(desk, '语音呼叫')
  await titled(page, '收到后台管理员发起的语音')
  await tap(page, '接听')
  await told(page, '连接成功')

  await desk.reload()
  await officeTaps(desk, '视频呼叫')
  await titled(page, '收到后台管理员发起的视频')
  await uses(page)
  await tap(page, '挂断')
  await visitStands(page)
})

test('a call continues when the visit beneath it ends', async ({ page, browser }) => {
  const desk = await office(browser, await visit(page))
  await officeTaps(desk, '语音呼叫')
  await tap(page, '接听')
  await told(page, '连接成功')
  await page.evaluate(() => dispatchEvent(new Event('visit-ends')))
  await expect(page.getByRole('heading', { name: 'Visit' })).toHaveCount(0)
  await uses(page, 'audio')
  await tap(page, '挂断')
  await told(page, '通话已结束')
  await expect.poll(() => shown(page)).toEqual(['/Home'])
  await uses(page)
  await officeHears(desk, '对方已挂断')
})

const network = (page: Page, type: 'none' | 'wifi') => page.evaluate(now => window.phone!.network({ type: now }), type)

test('a call survives a short loss of the network, and ends with a message after a long one', async ({ page, browser }) => {
  await page.clock.install()
  const desk = await office(browser, await visit(page))
  await talk(page, desk)
  await network(page, 'none')
  await told(page, '联网中')
  await network(page, 'wifi')
  await told(page, '连接成功')

  await network(page, 'none')
  await page.clock.fastForward(31_000)
  await told(page, '通话异常')
  await visitStands(page)

  await network(page, 'wifi')
  await officeTaps(desk, '挂断')
  await officeTaps(desk, '视频呼叫')
  await expect(button(page, '接听')).toBeVisible()
})

test('a hang-up without a network reaches the office once there is one', async ({ page, browser }) => {
  const desk = await office(browser, await visit(page))
  await talk(page, desk)
  await network(page, 'none')
  await tap(page, '挂断')
  await visitStands(page)
  await officeHears(desk, '护理员已离开')
  await network(page, 'wifi')
  await officeHears(desk, '对方已挂断')
})

test('the ringing stops if the office has hung up while the worker was offline', async ({ page, browser }) => {
  const desk = await office(browser, await visit(page))
  await officeTaps(desk, '视频呼叫')
  await expect(button(page, '接听')).toBeVisible()
  await network(page, 'none')
  await officeTaps(desk, '挂断')
  await network(page, 'wifi')
  await told(page, '对方已取消呼叫')
  await visitStands(page)
})

test('a call without a camera goes on with sound, and says why', async ({ page, browser }) => {
  const desk = await office(browser, await visit(page))
  await page.evaluate(() => window.phone!.permit('camera', 'blocked'))
  await talk(page, desk)
  await told(page, '没有摄像头使用权限')
  await uses(page, 'audio')
})

test('group calls and malformed invitations are refused without ringing', async ({ page, browser }) => {
  const desk = await office(browser, await visit(page))
  await desk.getByText('其他情况').click()
  for (const content of ['视频', '{"Mode":0,"Conference":true,"ChanId":"1"}']) {
    await desk.getByLabel('邀请').fill(content)
    await officeTaps(desk, '呼叫')
  }
  await told(page, '当前不支持多人呼叫，已拒绝')
  await expect(desk.locator('#log').getByText('被叫已拒绝呼叫邀请')).toHaveCount(2)
  await visitStands(page)
})

/** The other side's picture moves, and its sound isn't failRequests. */
const perceives = (side: Page, other: string) =>
  side.locator(other).evaluate(async (view: HTMLVideoElement) => {
    const stream = view.srcObject as MediaStream
    const ear = new AudioContext()
    const hearing = ear.createAnalyser()
    ear.createMediaStreamSource(stream).connect(hearing)
    const levels = new Float32Array(hearing.fftSize)
    const frames = () => view.getVideoPlaybackQuality().totalVideoFrames
    const before = frames()
    for (let heard = false; !heard || frames() < before + 5;) {
      await new Promise(resolve => setTimeout(resolve, 50))
      hearing.getFloatTimeDomainData(levels)
      heard ||= levels.some(level => Math.abs(level) > 0.01)
    }
    await ear.close()
  })

test('the two see and hear each other, and again after a loss on either side or with another camera', async ({
  page,
  browser,
}) => {
  const desk = await office(browser, await visit(page))
  const bothPerceive = () => Promise.all([perceives(page, 'video >> nth=0'), perceives(desk, '#worker')])
  await talk(page, desk)
  await bothPerceive()

  await network(page, 'none')
  await officeHears(desk, '护理员已离开')
  await network(page, 'wifi')
  await told(page, '连接成功')
  await bothPerceive()

  await desk.getByText('其他情况').click()
  await desk.getByLabel('断开网络').check()
  await told(page, '对方网络异常')
  await desk.getByLabel('断开网络').uncheck()
  await told(page, '连接成功')
  await tap(page, '翻转')
  await bothPerceive()
  await uses(page, 'audio', 'video')
})

test('a call that comes while the microphone still opens isn’t recorded', async ({ page, browser }) => {
  const { username } = await begin(page)
  const desk = await office(browser, username)
  await page.evaluate(() => {
    const { mediaDevices } = navigator
    const capture = mediaDevices.getUserMedia
    mediaDevices.getUserMedia = async wish => {
      mediaDevices.getUserMedia = capture
      await new Promise(resolve => addEventListener('microphone-opens', resolve, { once: true }))
      return capture(wish)
    }
  })
  await tap(page, '开始录制')
  await talk(page, desk)
  await page.evaluate(() => dispatchEvent(new Event('microphone-opens')))
  await officeTaps(desk, '挂断')
  await told(page, '通话已结束')
  await uses(page)
  await expect(button(page, '开始录制')).toBeVisible()
})

test('a call ends a running recording, which is kept like the rest of the visit', async ({ page, browser }) => {
  const { username } = await begin(page)
  await addPhoto(page)
  const desk = await office(browser, username)
  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible({ timeout: 20_000 })
  await talk(page, desk)
  await officeTaps(desk, '挂断')
  await told(page, '通话已结束')
  await expect(button(page, '播放录音')).toBeVisible()
  await finish(page)
  await closeAlert(page, '提交成功')
})
