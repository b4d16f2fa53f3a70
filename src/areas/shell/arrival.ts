import { startLinkWaits } from '@/api/opening/links'
import { openTarget } from '@/api/opening/targets'
import { read, remove } from '@/platform/storage'

/** Target of the splash advert. */
export interface Arrival {
  gotoUrl?: string
  isOther?: string
}

/** Opens what had to wait for the tab shell: the target of a link or advert from before sign-in, and that of a tapped advert. */
export async function openWaiting({ gotoUrl, isOther }: Arrival) {
  await startLinkWaits()
  const forward = { href: read('forward_page'), isThirdParty: read('forward_page_type') || 1 }
  remove('forward_page', 'forward_page_type')
  await openTarget(forward, { fromOutside: true })
  await openTarget({ href: gotoUrl, isThirdParty: isOther }, { fromOutside: true })
}
