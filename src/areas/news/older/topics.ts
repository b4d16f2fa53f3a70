import { dataOf, listOf } from '@/api/answers'
import { myAjax } from '@/api/hybridClient'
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

/** In the list of topics. */
export interface FeatureTopic {
  id: number | string
  title: string
  images?: string
}

export interface FeatureDetail {
  images?: string
  /** Heading and text of what introduces it. */
  content?: string
  detail?: string
  /** Headings of its news and of its companies. */
  news?: string
  extra?: string
  model2: (OlderNews & { date?: string })[]
  model3: OlderNews[]
}

export async function getTopics(signal: AbortSignal) {
  const answer = await myAjax<FeatureTopic[] | ApiResponse<FeatureTopic[]>>('home/feature/getList', 'get', {}, { signal })
  return (Array.isArray(answer) ? answer : dataOf(answer)).filter(topic => topic?.title)
}

export async function getTopic(id: string, signal: AbortSignal): Promise<FeatureDetail> {
  const answer = await myAjax<FeatureDetail & ApiResponse<FeatureDetail>>('home/feature/detail', 'get', { id }, { signal })
  const topic = answer.images || answer.content ? answer : dataOf(answer, { needs: 'content' })
  return { ...topic, model2: listOf(topic.model2), model3: listOf(topic.model3) }
}

export async function getTopicArticle(id: string, signal: AbortSignal): Promise<OlderArticle> {
  const answer = await myAjax<OlderArticle & ApiResponse<OlderArticle>>('home/feature/newsDetail', 'get', { id }, { signal })
  return answer.title ? answer : dataOf(answer, { needs: 'title' })
}
