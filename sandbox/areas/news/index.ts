import type { FavouriteItem } from '@/areas/news/records'
import type { Area } from '../../city/areas'
import { done, pageOf, signedIn, type Family } from '../../city/frame'
import { heyin } from '../../city/residents'
import { columnEndpoints, followed } from './columns'
import { favourites } from './favourites'

declare module '../../city/residents' {
  interface Resident {
    favourites: FavouriteItem[]
  }
}

const endpoints: Family = {
  ...columnEndpoints,
  'channal_articles/article/getUserCollect': signedIn(['page', 'pageSize'], ({ resident, fields }) =>
    done(pageOf(resident.favourites, fields)),
  ),
  'channal_articles/article/cancelCollect': signedIn(['article_id'], ({ resident, fields }) => {
    const ids = fields.article_id.split(',')
    resident.favourites = resident.favourites.filter(({ id }) => !ids.includes(String(id)))
    return done()
  }),
}

export default {
  main: endpoints,
  visits: {
    '/pages/publish/Index': { within: '/pages/index/IndexMenu', tap: 'Kestrun' },
    '/pages/microvideo/Microvideo': { within: '/pages/index/IndexMenu', tap: '云Quistel' },
    '/pages/lovelife/lovelife': { within: '/pages/index/IndexMenu', tap: '爱生活' },
  },
  resident: ({ like }) => ({ favourites: like === heyin ? favourites() : [], columns: followed(like) }),
} satisfies Area
