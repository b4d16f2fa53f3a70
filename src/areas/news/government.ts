import { RequestFailure } from '@/api/server'
import { send, type Fields } from '@/platform/network'
import { governmentSite, opinionCategory } from '@/settings'
import { timeOf } from '@/shared/times'
import type { Article } from './records'

/** An entry of the city government's website: an interview, or a draft for public consultation. */
export interface GovernmentEntry {
  id: string
  catid: string
  title: string
  /** Unix seconds. */
  inputtime?: string
  copyfrom?: string
  review_pic?: string
}

export interface InterviewItem extends GovernmentEntry {
  organizers?: string
  guests?: string
  /** Why the interview was held. */
  review?: string
  message_detail?: InterviewLine[] | null
}

export interface InterviewLine {
  /** "主持人", a name that begins with "网友", or a guest. */
  realname?: string
  /** Unix seconds. */
  create_time?: string
  content?: string
}

/** Returns the body of the answer; '' after an error status. */
async function request(fields: Fields, signal: AbortSignal) {
  const { status, text } = await send(`${governmentSite}api.php`, { fields, signal })
  return status >= 200 && status < 300 ? text : ''
}

async function requestList(fields: Fields, signal: AbortSignal): Promise<unknown> {
  try {
    return JSON.parse(await request({ ...fields, style: 'json' }, signal))
  } catch {
    return undefined
  }
}

export const getInterviews = async (page: number, limit: number, signal: AbortSignal) =>
  ((await requestList({ op: 'talk', limit, page }, signal)) as { data?: InterviewItem[] } | undefined)?.data

/** The drafts for public consultation. */
export const getConsultations = (page: number, limit: number, signal: AbortSignal) =>
  requestList({ op: 'news', catename: opinionCategory, limit, page }, signal) as Promise<GovernmentEntry[] | undefined>

/** The markup of a draft. */
export async function opinionText({ catid, id }: Partial<GovernmentEntry>, signal: AbortSignal) {
  const text = await request({ op: 'cons', catid, id }, signal)
  if (['', 'null'].includes(text.trim())) throw new RequestFailure('请求接口失败')
  return text
}

/** Converts an entry for lists of articles. `articleType` 10: a text. `showType` 20: with a small picture, 0: the title alone. */
export const articleOf = ({ id, catid, title, inputtime, review_pic }: GovernmentEntry): Article => ({
  globalId: id,
  channal_id: Number(catid),
  articleType: 10,
  showType: review_pic ? 20 : 0,
  title,
  publishTime: timeOf(inputtime),
  thumbnailsJson: review_pic ? [review_pic] : [],
})
