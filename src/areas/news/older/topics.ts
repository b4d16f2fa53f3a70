import { listOf } from '@/api/answers'
import type { Id } from '@/api/records'
import { hybrid } from '@/api/requests'
import type { Fields } from '@/platform/network'
import type { OlderArticle, OlderNews } from './records'

/** News and tea companies of the city's tourism topics. Successful answers are bare data; an envelope means a refusal. */

const ask = <A extends object>(action: string, fields: Fields, signal: AbortSignal, isGood: (answer: A) => unknown) =>
  hybrid.get<A>(`home/feature/${action}`, fields, {
    whole: true,
    tokenRequest: false,
    by: answer => !!isGood(answer as A),
    signal,
  })

const kinds = { news: 2, companies: 3 }

/** `len`: number of rows already loaded. */
export const getTopicRows = (uid: string, kind: keyof typeof kinds, len: number, signal: AbortSignal) =>
  ask<OlderNews[]>('newsList', { len, type: kinds[kind], uid }, signal, Array.isArray)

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
  model2: (OlderNews & { date?: string })[]
  model3: OlderNews[]
}

export async function getTopics(signal: AbortSignal) {
  const topics = await ask<FeatureTopic[]>('getList', {}, signal, Array.isArray)
  return topics.filter(topic => topic?.title)
}

export async function getTopic(id: string, signal: AbortSignal): Promise<FeatureDetail> {
  const topic = await ask<FeatureDetail>('detail', { id }, signal, ({ images, content }) => images || content)
  return { ...topic, model2: listOf(topic.model2), model3: listOf(topic.model3) }
}

export const getTopicArticle = (id: string, signal: AbortSignal) =>
  ask<OlderArticle>('newsDetail', { id }, signal, ({ title }) => title)
