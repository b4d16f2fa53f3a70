import { $api, askAhead } from '@/api/http'
import type { Fields } from '@/platform/network'
import { prepare } from '@/platform/views'

type Question = [path: string, fields: Fields]

const articles = (channal_id: number, pageSize = 5): Question => [
  'channal_articles/article/articleList',
  { channal_id, pageSize },
]

/** Parent of the channels in the news tab's strip. */
export const NEWS = 23964
/** What the front page holds beside its articles; all residents see the same. */
export const banners = articles(23966)
export const activities: Question = ['channal_articles/article/cateList', { pid: 123, pageSize: 2 }]
export const menu: Question = ['base/home/getApplicationByName', { applicationName: 'Kestrun' }]
export const adverts = articles(31598)
export const recommended = articles(23967, 3)
export const moreAdverts = articles(32856)
export const lastAdverts = articles(48759)
export const videos = articles(33196)

export const ask = <T>([path, fields]: Question, signal: AbortSignal) =>
  $api.get<T>(path, fields, { tokenRequest: false, signal })

const MOMENT = 300

/** Has what shows first fetched together with its page, so that it stands in one go. What takes longer than a moment joins it. */
export function prepareFrontPage() {
  const channels: Question = ['channal_articles/article/cateList', { pid: NEWS }]
  const answers = [banners, activities, menu, adverts, recommended, channels].map(question => askAhead(...question))
  const all = Promise.allSettled([prepare('news_list/news_list_template'), ...answers])
  return Promise.race([all, new Promise(resolve => setTimeout(resolve, MOMENT))])
}
