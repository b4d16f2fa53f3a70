import { expect, test as base, type Locator, type Page, type Route } from '@playwright/test'
import { Resvg } from '@resvg/resvg-js'
import manifest from '../package.json' with { type: 'json' }

/** What the browser tests of all areas share. */

export { expect }

/** The report of a failed test includes the errors that the app has logged. */
export const test = base.extend({
  async page({ page }, run, info) {
    const logged: string[] = []
    page.on('console', message => message.type() === 'error' && logged.push(message.text()))
    page.on('pageerror', error => logged.push(String(error)))
    await run(page)
    if (info.status !== info.expectedStatus && logged.length)
      await info.attach('What the app has logged', { body: logged.join('\n'), contentType: 'text/plain' })
  },
})

export interface Newcomer {
  username: string
  password: string
  uid: number
  user_token: string
  /** The charging accounts that are linked on this phone. */
  e_user_account: string
}

/** A page of the invented companies outside the city. */
export const outside = (path: string) => `http://outside.localhost:${process.env.PORT}/${path}`

export const mainServer = `http://city.localhost:${process.env.PORT}/platform/`

/**
 * Calls a control of the sandbox; `README.md` lists them. Only browsers resolve the sandbox's host names, so the host is sent as
 * a header.
 */
export const control = async (page: Page, name: string, params: Record<string, string> = {}) => {
  const headers = { Host: new URL(outside('')).host }
  const answer = await page.request.get(`http://127.0.0.1:${process.env.PORT}/phone/control/${name}`, { params, headers })
  return answer.json()
}

/** Creates an account for this test alone, with a copy of the data of the resident `like`. */
export const newcomer = (page: Page, like?: string): Promise<Newcomer> => control(page, 'newcomer', like ? { like } : {})

/**
 * Starts the app as if this version had run before, so it doesn't show its guide. `stored`: further entries of the app's store.
 */
export async function start(page: Page, stored: Record<string, string> = {}, address = '/') {
  await fillStore(page, { old_wgtVer: manifest.version, ...stored })
  await page.goto(address)
}

/** Starts the app like `start`, and skips the advert. */
export async function startPastAdvert(page: Page, stored: Record<string, string> = {}, address = '/') {
  await start(page, stored, address)
  await closeAdvert(page)
  await page.waitForFunction(() => window.phone)
}

/** Skips the advert, which every reload shows again. If the tap comes too late, the advert has ended by itself. */
export async function closeAdvert(page: Page) {
  const countdown = page.getByRole('button', { name: /^关闭\d/ })
  await countdown.waitFor()
  await countdown.click({ timeout: 8000 }).catch(() => countdown.waitFor({ state: 'hidden' }))
}

const PAGE = '.pages:not([inert]) > :not([inert]) > :not([inert], .behind)'
const DIALOG = '.veil:not(:has(~ .veil > [role=dialog])) > [role=dialog]'

/** The dialog, view or page in front. Everything else is inert, also a page that is sliding out. */
export const front = (page: Page) => page.locator(`${PAGE}, ${DIALOG}`)
export const button = (page: Page, name: string) => front(page).getByRole('button', { name, exact: true })
/** A button whose text contains this name or matches it, beside other text such as a value or a date. */
export const buttonWith = (page: Page, name: string | RegExp) => front(page).getByRole('button', { name })
/** The web page in the iframe in front. */
export const framed = (page: Page) => front(page).frameLocator('iframe')
export const tap = (page: Page, name: string) => button(page, name).click()
/**
 * Taps in the iframe in front, once its page has slid in. Playwright alone wouldn't wait for that. If the page is only about to open,
 * the frame of the one before is still in front, so the target has to show first.
 */
export async function tapFramed(page: Page, what: string | Locator) {
  const frame = front(page).locator('iframe:visible').last()
  const content = frame.contentFrame()
  const buttonOrLink = (name: string) =>
    content.getByRole('button', { name, exact: true }).or(content.getByRole('link', { name, exact: true }))
  const target = typeof what === 'string' ? buttonOrLink(what) : what
  await target.waitFor()
  await frame.hover()
  const view = await frame.elementHandle()
  // A tap that closes the frame may never be reported as done.
  const frameHidden = view!.waitForElementState('hidden', { timeout: 0 })
  await Promise.race([frameHidden, target.click()])
}
export const type = (page: Page, field: string, text: string) => front(page).getByPlaceholder(field, { exact: true }).fill(text)
/** Taps a control that opens the album, and chooses this picture there. */
export async function pick(page: Page, what: string | Locator, svg: string) {
  const album = page.waitForEvent('filechooser')
  await (typeof what === 'string' ? button(page, what) : what).click()
  await (await album).setFiles({ name: 'picture.png', mimeType: 'image/png', buffer: new Resvg(svg).render().asPng() })
}
/** Expects a page with this title in front. */
export const expectTitle = (page: Page, title: string) =>
  expect(front(page).getByRole('heading', { name: title, exact: true })).toBeVisible()
export const back = (page: Page) => page.evaluate(() => window.phone!.back())
export const tabBar = (page: Page) => page.getByRole('navigation', { name: '主导航' })

/**
 * Taps twice in the same place. The time stamps of the taps lie `apart` ms apart, however busy the machine is. `across`: where in
 * the target, from 0 at its left edge to 1 at its right.
 */
export async function tapTwice(target: Locator, apart = 300, across = 0.5) {
  await target.click({ trial: true })
  const { x, y, width, height } = (await target.boundingBox())!
  const finger = await target.page().context().newCDPSession(target.page())
  const touch = { x: x + width * across, y: y + height / 2 }
  const startedAt = Date.now()
  const tapAt = async (ms: number) => {
    await new Promise(resolve => setTimeout(resolve, startedAt + ms - Date.now()))
    const timestamp = (startedAt + ms) / 1000
    const down = finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [touch], timestamp })
    await Promise.all([down, finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })])
  }
  await Promise.all([tapAt(0), tapAt(apart)])
  await finger.detach()
}

/** Moves a finger up or down. `distances` are its positions, in px below the first one. */
export async function swipe(page: Page, { x, y }: { x: number; y: number }, distances: number[]) {
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', distance?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: distance === undefined ? [] : [{ x, y: y + distance }] })
  await touch('touchStart', 0)
  for (const distance of distances) await touch('touchMove', distance)
  await touch('touchEnd')
}

/** Pulls the page, or a list in it, down. The finger starts `from` px below the top. */
export const pull = (page: Page, from: number) => swipe(page, { x: 200, y: from }, [20, 60, 120, 200, 280])

/** Starts the app signed in as a new copy of the resident `like`. `stored`: further entries of the app's store. */
export async function startAs(page: Page, like = '13800000001', stored: Record<string, string> = {}) {
  const user = await newcomer(page, like)
  const { username, user_token, uid, e_user_account } = user
  await startPastAdvert(page, {
    jk_user_token: user_token,
    jk_user_id: String(uid),
    jk_mobile: username,
    e_user_account,
    ...stored,
  })
  return user
}

/** Starts the app like `startAs`, and waits until the tabs show. */
export async function enter(page: Page, like?: string, stored?: Record<string, string>) {
  const user = await startAs(page, like, stored)
  await expect(tabBar(page)).toBeVisible()
  return user
}

/** Fills the app's store before the first start. */
export const fillStore = (page: Page, stored: Record<string, string>) =>
  page.addInitScript(entries => {
    if (self !== top || sessionStorage.storeFilled) return
    sessionStorage.storeFilled = '1'
    for (const [key, text] of Object.entries(entries)) localStorage.setItem(key, text)
  }, stored)

export const stored = (page: Page, key: string) => page.evaluate(name => localStorage.getItem(name), key)

/** The address of an endpoint of the main server. That of another server's endpoint is given completely, and stays as it is. */
const addressOf = (path: string) => (URL.canParse(path) ? path : mainServer + path)

/** Answers the app's requests to an endpoint instead of the server. */
export const answer = (page: Page, path: string, body: unknown, status = 200) =>
  page.route(`${addressOf(path)}*`, route =>
    route.fulfill({
      status,
      headers: { 'Access-Control-Allow-Origin': '*' },
      contentType: typeof body === 'string' ? 'text/html' : 'application/json',
      body: typeof body === 'string' ? body : JSON.stringify(body),
    }),
  )

/** Lets the app's requests to an endpoint fail, as without a network. */
export const failRequests = (page: Page, path: string) => page.route(`${addressOf(path)}*`, route => route.abort())

/** Matches the address of this endpoint, but not of others whose paths begin with the same text. */
export const endpoint = (path: string) => new RegExp(`^${addressOf(path)}(\\?|$)`)

/** Sends the app's request to the server and returns the answer. The app doesn't get it yet. */
export function reachServer(route: Route) {
  const { host } = new URL(mainServer)
  const url = route.request().url().replace(host, `127.0.0.1:${process.env.PORT}`)
  return route.fetch({ url, headers: { ...route.request().headers(), host } })
}

/** The server handles the app's requests, but the app gets no answer, or the text `instead`. */
export const loseAnswers = (page: Page, path: string, instead?: string) =>
  page.route(endpoint(path), async route => {
    await reachServer(route)
    // A test may have called `unroute` meanwhile.
    if (instead === undefined) await route.abort().catch(() => {})
    else await route.fulfill({ body: instead, headers: { 'Access-Control-Allow-Origin': '*' } })
  })

/** The app gets no answer to the request that `act` sends. Later requests are answered again. */
export async function loseAnswerOnce(page: Page, path: string, act: () => Promise<void>) {
  await loseAnswers(page, path)
  const lost = page.waitForEvent('requestfailed', request => request.url().includes(path))
  await act()
  await lost
  await page.unrouteAll()
}

/** Holds the app's requests to an endpoint until the test calls the returned function. */
export async function holdRequests(page: Page, path: string, answers = (route: Route) => route.continue()) {
  let release!: () => void
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route(`**/${path}*`, route => released.then(() => answers(route)))
  return release
}

export const expectToast = (page: Page, text: string) => expect(page.getByRole('alert').filter({ hasText: text })).toBeVisible()

/** Expects a dialog with this text, and closes it. */
export async function closeAlert(page: Page, text: string) {
  await expect(page.getByRole('dialog')).toContainText(text)
  await tap(page, '确定')
  await expect(page.getByRole('dialog')).toHaveCount(0)
}

/** Opens a hybrid page as the only page. `link` is its address after `/hybrid/html/pages/`. */
export const openHybrid = (page: Page, link: string, extras: object = {}) =>
  page.evaluate(params => window.phone!.open('/pages/WebviewTemplateNoHeader', params), {
    link: `hybrid/html/pages/${link}`,
    extras,
  })

/** Opens a page by a link with the app's scheme, as another app would. */
export async function openLink(page: Page, address: string) {
  await page.waitForFunction(() => window.phone)
  await page.evaluate(link => window.phone!.link(link), `morvane://${address}`)
}
