import { tell } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { packagePage } from '@/platform/findView'
import { open } from '@/platform/pages'
import { openMiniProgram } from '@/platform/share'
import { reserved } from '@/reserved'
import { baseUrl, sandbox } from '@/settings'
import { isUnder, isWeb, parseUrl } from '@/shared/addresses'
import { checkTrueNameIdentify } from './gates'
import { HOST, notOpened, openRoute } from './opening'
import { checkPagePermission } from './permissions'
import type { MenuEntry, WebviewParam } from './records'
import { stored } from './server'
import { openSignIn } from './signIn'

/** What a server, a link or a message names, and how it opens. */

export interface Target {
  title?: string
  /** A page of the package, a route, a web address, or the id of a mini program. */
  href?: string
  /** Tried when `href` cannot be opened. */
  oldHref?: string
  /** 0: a web page of the main server, 2: a mini program, others: an outside page. */
  isThirdParty?: number | string
  /** 1: needs a signed-in user. */
  tokenFlag?: number | string
  /** Text of the disclaimer, and the key under which the store remembers that it was shown. */
  disclaimer?: string
  storage?: string
  /** Permission codes, joined by ",". */
  permission?: string
  pathId?: string
  /** 1: needs a certified user. */
  certificate?: number | string
}

/** What differs from opener to opener. */
export interface OpenerRules {
  /** The target may come from outside, for which some pages don't exist. */
  fromOutside?: boolean
  /** Sign-in comes before every target that needs it, not only before web pages. */
  signInFirst?: boolean
  /** What a page learns by its address of who is signed in: pages of the main server, */
  session?: (token: string, user: string) => Record<string, string>
  /** and partners' too, where nobody else can read it on its way. */
  partners?: boolean
  /** Asked before what only certified users may open. */
  isCertified?: () => Promise<boolean>
}

/** Rejects with `missing` for a page that the package lacks. The address's query becomes the page's parameters. */
export async function openLocal(address: string, { fromOutside }: OpenerRules = {}) {
  const { url } = parseUrl(address)
  const hybrid = url.includes('.html') && `/hybrid/html/${address.replace(/^[^?]*?(?=pages\/)/, '')}`
  const page = hybrid ? packagePage(hybrid) : url
  if (!page || (fromOutside && reserved.includes(page))) throw new PhoneError('missing', url)
  return hybrid ? open(HOST, { link: hybrid }) : open(address)
}

export async function openTarget(target: Target, rules: OpenerRules = {}): Promise<unknown> {
  const { href = '', oldHref, isThirdParty, tokenFlag, certificate } = target
  const signedIn = stored('jk_user_id') && stored('jk_user_token')
  if (tokenFlag == 1 && !signedIn && (rules.signInFirst || isWeb(href))) return openSignIn('over')
  if (certificate == 1 && !(await (rules.isCertified ?? checkTrueNameIdentify)())) return
  if (isThirdParty == 2) return openMiniProgram(href).catch(() => tell('当前环境不支持微信操作!'))
  if (isWeb(href)) return openWebTarget(target, rules)
  if (!href) return
  return openLocal(href, rules).catch(fault =>
    oldHref ? openTarget({ ...target, href: oldHref, oldHref: undefined, certificate: undefined }, rules) : notOpened(fault),
  )
}

/** A menu entry as the server sends it. */
export const openEntry = (entry: MenuEntry, rules?: OpenerRules) =>
  openTarget(
    {
      title: entry.name,
      href: entry.newPath,
      oldHref: entry.path,
      isThirdParty: entry.is_other,
      tokenFlag: entry.token,
      disclaimer: entry.prompt,
      storage: entry.key,
      permission: entry.permission,
      pathId: entry.pathId,
      certificate: entry.certificate,
    },
    rules,
  )

/** It opens at once, whatever the user answers to the permissions that it will want. */
function openWebTarget(target: Target, { session, partners }: OpenerRules) {
  const { href = '', title, isThirdParty, tokenFlag, disclaimer, storage, permission, pathId } = target
  if (permission) checkPagePermission(permission)
  const learns = tokenFlag == 1 && (isUnder(href, baseUrl) || (partners && isPrivate(href)))
  const link = learns ? withSession(href, session) : href
  if (String(isThirdParty) === '0') return openRoute(HOST, { link, pathId })
  return openOutsidePage({ title, link, life: disclaimer, isStorage: storage })
}

/** The sandbox's companies answer on this machine. */
const isPrivate = (address: string) => /^https:/i.test(address) || (!!sandbox && isUnder(address, new URL('/', sandbox).href))

/** At the very end: the routes of such pages stand behind a "#", and so do their queries. */
function withSession(address: string, session: OpenerRules['session'] = token => ({ token })) {
  const fields = new URLSearchParams(session(stored('jk_user_token')!, stored('jk_user_id')!))
  return `${address}${address.includes('?') ? '&' : '?'}${fields}`
}

export const openOutsidePage = (param: WebviewParam) => openRoute('/pages/WebviewTemplate', { param })

/** Opens what a link or a message from outside names. */
export function jumpPage(address: string) {
  if (!isWeb(address)) return openLocal(address, { fromOutside: true }).catch(notOpened)
  return isUnder(address, baseUrl) ? openRoute(HOST, { link: address }) : openOutsidePage({ title: '详情', link: address })
}
