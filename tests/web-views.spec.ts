/*
 * Checks how the app handles pages in iframes and the browser's history: which page a step back
 * closes, what an embedded page may ask of the app, and what the user sees when a page is slow or
 * can't be reached. Some tests run the whole app after `enter`, while others load a workbench with
 * small pages made for testing. Embedded pages come from the app itself, from `mainServer` or from
 * `outside`, and those origins get different rights. In `page.frames()`, index 0 is the app and
 * index 1 the embedded page, which holds while one iframe is open.
 */
import { enterMyTab, reachBackArrow } from './account/steps'
import {
  answer,
  back,
  button,
  enter,
  expect,
  openLink,
  framed,
  front,
  mainServer,
  outside,
  buttonWith,
  stored,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
} from './city'

test('going back leads from the pages in web views to the tabs, and from there out of the app', async ({ page }) => {
  await enterMyTab(page)
  await tap(page, '设置')
  await buttonWith(page, '消息提示').click()
  await expect(front(page).getByText('震动')).toBeVisible()
  await page.goBack()
  await expect(button(page, '退出登录')).toBeVisible()
  // Going forward must not bring the closed page back, nor leave an extra step in the history: the
  // next step back leads straight to the tabs.
  await page.goForward()
  await expect(button(page, '退出登录')).toBeVisible()
  await page.goBack()
  await expect(button(page, '我的')).toHaveAttribute('aria-current', 'page')
  await page.goBack()
  // The blank page is where the browser was before the app loaded, so the app has left no entries
  // of its own to step through.
  await expect(page).toHaveURL('about:blank')
})

/** Removes features that the oldest supported browsers lack. */
function removeNewFeatures() {
  const newFeatures: [object, string[]][] = [
    [self, ['navigation', 'scheduler']],
    [URL, ['canParse', 'parse']],
    [AbortSignal, ['any', 'timeout']],
    [Promise, ['try', 'withResolvers']],
    [Object, ['groupBy']],
    [Array, ['fromAsync']],
    [Array.prototype, ['toReversed', 'toSorted', 'toSpliced', 'with']],
    [Set.prototype, ['difference', 'intersection', 'isSubsetOf', 'union']],
  ]
  // `Reflect.deleteProperty` returns false for a property that can't be removed, where `delete`
  // would throw in strict mode and end the loop.
  for (const [owner, names] of newFeatures) for (const name of names) Reflect.deleteProperty(owner, name)
}

test('in a browser of 2022 the app loads data, opens pages and goes back', async ({ page }) => {
  // Runs before the scripts of each document, iframes included, so the app can't pick up a feature
  // before it is gone. The function is sent to the browser as text and therefore can't use
  // anything declared outside it.
  await page.addInitScript(removeNewFeatures)
  await enter(page)
  await tap(page, '我的')
  await expect(front(page).getByText('禾音')).toBeVisible()
  await tap(page, '设置')
  await tap(page, '消息提示')
  await expect(front(page).getByText('震动')).toBeVisible()
  await page.goBack()
  await expectTitle(page, '设置')
  await tap(page, '返回')
  await expect(tabBar(page)).toBeVisible()
  // The browser's history is back at the tabs.
  await expect.poll(() => page.evaluate(() => history.state.layer)).toBe(0)
})

test('a double tap on the back arrow goes back once', async ({ page }) => {
  // The position is taken once, before the first tap. Taps at coordinates don't wait for an
  // element, so the second one follows at once, even while the page is changing.
  const { x, y } = await reachBackArrow(page)
  await page.touchscreen.tap(x, y)
  await page.touchscreen.tap(x, y)
  // This button is on the settings page, so finding it shows that the second tap didn't leave that
  // page too.
  await tap(page, '退出登录')
  await expect(page.getByRole('dialog')).toBeFocused()
})

test('a page in a web view gets events from the page around it, and can open another page before or after it closes itself', async ({
  page,
}) => {
  await page.goto('/tests/workbench/index.html?Host')
  await tap(page, 'Tell')
  await expect(front(page).getByText('First has heard 1')).toBeVisible()
  // Opens the next page, then closes its own.
  await tap(page, 'Go on')
  // Closes its own page, then opens the first one again.
  await tap(page, 'Start again')
  // The count is back at 0, so this is a new copy of the first page and not the one that heard the
  // event.
  await expect(front(page).getByText('First has heard 0')).toBeVisible()
  await page.goBack()
  // The page below has a button that opens this one again.
  await expect(button(page, 'Host')).toBeVisible()
})

test('going back closes a view that was opened over the only page, and the page stays', async ({ page }) => {
  await page.goto('/tests/workbench/index.html?steps/Second&window')
  await expect(page.getByText('Start again')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('Start again')).toHaveCount(0)
  await expect(button(page, 'steps/Second')).toBeVisible()
})

/** How the page opens: as a route, in a web view within a route, or in one over it. */
for (const way of ['route', 'hybrid', 'window'])
  test(`going back at the moment when a page appears closes that page (${way})`, async ({ page }) => {
    // The first round opens and closes the page at an ordinary pace. The second one repeats it
    // with the step back at the earliest possible moment.
    await page.goto(`/tests/workbench/index.html?Photos&${way}`)
    const heading = page.getByRole('heading', { name: 'Photos' })
    await expect(heading).toBeVisible()
    await page.goBack()
    await expect(heading).toHaveCount(0)
    await page.evaluate(() => {
      // Runs on changes of the document until the heading exists. It disconnects before going
      // back, so that further changes can't trigger a second step.
      const pressAtOnce = () => {
        if (!document.querySelector('h1')) return
        observer.disconnect()
        history.back()
      }
      // An observer is called right after the script that changed the document, sooner than a
      // check from the test process could react.
      const observer = new MutationObserver(pressAtOnce)
      observer.observe(document.body, { childList: true, subtree: true })
      document.querySelector('button')!.click()
    })
    await expect(heading).toHaveCount(0)
    await expect(button(page, 'Photos')).toBeVisible()
  })

test('dragging down reloads a page, except from within its web view; a picker that is open on a covered page doesn’t matter', async ({
  page,
}) => {
  await page.goto('/tests/workbench/index.html?Pulled')
  // Playwright's touchscreen can tap but not drag, so the touch events go through the DevTools
  // protocol, which ties this test to Chromium.
  const finger = await page.context().newCDPSession(page)
  async function dragFrom(name: string) {
    // A trial click waits until the button could be clicked, without clicking it, so the position
    // is measured once the page has settled.
    await button(page, name).click({ trial: true })
    const { x, y, width, height } = (await button(page, name).boundingBox())!
    const at = (distance: number) => ({ touchPoints: [{ x: x + width / 2, y: y + height / 2 + distance }] })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', ...at(0) })
    // Moves down in steps from the middle of the button, since a single jump would not resemble a
    // drag.
    for (const distance of [20, 80, 160]) await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', ...at(distance) })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  const expectPulls = (times: number) => expect(front(page).getByText(`Pulled ${times}`)).toBeVisible()
  // This button is in the page's web view.
  await dragFrom('Start again')
  // The drag before this one must not count: a total of 1 instead of 2 proves it.
  await dragFrom('Pick and go on')
  await expectPulls(1)
  // Opens a picker, and the same page once more above it.
  await tap(page, 'Pick and go on')
  // The copy on top counts from 0. Its pull has to work although the picker on the page below is
  // still open.
  await expectPulls(0)
  await dragFrom('Pick and go on')
  await expectPulls(1)
})

test("an outside page doesn't get the user's token, and its messages can't control the app", async ({ page }) => {
  await enter(page)
  await openLink(page, outside('shop/index.html'))
  await expect(framed(page).locator('a').first()).toBeVisible()
  const received = await page.frames()[1].evaluate(async () => {
    const messages: unknown[] = []
    // Starts listening before anything is sent, so that a reply to any of the messages is
    // recorded.
    addEventListener('message', event => messages.push(event.data))
    // These requests ask the app for a greeting, to close the page, to open another one and to
    // fire an event.
    for (const message of [
      { do: 'hello' },
      { do: 'close' },
      { do: 'open', address: 'my/seting' },
      { do: 'fire', view: 'webview-template', event: 'refreshPage' },
    ])
      parent.postMessage(message, '*')
    // Allows time for replies, since a missing one can't be waited for.
    await new Promise(resolve => setTimeout(resolve, 300))
    // As text, the messages can be searched for the token at any depth.
    return JSON.stringify(messages)
  })
  expect(received).not.toContain('user_token')
  // The outside page is still in view, so neither the request to close it nor the one to open
  // another page has worked.
  await expect(framed(page).locator('a').first()).toBeVisible()
})

test('an outside page whose script follows links endlessly opens one page at a time, and the user can leave it', async ({
  page,
}) => {
  await enter(page)
  await openLink(page, outside('shop/index.html'))
  await expect(framed(page).locator('a').first()).toBeVisible()
  await page.frames()[1].evaluate(() => {
    let count = 0
    // The counter makes each address different, so the app can't hold the flood back just by
    // ignoring repeated addresses.
    const followLink = () => parent.postMessage({ do: 'visited', address: `morvane://pages/my/Collection?n=${count++}` }, '*')
    setInterval(followLink, 20)
    // Twenty requests come at once, and the timer adds one about every 20 ms without ever being
    // stopped.
    for (let more = 0; more < 20; more++) followLink()
  })
  await expectTitle(page, '我的收藏')
  await page.waitForTimeout(500)
  // A single step back must reveal the outside page. Had the requests piled up pages, another copy
  // would show instead.
  await back(page)
  await expect(framed(page).locator('a').first()).toBeVisible()
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})

test('the back arrow leaves a site that redirects users who come back to it', async ({ page }) => {
  await enter(page)
  const html = (body: string) => ({ contentType: 'text/html', body })
  // The delay makes the redirect start after loading has finished. During loading, the browser
  // would replace the history entry instead of adding one, and there would be no redirecting page
  // to come back to.
  const forward = `<script>onload = () => setTimeout(() => (location.href = 'arrived.html'), 50)</script>`
  await page.route('**/forward.html', route => route.fulfill(html(forward)))
  await page.route('**/arrived.html', route => route.fulfill(html('<h1>Arrived</h1><a href="further.html">Further</a>')))
  await page.route('**/further.html', route => route.fulfill(html('<h1>Further on</h1>')))
  await openLink(page, outside('forward.html'))
  await expect(framed(page).getByText('Arrived')).toBeVisible()
  await tapFramed(page, 'Further')
  await expect(framed(page).getByText('Further on')).toBeVisible()
  await tap(page, '返回')
  await expect(framed(page).getByText('Arrived')).toBeVisible()
  // The entry before this one is the redirecting page, which would lead to the same place again.
  // The arrow must therefore leave the site instead of stepping back within it.
  await tap(page, '返回')
  await expect(tabBar(page)).toBeVisible()
})

test("a page of the main server can open the app's pages, except those that only the app itself may open", async ({ page }) => {
  await enter(page)
  await answer(page, 'forum.html', '<script src="static/bridge.js"></script><h1>Forum</h1>')
  await openLink(page, `${mainServer}forum.html`)
  await expect(framed(page).getByText('Forum')).toBeVisible()
  // Runs as an expression in the embedded page. The address stands in single quotes, so it may
  // contain the double quotes of JSON but no single ones.
  const open = (address: string) => page.frames()[1].evaluate(`app.open('${address}')`)
  // This one must be refused. After the next page opens, a single step back shows the forum, so
  // nothing was left open in between.
  await open('/pages/login/EditNewPwd')
  await open('/pages/publish/NewsDetail?param={"globalId":"qs-10-7085","channelId":23965,"articleType":10}')
  await expectTitle(page, '详情')
  await back(page)
  await expect(framed(page).getByText('Forum')).toBeVisible()
})

test('the app doesn’t run within an iframe that has navigated to it', async ({ page }) => {
  await enter(page)
  await openLink(page, outside('shop/index.html'))
  await expect(framed(page).locator('a').first()).toBeVisible()
  // Each start of the app writes this entry.
  await page.evaluate(() => localStorage.removeItem('jk_local_path'))
  // The outside page sends its own iframe to the app's address. From then on the iframe has the
  // app's origin and shares its storage, so a second start would write the removed entry again.
  await framed(page)
    .locator('body')
    .evaluate((_, app) => location.assign(app), page.url())
  // Waits for the document to load completely; looking at the entry sooner could miss a start that
  // was still to come.
  await framed(page)
    .locator('#app')
    .evaluate(() => new Promise(loaded => (document.readyState === 'complete' ? loaded(0) : addEventListener('load', loaded))))
  expect(await stored(page, 'jk_local_path')).toBeNull()
})

test('the waiting indicator of a slow page shows over no other page, and the user can leave such a page', async ({ page }) => {
  // The clock must be replaced before the app loads, so that `fastForward` can later move the
  // timers that the app sets.
  await page.clock.install()
  await enter(page)
  // The handler does nothing, so the request stays open and the page keeps loading.
  await page.route('**/slow.html', () => {})
  const waiting = page.getByRole('status')
  await openLink(page, `${mainServer}slow.html`)
  await expect(waiting).toBeVisible()
  await openLink(page, 'hybrid/html/pages/my/seting-4.html')
  await expect(page.getByText('MorvaneV')).toBeVisible()
  // Counts at once on purpose. `toHaveCount(0)` would wait for the indicator to disappear and so
  // hide that it had shown over this page.
  expect(await waiting.count()).toBe(0)
  await page.goBack()
  await expect(page.getByText('MorvaneV')).toHaveCount(0)
  await page.goBack()
  await expect(waiting).toHaveCount(0)
  await tap(page, '我的')
  await openLink(page, outside('slow.html'))
  await expect(waiting).toBeVisible()
  // Lets five seconds pass for the app's timers without waiting for them. The request is still
  // unanswered, so the arrow has to work without the embedded page.
  await page.clock.fastForward(5000)
  await tap(page, '返回')
  await expect(tabBar(page)).toBeVisible()
})

test('a document opens only once: in the iframe, or for some services in a browser window', async ({ page }) => {
  await enter(page)
  const windows: string[] = []
  // Collects the windows opened from here on; the test's own page already exists and isn't
  // counted.
  page.context().on('page', window => windows.push(window.url()))
  await answer(page, 'papers.html', '<script src="static/bridge.js"></script><a href="papers.pdf">Papers</a>')
  await answer(page, 'papers.pdf', 'Read here')
  const show = (pathId: string) =>
    page.evaluate(params => window.phone!.open('/pages/WebviewTemplateNoHeader', params), {
      link: `${mainServer}papers.html`,
      pathId,
    })
  await show('')
  await tapFramed(page, 'Papers')
  await expect(framed(page).getByText('Read here')).toBeVisible()
  expect(windows).toHaveLength(0)
  // For this service the link opens a browser window, and the iframe must stay on the page with
  // the link. A count of 1 shows that the document didn't open twice.
  await show('QsAgencyApply')
  await tapFramed(page, 'Papers')
  await expect.poll(() => windows).toHaveLength(1)
  await expect(framed(page).getByText('Papers')).toBeVisible()
  // Opened directly, without a page that links to it, the document gets a window too.
  await openLink(page, `${mainServer}papers.pdf`)
  await expect.poll(() => windows).toHaveLength(2)
})

test('without a network the user can leave a web page, and the page loads once there is a network', async ({ page, context }) => {
  await enter(page)
  const show = () =>
    page.evaluate(link => window.phone!.open('/pages/WebviewTemplateNoHeader', { link }), `${mainServer}static/h5/page/live.html`)
  await show()
  await expect(framed(page).getByRole('heading')).toBeVisible()
  await context.setOffline(true)
  await show()
  await expect(front(page).getByText('请检查网络')).toBeVisible()
  // The page opened without a network has to load by itself here, as nothing is tapped.
  await context.setOffline(false)
  await expect(framed(page).getByRole('heading')).toBeVisible()
  await context.setOffline(true)
  await show()
  await tap(page, '返回')
  await expect(tabBar(page)).toBeVisible()
})

test('a hybrid page opens below a title bar, and a message shows for an address that the app can’t open', async ({ page }) => {
  await enter(page)
  const show = (link: string, extras = {}) =>
    page.evaluate(params => window.phone!.open('/pages/WebviewTemplate', params), { param: { title: '详情', link }, extras })
  await show('hybrid/html/pages/message/dealmsg.html')
  await expectTitle(page, '详情')
  await expect(front(page).locator('.web-view')).toContainText('交易提醒')
  // An address with this scheme would run as a script if it reached an iframe. The app has to show
  // a message instead, and the check accepts it as a dialog or as an alert.
  await show('javascript:alert(1)')
  await expect(page.getByRole('dialog').or(page.getByRole('alert'))).toContainText('请先更新版本')
})

test('if the server of a web page can’t be reached, a message shows, and a retry or a later look loads the page', async ({
  page,
}) => {
  await enter(page)
  const address = `${mainServer}static/h5/page/live.html`
  // Only the page's own address counts, not others on the same server.
  await page.route(`${new URL(mainServer).origin}/`, route => route.abort())
  // Two ways to recover: the user taps the retry button, or another page covers this one and the
  // user comes back to it.
  const retries = [
    () => tap(page, '重试'),
    async () => {
      await page.evaluate(() => window.phone!.tap({ type: 6 }))
      await expectTitle(page, '服务通知')
      await back(page)
    },
  ]
  for (const retry of retries) {
    await page.route(address, route => route.abort())
    await page.evaluate(link => window.phone!.open('/pages/WebviewTemplateNoHeader', { link }), address)
    await expect(front(page).getByText('页面暂时打不开，请检查网络')).toBeVisible()
    // The address has to be reachable again before the retry, because each way gets one attempt.
    // The next round blocks it anew.
    await page.unroute(address)
    await retry()
    await expect(framed(page).locator('h1, h2').first()).toBeVisible()
  }
})
