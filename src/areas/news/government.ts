import { send, type Fields } from '@/platform/network'
import { governmentSite, opinionCategory } from '@/settings'
import { timeOf } from '@/shared/times'
import type { Article } from './records'

/** An interview, or a draft on which citizens are to say their opinion, as the city government's website lists it. */
export interface Talk {
  id: string
  catid: string
  title: string
  /** Unix seconds. */
  inputtime?: string
  copyfrom?: string
  review_pic?: string
}

/** What was asked for, or nothing. */
async function ask(fields: Fields, signal: AbortSignal): Promise<unknown> {
  const { text } = await send(`${governmentSite}api.php`, { fields, signal })
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

export const interviews = async (page: number, limit: number, signal: AbortSignal) =>
  ((await ask({ op: 'talk', style: 'json', limit, page }, signal)) as { data?: Talk[] } | undefined)?.data

export const opinions = (page: number, limit: number, signal: AbortSignal) =>
  ask({ op: 'news', catename: opinionCategory, style: 'json', limit, page }, signal) as Promise<Talk[] | undefined>

/** For a list, which draws it like its other articles. */
export const articleOf = ({ id, catid, title, inputtime, review_pic }: Talk): Article => ({
  globalId: id,
  channal_id: Number(catid),
  articleType: 10,
  showType: review_pic ? 20 : 0,
  title,
  publishTime: timeOf(inputtime),
  thumbnailsJson: review_pic ? [review_pic] : [],
})
