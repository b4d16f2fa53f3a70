import { openRoute } from '@/api/opening/openers'
import type { ApiResponse } from '@/api/records'
import { useLoaded, useServer } from '@/composables/requests'
import { onEvent } from '@/platform/events'
import { read } from '@/platform/storage'
import { named } from './channels'
import type { Channel } from './records'

declare module '@/platform/events' {
  interface AppEvents {
    /** To a list that shows columns: the resident comes back to it, perhaps following others. */
    refreshSubscribe: undefined
    /** Who is signed in follows a column (1), or no longer. */
    subscribed: { channel: Channel['channal_id']; flag: 0 | 1 }
  }
}

export const isFollowed = (column?: Partial<Channel> | null) => column?.subscriber_flag == 1

interface Choice {
  /** 1: as who is signed in follows them. */
  type: number | string
  sort?: 1
  /** Which of them the page shows. */
  pick?(columns: Channel[]): Channel[]
}

/** For a list of columns: what is on its way may not know of the change yet. */
export const useFollowing = ({ loading, reload }: Pick<ReturnType<typeof useLoaded>, 'loading' | 'reload'>) =>
  onEvent('subscribed', () => void (loading.value && reload()))

/** The city's columns. The indicator shows where a page has nothing else to show. */
export function useSubscribeList({ pick = columns => columns, ...fields }: Choice, waiting?: false) {
  const { get } = useServer()
  const columns = useLoaded(async signal => {
    const all = await get<Channel[]>('channal_articles/article/mySubscriber', fields, { needs: true, signal })
    return pick(named(all))
  }, waiting)
  useFollowing(columns)
  return columns
}

/** What the city tells about one column stands beside its answer. */
type SubInfo = ApiResponse & Partial<Channel>

export function useSubInfo(channal_id: Channel['channal_id']) {
  const { get } = useServer()
  return useLoaded(signal => {
    const tokenRequest = !!read('jk_user_token')
    const fields = { channal_id, type: tokenRequest ? 1 : 0 }
    return get<SubInfo>('channal_articles/article/getSubscriberInfo', fields, { whole: true, tokenRequest, signal })
  }, false)
}

export const handleColumn = (channal_id: Channel['channal_id']) => openRoute('/pages/subscribe/columnHome', { channal_id })
