import { reactive } from 'vue'
import type { WebviewParam } from '@/api/records'
import { stored } from '@/api/server'
import { ELECTRICITY_BILL } from '@/api/opening/targets'
import type { OwnLink } from '@/components/hosting'
import { showAlert } from '@/platform/dialogs'
import { read, write } from '@/platform/storage'
import { carShare, gridCode, gridSite } from '@/settings'
import { billQuery } from '@/shared/signature'
import { useCarShare } from './carShare'

/** How to show a partner company's page. `link` may be set later. */
export interface PartnerPage {
  link?: string
  /** Links in the page that the app handles itself. */
  linksForApp: OwnLink[]
  /** A script to run within the page. */
  script?: string
}

/**
 * What the app does for partner companies' pages: it shows their disclaimers, the way to a shared car, and the resident's own
 * electricity bill. `say` shows error messages.
 */
export function usePartnerPage(
  { link = '', life: disclaimer, isStorage: storeKey = '' }: Partial<WebviewParam>,
  say: (text: string) => unknown,
): PartnerPage {
  if (disclaimer && !read(storeKey)) showDisclaimer(disclaimer, storeKey)
  if (carShare && link.startsWith(carShare)) return useCarShare(link, say)
  return link && storeKey === ELECTRICITY_BILL ? electricityBill(link) : { link, linksForApp: [] }
}

async function showDisclaimer(text: string, storeKey: string) {
  await showAlert(text, { title: '免责声明', button: '我知道了' })
  // Any stored text means that the disclaimer was confirmed.
  if (storeKey) write(storeKey, 'false')
}

/** The bill's page identifies the resident by a signed address. Guests get the plain page. */
function electricityBill(link: string): PartnerPage {
  const user = stored('jk_user_id')
  if (!user || !gridSite) return { link, linksForApp: [] }
  const partnerPage = reactive<PartnerPage>({ linksForApp: [] })
  const page = `${gridSite}/wxapp_dlsh/mws/mwsMain_initMwsMain.do`
  billQuery(user, gridCode).then(query => (partnerPage.link = `${page}?${query}`))
  return partnerPage
}
