import { accepted } from '@/api/answers'
import type { LoadPage } from '@/components/paging'
import { useGet } from '@/components/requests'
import type { Fields } from '@/platform/network'
import type { Article, ArticlePage } from './records'

/** For a `PagedList`: pages of articles, each found by the cursor that came with the one before. */
export function useArticlePages(path: string, fieldsOf: (page: number) => Fields, get = useGet()): LoadPage<Article> {
  let lastIndex: ArticlePage['orderIndex']
  return async (page, _, signal) => {
    const orderIndex = (page > 1 && lastIndex) || undefined
    const answer = accepted(await get<ArticlePage>(path, { ...fieldsOf(page), orderIndex }, signal))
    lastIndex = answer.orderIndex
    return answer.data ?? []
  }
}
