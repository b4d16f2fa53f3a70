import { showAlert } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { openOrGoHome, hybridPage } from '@/platform/pages'
import { openMiniProgram } from '@/platform/companies/share'
import { baseUrl, sandbox } from '@/settings'
import { isUnder, isWeb, parseUrl } from '@/shared/addresses'
import { textOf } from '@/shared/texts'
import { HYBRID_ROUTE, showOpenFault, openRoute } from './openers'
import type { MenuEntry, WebviewParam } from '../records'
import { stored } from '../server'
import { openSignIn } from './signIn'

/** Opens targets that a server, a link or a message names. */

export interface Target {
  title?: string
  /** A page of the hybrid layer, a route, a web address, or the id of a mini program. */
  href?: string
  /** Tried when `href` cannot be opened. */
  oldHref?: string
  /** 0: a web page of the main server, 2: a mini program, others: an outside page. */
  isThirdParty?: number | string
  /** 1: needs a signed-in user. */
  tokenFlag?: number | string
  /** Text of the disclaimer, and the key under which the phone stores that it was shown. */
  disclaimer?: string
  storage?: string
  /** Permission codes, joined by ",". */
  permission?: string
  /** Names the service to pages that treat it in a special way. */
  pathId?: string
  /** 1: needs a certified user. */
  certificate?: number | string
}

/** Options for the different sources of targets. */
export interface OpenerRules {
  /** A link or message from outside may have named the target. Pages that only the app itself may open stay closed. */
  fromOutside?: boolean
  /** A menu of the city names it: sign-in comes before every kind of target, and partners' pages learn who is signed in. */
  ofMenu?: boolean
  /** Certification and permissions are asked for as the hybrid layer does. */
  fromHybrid?: boolean
}

/**
 * Opens a route, or a page of the hybrid layer by an address relative to the layer's folder or to the page in front. The query
 * becomes the page's parameters. Rejects with `missing` if the installed version lacks the page.
 */
export async function openLocal(address: string, { fromOutside }: OpenerRules = {}) {
  const { url } = parseUrl(address)
  const isHybrid = url.includes('.html')
  const page = isHybrid ? (hybridPage(`/hybrid/html/${url.replace(/^.*?(?=pages\/)/, '')}`) ?? hybridPage(url)) : url
  if (!page) throw new PhoneError('missing', url)
  const query = fromOutside ? await queryFor(page, address) : address.slice(url.length)
  return isHybrid ? openOrGoHome(HYBRID_ROUTE, { link: page + query }) : openOrGoHome(url + query)
}

/** The parameters that a page accepts from an outside address. Rejects if outside addresses may not open the page. */
async function queryFor(page: string, address: string) {
  const { openToLinks, reserved } = await import('@/reserved')
  const { url, param = {} } = parseUrl(address)
  if (reserved.includes(page)) throw new PhoneError('missing', url)
  const allowed = Object.hasOwn(openToLinks, page) ? openToLinks[page] : []
  const pairs = Object.entries(param).filter(([name]) => allowed.includes(name))
  return pairs.length ? `?${pairs.map(pair => pair.join('=')).join('&')}` : ''
}

/** Key of the electricity bill in menus. The bill's page identifies the resident by a signature in place of the session. */
export const ELECTRICITY_BILL = 'pay_df'

export async function openTarget(target: Target, rules: OpenerRules = {}): Promise<unknown> {
  const { oldHref, isThirdParty, tokenFlag, certificate, storage } = target
  const href = textOf(target.href).trim()
  const signedIn = stored('jk_user_id') && stored('jk_user_token')
  const needsUser = storage === ELECTRICITY_BILL || (tokenFlag == 1 && (rules.ofMenu || isWeb(href)))
  if (needsUser && !signedIn) return openSignIn()
  if (certificate == 1 && !(await checkCertification(rules))) return
  if (isThirdParty == 2) return openMiniProgram(href).catch(() => showAlert('当前环境不支持微信操作!'))
  if (isWeb(href)) return openWebTarget({ ...target, href }, rules)
  if (!href) return
  return openLocal(href, rules).catch(fault =>
    oldHref ? openTarget({ ...target, href: oldHref, oldHref: undefined }, rules) : showOpenFault(fault),
  )
}

// The code for these checks is loaded on demand, to keep the start small.
async function checkCertification({ fromHybrid }: OpenerRules) {
  const { checkCertificate, checkTrueNameIdentify } = await import('./gates')
  return fromHybrid ? checkCertificate() : checkTrueNameIdentify()
}

async function requestPermissions(codes: string, { fromHybrid }: OpenerRules) {
  const { checkEntryPermissions, checkPagePermission } = await import('../permissions')
  return fromHybrid ? checkEntryPermissions(codes) : checkPagePermission(codes)
}

/** Opens a menu entry, which is passed as the server sends it. */
export function openEntry(entry: Partial<MenuEntry>, rules?: OpenerRules) {
  const field = (name: keyof MenuEntry) => textOf(entry[name]).trim()
  return openTarget(
    {
      title: field('name'),
      href: field('newPath'),
      oldHref: field('path'),
      isThirdParty: field('is_other'),
      tokenFlag: field('token'),
      disclaimer: field('prompt'),
      storage: field('key'),
      permission: field('permission'),
      pathId: field('pathId'),
      certificate: field('certificate'),
    },
    { ofMenu: true, ...rules },
  )
}

/** Requests permissions, but opens the page without waiting for the answer. */
function openWebTarget(target: Target, rules: OpenerRules) {
  const { ofMenu } = rules
  const { href = '', title, isThirdParty, tokenFlag, disclaimer, storage, permission, pathId } = target
  if (permission) requestPermissions(permission, rules)
  if (storage === ELECTRICITY_BILL) return openOutsidePage({ title, link: href, life: disclaimer, isStorage: storage })
  const sendsSession = tokenFlag == 1 && (isUnder(href, baseUrl) || (ofMenu && isSafeForSession(href)))
  const link = sendsSession ? withSession(href, ofMenu) : href
  if (String(isThirdParty) === '0' && isUnder(href, baseUrl)) return openRoute(HYBRID_ROUTE, { link, pathId })
  return openOutsidePage({ title, link, life: disclaimer, isStorage: storage })
}

/** Whether nobody can read the session on its way: over https, or in the sandbox, whose companies run on this machine. */
const isSafeForSession = (address: string) =>
  /^https:/i.test(address) || (!!sandbox && isUnder(address, new URL('/', sandbox).href))

/** Adds the session at the very end, because the pages that need it have their routes and queries behind a "#". */
function withSession(address: string, ofMenu?: boolean) {
  const token = stored('jk_user_token')!
  const fields = new URLSearchParams(ofMenu ? { token, user_token: token, user_id: stored('jk_user_id')! } : { token })
  return `${address}${address.includes('?') ? '&' : '?'}${fields}`
}

export const openOutsidePage = (param: WebviewParam) => openRoute('/pages/WebviewTemplate', { param })

/** Opens what a link or a message from outside names. */
export function jumpPage(target: string) {
  const address = textOf(target).trim()
  if (!isWeb(address)) return openLocal(address, { fromOutside: true }).catch(showOpenFault)
  return isUnder(address, baseUrl)
    ? openRoute(HYBRID_ROUTE, { link: address })
    : openOutsidePage({ title: '详情', link: address })
}
