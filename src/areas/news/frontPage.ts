import { prefetch, type Question } from '@/api/prefetch'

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

const channels: Question = ['channal_articles/article/cateList', { pid: NEWS }]

/** What shows first, asked for before its page has come. */
export const prefetchFrontPage = () => Promise.all([banners, activities, menu, adverts, recommended, channels].map(prefetch))
