import { waitForStartLink } from '@/api/opening/links'
import { openTarget } from '@/api/opening/targets'
import { read, remove } from '@/platform/storage'

/** Target of the splash advert. */
export interface AdvertTarget {
  gotoUrl?: string
  /** 0: a page of the main server, 2: a mini program, others: an outside page. */
  isOther?: string
}

/**
 * Opens what had to wait for the tabs: the link that has started the app, a link or advert from before sign-in, and the advert
 * tapped now.
 */
export async function openWaitingTargets(advert: AdvertTarget) {
  const { gotoUrl, isOther } = advert
  // The tabs are created anew after a sign-in, and must not open the advert again.
  delete advert.gotoUrl
  await waitForStartLink()
  const forward = { href: read('forward_page'), isThirdParty: read('forward_page_type') }
  remove('forward_page', 'forward_page_type')
  await openTarget(forward, { fromOutside: true })
  await openTarget({ href: gotoUrl, isThirdParty: isOther }, { fromOutside: true })
}
