import { openRoute } from '@/api/opening/openers'
import type { ApiResponse } from '@/api/records'
import { useLoaded, useServer } from '@/composables/requests'
import { onEvent } from '@/platform/events'
import { read } from '@/platform/storage'
import { validChannels } from './channels'
import type { Channel } from './records'

declare module '@/platform/events' {
  interface AppEvents {
    /** Asks a list of columns to reload. */
    refreshSubscribe: undefined
    /** The resident has followed (1) or unfollowed (0) a column. */
    subscribed: { channel: Channel['channal_id']; flag: 0 | 1 }
  }
}

export const isFollowed = (column?: Partial<Channel> | null) => column?.subscriber_flag == 1

interface ColumnQuery {
  /** 1: includes which columns the resident follows. */
  type: number | string
  /** Sent only for the list of all columns. */
  sort?: 1
  pick?(columns: Channel[]): Channel[]
  /** `false`: no loading indicator. */
  waiting?: false
}

/**
 * Loads columns again after a sign-in, because guests follow none, and if one is followed or unfollowed during a reload, whose answer
 * may be outdated.
 */
export function useReloadedFollows({ loading, reload }: Pick<ReturnType<typeof useLoaded>, 'loading' | 'reload'>) {
  onEvent('signedIn', reload)
  onEvent('subscribed', () => void (loading.value && reload()))
}

/** The city's columns: news channels that residents can follow. */
export function useSubscribeList({ pick = columns => columns, waiting, ...fields }: ColumnQuery) {
  const { get } = useServer()
  const columns = useLoaded(async signal => {
    const all = await get<Channel[]>('channal_articles/article/mySubscriber', fields, { needs: true, signal })
    return pick(validChannels(all))
  }, waiting)
  useReloadedFollows(columns)
  return columns
}

/** The answer holds the column's fields beside `success`, not in `data`. */
type SubInfo = ApiResponse & Partial<Channel>

/** A column, and whether the resident follows it. */
export function useSubInfo(channal_id: Channel['channal_id']) {
  const { get } = useServer()
  const column = useLoaded(signal => {
    const tokenRequest = !!read('jk_user_token')
    const fields = { channal_id, type: tokenRequest ? 1 : 0 }
    return get<SubInfo>('channal_articles/article/getSubscriberInfo', fields, { whole: true, tokenRequest, signal })
  }, false)
  useReloadedFollows(column)
  return column
}

/** Opens a column's page. */
export const handleColumn = (channal_id: Channel['channal_id']) => openRoute('/pages/subscribe/columnHome', { channal_id })
