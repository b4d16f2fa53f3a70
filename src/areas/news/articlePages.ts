import type { Options } from '@/api/requests'
import { onlyShown, type LoadPage } from '@/composables/paging'
import { useServer } from '@/composables/requests'
import type { Fields } from '@/platform/network'
import type { Article, ArticlePage } from './records'

/** Loader for a `PagedList` of articles. Each page is requested with the cursor that the previous answer contained. */
export function useArticlePages(path: string, fieldsOf: (page: number) => Fields, options?: Options): LoadPage<Article> {
  const { get } = useServer()
  let lastIndex: ArticlePage['orderIndex']
  return async (page, _, signal) => {
    const orderIndex = (page > 1 && lastIndex) || undefined
    const answer = await get<ArticlePage>(path, { ...fieldsOf(page), orderIndex }, { ...options, whole: true, signal })
    lastIndex = answer.orderIndex
    return onlyShown(answer.data ?? [], ({ title }) => title)
  }
}
