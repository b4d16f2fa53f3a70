import { reactive } from 'vue'
import type { WebviewParam } from '@/api/records'
import { stored } from '@/api/server'
import { BILL } from '@/api/opening/targets'
import type { OwnLink } from '@/components/hosting'
import { showAlert } from '@/platform/dialogs'
import { read, write } from '@/platform/storage'
import { carShare, gridCode, gridSite } from '@/settings'
import { billQuery } from '@/shared/signature'
import { useCarShare } from './carShare'

/** How to show a partner's page. `link` may be set later. */
export interface Partner {
  link?: string
  ownLinks: OwnLink[]
  script?: string
}

/** Special treatment of partner companies' pages: disclaimers, the car-share's navigation, the electricity bill. `say` shows errors. */
export function usePartner({ link = '', life, isStorage = '' }: Partial<WebviewParam>, say: (text: string) => unknown): Partner {
  if (life && !read(isStorage)) disclaim(life, isStorage)
  if (carShare && link.startsWith(carShare)) return useCarShare(link, say)
  return link && isStorage === BILL ? electricityBill(link) : { link, ownLinks: [] }
}

async function disclaim(text: string, key: string) {
  await showAlert(text, { title: '免责声明', button: '我知道了' })
  if (key) write(key, 'false')
}

/** Adds the resident's identity to the power company's address. Guests get the plain page. */
function electricityBill(link: string): Partner {
  const user = stored('jk_user_id')
  if (!user || !gridSite) return { link, ownLinks: [] }
  const partner = reactive<Partner>({ ownLinks: [] })
  const page = `${gridSite}/wxapp_dlsh/mws/mwsMain_initMwsMain.do`
  billQuery(user, gridCode).then(query => (partner.link = `${page}?${query}`))
  return partner
}
