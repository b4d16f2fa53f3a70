/*
 * Assembles the news area from its modules into one `Area` object, with endpoints, web pages,
 * menus, generated pictures, outside sites, openings and the state a resident starts with. The
 * groups are merged by spreading, so if two of them define the same key, the later one silently
 * wins. Handlers find a resident's data in the fields that `resident` creates here.
 */
import type { FavouriteItem } from '@/areas/news/records'
import type { Area } from '../../city/areas'
import type { Endpoints } from '../../city/frame'
import { heyin } from '../../city/residents'
import { advertPictures } from './adverts'
import { columnEndpoints, initialColumns } from './columns'
import { articleOpenings, commentEndpoints, sharePages } from './comments'
import { favouriteEndpoints, initialFavourites } from './favourites'
import { government, governmentOpenings } from './government'
import { menuIcons, menus } from './menus'
import { olderEndpoints, olderPages, olderOpenings } from './older'
import { readingEndpoints } from './reading'
import { publishComments, readerPortraits } from './remarks'
import { sceneFile, scenes } from './scenes'
import { tourismEndpoints, tourismPages, tourismOpenings } from './tourism'

/**
 * Adds the field to the city's `Resident` type, so that handlers can use `resident.favourites`
 * without a cast. The value itself comes from `resident` below, and the two have to agree.
 */
declare module '../../city/residents' {
  interface Resident {
    favourites: FavouriteItem[]
  }
}

/**
 * `olderEndpoints` offers some handlers of the other groups again under its own paths, so both
 * paths change the same likes and favourites.
 */
const endpoints: Endpoints = {
  ...readingEndpoints,
  ...columnEndpoints,
  ...commentEndpoints,
  ...favouriteEndpoints,
  ...olderEndpoints,
  ...tourismEndpoints,
}

export default {
  main: endpoints,
  pages: {
    'static/h5/page/neighbours.html': { title: '邻里', text: '谁家有多余的梯子？三号楼的小林想借两天。' },
    ...sharePages,
    ...olderPages,
    ...tourismPages,
  },
  menus,
  generatedFiles: { ...scenes, ...readerPortraits, ...advertPictures, ...menuIcons },
  outside: government,
  controls: { publishComments },
  openings: {
    ...articleOpenings,
    ...governmentOpenings,
    ...olderOpenings,
    ...tourismOpenings,
    '/hybrid/html/pages/news_list/news_list_template': { within: '/pages/index/IndexMenu' },
    '/pages/publish/Index': { within: '/pages/index/IndexMenu', tap: 'Kestrun' },
    '/pages/microvideo/Microvideo': { within: '/pages/index/IndexMenu', tap: '云Quistel' },
    '/pages/lovelife/lovelife': { within: '/pages/index/IndexMenu', tap: '爱生活' },
    '/pages/subscribe/columnHome': { given: { channal_id: 52001 } },
    '/pages/publish/Topic': {
      given: { param: { channelId: 24101, channelName: '秋茶节来了', frontCover: sceneFile('teaHills-day') } },
    },
    '/pages/microvideo/videoDetail': { given: { globalId: 'qs-40-9598', channalId: 24401, articleType: 40 } },
    '/pages/microvideo/imagesDetail': { given: { globalId: 'qs-30-9560', channalId: 24401, articleType: 30 } },
    '/pages/microvideo/imagesComment': { given: { articleId: 9560, isCollect: 0 } },
    '/hybrid/html/pages/news_list/video_list': { within: '/pages/index/IndexMenu', tap: '云Quistel' },
    '/hybrid/html/pages/news_list/column_list': { within: '/pages/subscribe/columnHome', given: { channal_id: 52001 } },
    '/hybrid/html/pages/news_list/subscribe_list': { within: '/pages/subscribe/index' },
  },
  // The set and the list of favourites are made anew on each call, so residents don't share them.
  // Only a resident whose `like` is `heyin` starts with saved articles.
  resident: ({ like }) => ({
    likes: new Set(),
    favourites: like === heyin ? initialFavourites() : [],
    columns: initialColumns(like),
  }),
} satisfies Area
