import { readdirSync } from 'node:fs'
import type { Page, Request } from '@playwright/test'
import { withPort } from '../sandbox/addresses'
import { findAreas, mergeRecords } from '../sandbox/city/areas'
import { heyin } from '../sandbox/city/residents'
import { button, newcomer, start } from './city'
import { watch } from './faults'

/** Opens any page of the app, as the user and with the parameters that `openings` of the sandbox's areas declare. */

const TABS = '/pages/index/IndexMenu'
const WEB_VIEW_PAGE = '/pages/WebviewTemplateNoHeader'
const HYBRID = '/hybrid/html/pages/'

const openings = mergeRecords((await findAreas()).map(area => area.openings))
const paramsFor = (address: string): object =>
  JSON.parse(withPort(JSON.stringify(openings.get(address)?.given ?? {}), Number(process.env.PORT)))

const pagesIn = (folder: string) =>
  readdirSync(new URL(`../src${folder}`, import.meta.url), { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith('.vue') && !/(^|\/)parts\//.test(file))
    .map(file => folder + file.slice(0, -'.vue'.length))

export const addresses = [...pagesIn('/pages/'), ...pagesIn(HYBRID)].sort()

/** Finds a page by its address, its file, or the end of either. */
export function pageNamed(text: string) {
  const name = text.replace(/^\/?/, '/').replace(/\.(vue|html)$/, '')
  return addresses.find(address => address === name) ?? addresses.find(address => `/src${address}`.endsWith(name))
}

/** The resident as whom the page is opened; '' for a guest. */
export const visitorOf = (address: string) => openings.get(address)?.as ?? heyin

export function grouped(pages: string[], keyOf: (address: string) => string) {
  const groups = new Map<string, string[]>()
  for (const address of pages) groups.set(keyOf(address), [...(groups.get(keyOf(address)) ?? []), address])
  return groups
}

/** Starts the app for a copy of a known resident, or for a guest. Returns a function that opens a page and lists its faults. */
export async function arrive(page: Page, like: string) {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  // Some pages open the camera. With a listener, Playwright shows no file dialog.
  page.on('filechooser', () => {})
  const requestsSettled = watchRequests(page)
  const faults = watch(page)
  const user = like && (await newcomer(page, like))
  const { user_token = '', uid = '', e_user_account = '' } = user || {}
  await start(page, user ? { jk_user_token: user_token, jk_user_id: String(uid), e_user_account } : {})
  await page.waitForFunction(() => window.phone)
  // This tab stores the user's profile, which other pages read.
  if (user) {
    await page.evaluate(shell => window.phone!.open(shell), TABS)
    await button(page, '我的').click()
    await page.waitForFunction(() => 'jk_mobile' in localStorage)
  }
  await requestsSettled()
  const store = await page.evaluate(() => ({ ...localStorage }) as Record<string, string>)

  return async (address: string) => {
    // Some pages only show within another one, some of them after a tap on its button.
    const { within, tap } = openings.get(address) ?? {}
    const given = paramsFor(address)
    const target = within ?? address
    const [route, params] = target.startsWith(HYBRID) ? [WEB_VIEW_PAGE, { link: target, extras: given }] : [target, given]
    await page.evaluate(
      ([to, what, entries]) => {
        localStorage.clear()
        Object.assign(localStorage, entries)
        return window.phone!.open(to, what)
      },
      [route, params, store] as const,
    )
    if (tap) await button(page, tap).click()
    await requestsSettled()
    const shown = await page.evaluate(() => window.phone!.shown())
    return [...(shown.includes(target) ? [] : [`It opens ${shown.at(-1)} instead`]), ...(await faults())]
  }
}

/** Returns a function that waits until no request has been pending for a moment, but no longer than three seconds. */
function watchRequests(page: Page) {
  const pendingRequests = new Set<Request>()
  page.on('request', request => pendingRequests.add(request))
  for (const end of ['requestfinished', 'requestfailed'] as const)
    page.on(end as 'requestfinished', request => pendingRequests.delete(request))
  return async () => {
    for (let tries = 0, quietRounds = 0; tries < 100 && quietRounds < 3; tries++) {
      await page.waitForTimeout(30)
      quietRounds = pendingRequests.size ? 0 : quietRounds + 1
    }
  }
}
