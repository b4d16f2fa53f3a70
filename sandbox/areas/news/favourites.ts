import type { FavouriteItem } from '@/areas/news/records'
import { daysAgo } from '../../times'
import { told } from './articles'

export const favourites = (): FavouriteItem[] =>
  told.slice(0, 15).map(({ id, article: { title, articleType, globalId, href } }, index) => ({
    id,
    title,
    update_time: daysAgo(index * 3, '20:15'),
    articleType,
    globalId: String(globalId),
    channal_id: 23965,
    href,
  }))
