import { reactive } from 'vue'
import type { WebviewParam } from '@/api/records'
import { stored } from '@/api/server'
import { BILL } from '@/api/opening/targets'
import type { Taken } from '@/components/hosting'
import { showAlert } from '@/platform/dialogs'
import { read, write } from '@/platform/storage'
import { carShare, gridCode, gridSite } from '@/settings'
import { billQuery } from '@/shared/signature'
import { useCarShare } from './carShare'

/** What an outside page needs to be shown; its address may come later. */
export interface Partner {
  link?: string
  takes: Taken[]
  script?: string
}

/** What the city has agreed with the companies whose pages the app shows. `say` tells what went wrong. */
export function usePartner({ link = '', life, isStorage = '' }: Partial<WebviewParam>, say: (text: string) => unknown): Partner {
  if (life && !read(isStorage)) disclaim(life, isStorage)
  if (carShare && link.startsWith(carShare)) return useCarShare(link, say)
  return link && isStorage === BILL ? electricityBill(link) : { link, takes: [] }
}

async function disclaim(text: string, key: string) {
  await showAlert(text, { title: '免责声明', button: '我知道了' })
  if (key) write(key, 'false')
}

/** Who isn't signed in sees what the grid shows to everybody. */
function electricityBill(link: string): Partner {
  const user = stored('jk_user_id')
  if (!user || !gridSite) return { link, takes: [] }
  const partner = reactive<Partner>({ takes: [] })
  const page = `${gridSite}/wxapp_dlsh/mws/mwsMain_initMwsMain.do`
  billQuery(user, gridCode).then(query => (partner.link = `${page}?${query}`))
  return partner
}
