import type { NoticePage } from './records'
import { refused } from '@/components/requests'
import { useView } from '@/platform/views'
import { ajaxRequest } from '@/api/getApiToken'

declare module '@/platform/events' {
  interface AppEvents {
    /** The older shell counts its unread messages anew. */
    setBottomCount: undefined
  }
}

export interface Notices<T> {
  pageSize: number
  load(page: number): Promise<T[] | undefined>
}

/** One's own notices of a kind, page by page. */
export function useNotices<T>(path: string, pageSize: number): Notices<T> {
  const { signal } = useView()
  return {
    pageSize,
    async load(page) {
      const answer = await ajaxRequest<NoticePage<T>>(path, 'get', { page, pageSize }, { signal, indicator: false })
      return answer && (answer.error_code == 0 ? (answer.data ?? []) : refused(answer))
    },
  }
}
