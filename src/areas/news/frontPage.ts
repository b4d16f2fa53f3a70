import { prefetch, type PublicRequest } from '@/api/prefetch'

const articles = (channal_id: number, pageSize = 5): PublicRequest => [
  'channal_articles/article/articleList',
  { channal_id, pageSize },
]

/** Parent channel of the news tab's channels. */
export const NEWS = 23964
/** Requests for the parts of the front page. Their answers are the same for all residents. */
export const banners = articles(23966)
export const activities: PublicRequest = ['channal_articles/article/cateList', { pid: 123, pageSize: 2 }]
/** The server calls the menu of the front page "Kestrun", like the tab of the news. */
export const menu: PublicRequest = ['base/home/getApplicationByName', { applicationName: 'Kestrun' }]
export const adverts = articles(31598)
export const recommendedNews = articles(23967, 3)
export const moreAdverts = articles(32856)
export const lastAdverts = articles(48759)
export const videos = articles(33196)

const channels: PublicRequest = ['channal_articles/article/cateList', { pid: NEWS }]

/** Requests what the front page shows first, while the page itself is still loading. */
export const prefetchFrontPage = () => Promise.all([banners, activities, menu, adverts, recommendedNews, channels].map(prefetch))
