import { dataOf } from '@/api/answers'
import { myAjax } from '@/api/getApiToken'
import type { ApiResponse } from '@/api/records'
import type { OlderArticle, OlderNews } from './records'

/** News and tea companies of the city's tourism topics. Good answers come without an envelope; what has one is a refusal. */

const kinds = { news: 2, companies: 3 }

/** From the row on that `len` tells. */
export async function getTopicRows(uid: string, kind: keyof typeof kinds, len: number, signal: AbortSignal) {
  const fields = { len, type: kinds[kind], uid }
  const answer = await myAjax<OlderNews[] | ApiResponse<OlderNews[]>>('home/feature/newsList', 'get', fields, { signal })
  return Array.isArray(answer) ? answer : dataOf(answer)
}

export async function getTopicArticle(id: string, signal: AbortSignal): Promise<OlderArticle> {
  const answer = await myAjax<OlderArticle & ApiResponse<OlderArticle>>('home/feature/newsDetail', 'get', { id }, { signal })
  return answer.title ? answer : dataOf(answer, { needs: 'title' })
}
