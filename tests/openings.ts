import { readdirSync } from 'node:fs'
import type { Page, Request } from '@playwright/test'
import { withPort } from '../sandbox/addresses'
import { findAreas, joined } from '../sandbox/city/areas'
import { heyin } from '../sandbox/city/residents'
import { button, newcomer, start } from './city'
import { watch } from './faults'

/** Opens any page of the app, as the user and with the parameters that `openings` of the sandbox's areas declare. */

const SHELL = '/pages/index/IndexMenu'
const HOST = '/pages/WebviewTemplateNoHeader'
const HYBRID = '/hybrid/html/pages/'

const openings = joined((await findAreas()).map(area => area.openings))
const givenTo = (address: string): object =>
  JSON.parse(withPort(JSON.stringify(openings.get(address)?.given ?? {}), Number(process.env.PORT)))

const pagesBelow = (folder: string) =>
  readdirSync(new URL(`../src${folder}`, import.meta.url), { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith('.vue') && !/(^|\/)parts\//.test(file))
    .map(file => folder + file.slice(0, -'.vue'.length))

export const addresses = [...pagesBelow('/pages/'), ...pagesBelow(HYBRID)].sort()

/** Finds a page by its address, its file, or the end of either. */
export function pageNamed(text: string) {
  const name = text.replace(/^\/?/, '/').replace(/\.(vue|html)$/, '')
  return addresses.find(address => address === name) ?? addresses.find(address => `/src${address}`.endsWith(name))
}

export const visitorOf = (address: string) => openings.get(address)?.as ?? heyin

export function grouped(pages: string[], keyOf: (address: string) => string) {
  const groups = new Map<string, string[]>()
  for (const address of pages) groups.set(keyOf(address), [...(groups.get(keyOf(address)) ?? []), address])
  return groups
}

/** Starts the app for a copy of a known resident, or for a guest. Returns a function that opens a page and lists its faults. */
export async function arrive(page: Page, like: string) {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  // Some pages open the camera. It stays open.
  page.on('filechooser', () => {})
  const settled = settling(page)
  const faults = watch(page)
  const user = like && (await newcomer(page, like))
  const { user_token = '', uid = '', e_user_account = '' } = user || {}
  await start(page, user ? { jk_user_token: user_token, jk_user_id: String(uid), e_user_account } : {})
  await page.waitForFunction(() => window.phone)
  // Other pages read what this tab stores.
  if (user) {
    await page.evaluate(shell => window.phone!.open(shell), SHELL)
    await button(page, '我的').click()
    await page.waitForFunction(() => 'jk_mobile' in localStorage)
  }
  await settled()
  const store = await page.evaluate(() => ({ ...localStorage }) as Record<string, string>)

  return async (address: string) => {
    const { within, tap } = openings.get(address) ?? {}
    const given = givenTo(address)
    const shows = within ?? address
    const [route, params] = shows.startsWith(HYBRID) ? [HOST, { link: shows, extras: given }] : [shows, given]
    await page.evaluate(
      ([to, what, entries]) => {
        localStorage.clear()
        Object.assign(localStorage, entries)
        return window.phone!.open(to, what)
      },
      [route, params, store] as const,
    )
    if (tap) await button(page, tap).click()
    await settled()
    const shown = await page.evaluate(() => window.phone!.shown())
    return [...(shown.includes(shows) ? [] : [`It leads on to ${shown.at(-1)}`]), ...(await faults())]
  }
}

/** Waits until no request has been pending for a moment, or for three seconds at most. */
function settling(page: Page) {
  const underWay = new Set<Request>()
  page.on('request', request => underWay.add(request))
  for (const end of ['requestfinished', 'requestfailed'] as const)
    page.on(end as 'requestfinished', request => underWay.delete(request))
  return async () => {
    for (let tries = 0, calm = 0; tries < 100 && calm < 3; tries++) {
      await page.waitForTimeout(30)
      calm = underWay.size ? 0 : calm + 1
    }
  }
}
