import { accepted } from '@/api/answers'
import { $api } from '@/api/http'
import { openRoute } from '@/api/opening'
import type { ApiResponse } from '@/api/records'
import { read } from '@/platform/storage'
import type { Channel } from './records'

/** What the city tells about a column beside its answer. */
type SubInfo = ApiResponse & Partial<Pick<Channel, 'front_cover' | 'channal_name' | 'subscriber_flag'>>

export async function getSubInfo(channal_id: Channel['channal_id'], signal: AbortSignal) {
  const tokenRequest = !!read('jk_user_token')
  const fields = { channal_id, type: tokenRequest ? 1 : 0 }
  return accepted(await $api.get<SubInfo>('channal_articles/article/getSubscriberInfo', fields, { tokenRequest, signal }))
}

export const handleColumn = (channal_id: Channel['channal_id']) => openRoute('/pages/subscribe/columnHome', { channal_id })
