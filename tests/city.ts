import { expect, test as base, type Locator, type Page, type Route } from '@playwright/test'
import { Resvg } from '@resvg/resvg-js'
import manifest from '../package.json' with { type: 'json' }

/** Shared by the browser tests of all areas. */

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
 * Calls one of the sandbox's controls (see README.md). Only browsers resolve its host names, so the host is given as a header.
 */
export const control = async (page: Page, name: string, params: Record<string, string> = {}) => {
  const headers = { Host: new URL(outside('')).host }
  const answer = await page.request.get(`http://127.0.0.1:${process.env.PORT}/phone/control/${name}`, { params, headers })
  return answer.json()
}

/** An account of its own for every test, with the data of a resident whom the sandbox knows. */
export const newcomer = (page: Page, like?: string): Promise<Newcomer> => control(page, 'newcomer', like ? { like } : {})

/** Starts the app as if this version had run before, so without its guide. */
export async function start(page: Page, stored: Record<string, string> = {}, address = '/') {
  await arrange(page, { old_wgtVer: manifest.version, ...stored })
  await page.goto(address)
}

/** The same, and taps the advert away. */
export async function launch(page: Page, stored: Record<string, string> = {}, address = '/') {
  await start(page, stored, address)
  await closeAdvert(page)
  await page.waitForFunction(() => window.phone)
}

/** Needed after every reload too. The app goes on by itself where the tap comes too late. */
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
/** A button whose name only begins like this, or matches: it also holds a value, a date, an arrow. */
export const row = (page: Page, name: string | RegExp) => front(page).getByRole('button', { name })
/** The web page that is shown in front. */
export const framed = (page: Page) => front(page).frameLocator('iframe')
export const tap = (page: Page, name: string) => button(page, name).click()
/** Taps in an iframe. Playwright alone wouldn't wait until its page has slid in. */
export async function tapFramed(page: Page, what: string | Locator) {
  const frame = page.locator('iframe:visible').last()
  await frame.hover()
  const view = await frame.elementHandle()
  const shown = framed(page)
  const named = (name: string) =>
    shown.getByRole('button', { name, exact: true }).or(shown.getByRole('link', { name, exact: true }))
  // A tap that closes the frame may never be reported as done.
  const gone = view!.waitForElementState('hidden', { timeout: 0 })
  await Promise.race([gone, (typeof what === 'string' ? named(what) : what).click()])
}
export const type = (page: Page, field: string, text: string) => front(page).getByPlaceholder(field, { exact: true }).fill(text)
/** Taps what opens the album, and chooses this drawing there. */
export async function pick(page: Page, what: string | Locator, svg: string) {
  const album = page.waitForEvent('filechooser')
  await (typeof what === 'string' ? button(page, what) : what).click()
  await (await album).setFiles({ name: 'picture.png', mimeType: 'image/png', buffer: new Resvg(svg).render().asPng() })
}
export const titled = (page: Page, title: string) =>
  expect(front(page).getByRole('heading', { name: title, exact: true })).toBeVisible()
export const back = (page: Page) => page.evaluate(() => window.phone!.back())
export const tabBar = (page: Page) => page.getByRole('navigation', { name: '主导航' })

/** Taps twice in one place, `apart` ms apart by the time stamps of the events, however busy the machine is. */
export async function tapTwice(target: Locator, apart = 300, place = 0.5) {
  await target.click({ trial: true })
  const { x, y, width, height } = (await target.boundingBox())!
  const finger = await target.page().context().newCDPSession(target.page())
  const touch = { x: x + width * place, y: y + height / 2 }
  const begun = Date.now()
  const tapAt = async (ms: number) => {
    await new Promise(resolve => setTimeout(resolve, begun + ms - Date.now()))
    const timestamp = (begun + ms) / 1000
    const down = finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [touch], timestamp })
    await Promise.all([down, finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })])
  }
  await Promise.all([tapAt(0), tapAt(apart)])
  await finger.detach()
}

/** A finger moves up or down. `ways` are its distances from the first point, in px, downwards. */
export async function swipe(page: Page, { x, y }: { x: number; y: number }, ways: number[]) {
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', way?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: way === undefined ? [] : [{ x, y: y + way }] })
  await touch('touchStart', 0)
  for (const way of ways) await touch('touchMove', way)
  await touch('touchEnd')
}

/** A finger pulls the page, or a list in it, down from that height. */
export const pull = (page: Page, from: number) => swipe(page, { x: 200, y: from }, [20, 60, 120, 200, 280])

/** Starts the app signed in, with what else the store is to hold. */
export async function launchAs(page: Page, like = '13800000001', stored: Record<string, string> = {}) {
  const user = await newcomer(page, like)
  const { username, user_token, uid, e_user_account } = user
  await launch(page, { jk_user_token: user_token, jk_user_id: String(uid), jk_mobile: username, e_user_account, ...stored })
  return user
}

/** The same, and waits for the tab shell. */
export async function enter(page: Page, like?: string, stored?: Record<string, string>) {
  const user = await launchAs(page, like, stored)
  await expect(tabBar(page)).toBeVisible()
  return user
}

/** Fills the app's store before the first start. */
export const arrange = (page: Page, stored: Record<string, string>) =>
  page.addInitScript(entries => {
    if (self !== top || sessionStorage.arranged) return
    sessionStorage.arranged = '1'
    for (const [key, text] of Object.entries(entries)) localStorage.setItem(key, text)
  }, stored)

export const stored = (page: Page, key: string) => page.evaluate(name => localStorage.getItem(name), key)

/** Of an endpoint, whose path may begin with "/"; another server's is named by its whole address. */
const addressOf = (path: string) => (URL.canParse(path) ? path : mainServer + path)

/** Answers the app's requests in the server's place. */
export const answer = (page: Page, path: string, body: unknown, status = 200) =>
  page.route(`${addressOf(path)}*`, route =>
    route.fulfill({
      status,
      headers: { 'Access-Control-Allow-Origin': '*' },
      contentType: typeof body === 'string' ? 'text/html' : 'application/json',
      body: typeof body === 'string' ? body : JSON.stringify(body),
    }),
  )

/** Requests to that path fail, as without a network. */
export const failRequests = (page: Page, path: string) => page.route(`${addressOf(path)}*`, route => route.abort())

/** Matches only this endpoint, not others whose paths begin like it. */
export const endpoint = (path: string) => new RegExp(`^${addressOf(path)}(\\?|$)`)

/** Passes the request on to the server and returns its answer. The app gets none yet. */
export function reachServer(route: Route) {
  const { host } = new URL(mainServer)
  const url = route.request().url().replace(host, `127.0.0.1:${process.env.PORT}`)
  return route.fetch({ url, headers: { ...route.request().headers(), host } })
}

/** The server handles the requests, but the app gets no answer, or the text `instead`. */
export const loseAnswer = (page: Page, path: string, instead?: string) =>
  page.route(endpoint(path), async route => {
    await reachServer(route)
    if (instead === undefined) await route.abort()
    else await route.fulfill({ body: instead, headers: { 'Access-Control-Allow-Origin': '*' } })
  })

/** The same for the request that `act` sends. Later ones are answered again. */
export async function loseAnswerTo(page: Page, path: string, act: () => Promise<void>) {
  await loseAnswer(page, path)
  const lost = page.waitForEvent('requestfailed', request => request.url().includes(path))
  await act()
  await lost
  await page.unrouteAll()
}

/** Holds answers back until the test calls the returned function. */
export async function hold(page: Page, path: string, answers = (route: Route) => route.continue()) {
  let release!: () => void
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route(`**/${path}*`, route => released.then(() => answers(route)))
  return release
}

/** A toast with this text shows. */
export const told = (page: Page, text: string) => expect(page.getByRole('alert').filter({ hasText: text })).toBeVisible()

/** A dialog with this text shows, and is closed. */
export async function closeAlert(page: Page, text: string) {
  await expect(page.getByRole('dialog')).toContainText(text)
  await tap(page, '确定')
  await expect(page.getByRole('dialog')).toHaveCount(0)
}

/** Opens a hybrid page, whose address begins after `/hybrid/html/pages/`, as the only page. */
export const openHybrid = (page: Page, link: string, extras: object = {}) =>
  page.evaluate(params => window.phone!.open('/pages/WebviewTemplateNoHeader', params), {
    link: `hybrid/html/pages/${link}`,
    extras,
  })

/** Opens a page by a link of the app's scheme, as another app would. */
export async function follow(page: Page, address: string) {
  await page.waitForFunction(() => window.phone)
  await page.evaluate(link => window.phone!.link(link), `morvane://${address}`)
}
