import { accepted } from '@/api/answers'
import { myAjax } from '@/api/hybridClient'
import type { ApiResponse } from '@/api/records'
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
    const { data, update_time, is_recommend } = accepted(await myAjax<Page<T>>(`news/news/${path}`, 'get', asked, { signal }))
    cursor = { update_time, is_recommend }
    return data ?? []
  }
}
