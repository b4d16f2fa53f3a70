import type { ApiResponse } from '@/api/records'
import { hybrid } from '@/api/requests'
import type { LoadPage } from '@/composables/paging'
import type { Fields } from '@/platform/network'

interface Page<T> extends ApiResponse<T[]> {
  update_time?: string
  is_recommend?: number | string
}

/** For a `PagedList` of news, or of comments on it. Each page brings along what the next one is asked with. */
export function newsPages<T>(path: string, fields: Fields): LoadPage<T> {
  let cursor: Fields = {}
  return async (page, _, signal) => {
    const asked = { ...fields, ...(page > 1 && cursor) }
    const options = { tokenRequest: false, whole: true, signal } as const
    const { data, update_time, is_recommend } = await hybrid.get<Page<T>>(`news/news/${path}`, asked, options)
    cursor = { update_time, is_recommend }
    return data ?? []
  }
}
