import { onLink, startLink } from '@/platform/app'
import { back, stack } from '@/platform/pages'
import { remove, write } from '@/platform/storage'
import { baseUrl } from '@/settings'
import { isUnder, isWeb, parseUrl } from '@/shared/addresses'
import { stored } from '../server'
import { jumpPage } from './targets'

const SCHEME = 'morvane://'

/** What a link of the app's scheme names: a web address, or a page's path with its query. '' for no such link. */
export function targetOf(link: string) {
  const start = link.indexOf(SCHEME)
  const rest = start < 0 ? '' : link.slice(start + SCHEME.length).trim()
  // Phones and browsers drop the colon of an address that stands within an address.
  const address = rest.replace(/^(https?)(?=\/\/)/i, '$1:')
  return !rest || isWeb(address) ? address : `/${rest}`
}

/**
 * Opens what a link names. A link that has started the app is stored until the tab bar shows; one that comes while nobody is signed
 * in, until sign-in.
 */
export function handleDeepLink(link: string, { hasStartedApp = false } = {}) {
  const target = targetOf(link)
  if (!target) return
  const token = stored('jk_user_token')
  if (!hasStartedApp && token && stored('jk_user_id')) return follow(target)

  // A partner app that signs in with the resident's account waits for an answer.
  if (!hasStartedApp && !token && parseUrl(target).url.includes('authorize.html')) return jumpPage(target)
  write('forward_page', target)
  // 0: a page of the main server, 1: an outside page.
  if (isWeb(target)) write('forward_page_type', isUnder(target, baseUrl) ? '0' : '1')
  else remove('forward_page_type')
}

const RECHARGE = '/pages/electric/e_my/reChange'

/** Payment apps return by a link to the recharge page, which has opened them. If that page is still open, it shows again. */
function follow(target: string) {
  const index = target.startsWith(RECHARGE) ? stack.value.indexOf(RECHARGE) : -1
  const pagesAbove = stack.value.length - 1 - index
  if (index < 0) return jumpPage(target)
  if (pagesAbove) return back(pagesAbove)
}

let storing = Promise.resolve()

/** Settles once the link that has started the app, if there is one, is stored for the tab bar. */
export const waitForStartLink = () => storing

export function listenToLinks() {
  onLink(link => handleDeepLink(link))
  storing = startLink().then(link => handleDeepLink(link, { hasStartedApp: true }))
}
