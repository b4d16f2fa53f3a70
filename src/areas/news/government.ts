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

/** Returns the body of the answer. Rejects without a usable one. */
async function request(fields: Fields, signal: AbortSignal) {
  const { status, text } = await send(`${governmentSite}api.php`, { fields, signal })
  if (status < 200 || status >= 300 || ['', 'null'].includes(text.trim())) throw new RequestFailure('请求接口失败')
  return text
}

const requestList = async (fields: Fields, signal: AbortSignal) => JSON.parse(await request({ ...fields, style: 'json' }, signal))

export const getInterviews = async (page: number, limit: number, signal: AbortSignal): Promise<InterviewItem[] | undefined> =>
  (await requestList({ op: 'talk', limit, page }, signal)).data

/** The drafts for public consultation. */
export const getConsultations = (page: number, limit: number, signal: AbortSignal): Promise<GovernmentEntry[] | undefined> =>
  requestList({ op: 'news', catename: opinionCategory, limit, page }, signal)

/** The markup of a draft. */
export const getConsultation = ({ catid, id }: Partial<GovernmentEntry>, signal: AbortSignal) =>
  request({ op: 'cons', catid, id }, signal)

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
