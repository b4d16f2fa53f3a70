import { listOf } from '@/api/answers'
import type { Id } from '@/api/records'
import { hybrid } from '@/api/requests'
import type { Fields } from '@/platform/network'
import type { PlainArticle, PlainNews } from './records'

/** News and tea companies of the city's tourism topics. A successful answer is the data itself, without `success`. */

const request = <A extends object>(action: string, fields: Fields, signal: AbortSignal, isGood: (answer: A) => unknown) =>
  hybrid.get<A>(`home/feature/${action}`, fields, {
    whole: true,
    tokenRequest: false,
    by: answer => !!isGood(answer as A),
    signal,
  })

const kinds = { news: 2, companies: 3 }

/** `len`: number of rows already loaded. */
export const getTopicRows = (topicId: string, kind: keyof typeof kinds, len: number, signal: AbortSignal) =>
  request<PlainNews[]>('newsList', { len, type: kinds[kind], uid: topicId }, signal, Array.isArray)

/** A topic in the list of topics. */
export interface FeatureTopic {
  id: Id
  title: string
  images?: string
}

export interface FeatureDetail {
  images?: string
  /** Heading and text of the introduction. */
  content?: string
  detail?: string
  /** Headings of the lists `model2` (news) and `model3` (companies). */
  news?: string
  extra?: string
  model2: (PlainNews & { date?: string })[]
  model3: PlainNews[]
}

export async function getTopics(signal: AbortSignal) {
  const topics = await request<FeatureTopic[]>('getList', {}, signal, Array.isArray)
  return topics.filter(topic => topic?.title)
}

export async function getTopic(id: string, signal: AbortSignal): Promise<FeatureDetail> {
  const topic = await request<FeatureDetail>('detail', { id }, signal, ({ images, content }) => images || content)
  return { ...topic, model2: listOf(topic.model2), model3: listOf(topic.model3) }
}

export const getTopicArticle = (id: string, signal: AbortSignal) =>
  request<PlainArticle>('newsDetail', { id }, signal, ({ title }) => title)
