/*
 * Searches services, posts, news, videos and affairs for one word. `find` runs all five searches
 * and files the results under codes. The overview endpoint shows the first three of each kind, and
 * the detail endpoint pages through one kind.
 */
import type { Area } from '../../city/areas'
import { done, openToGuests, pageOf, type Call, type Endpoints } from '../../city/frame'
import { fullAddress, inForum, nameOf } from '../forum/posts'
import { foundNews } from '../news/older'
import { affairEndpoints } from './government/affairs'

/**
 * Posts with a film are left to `foundVideos`, so no post appears under both kinds.
 */
const foundPosts = (call: Call) =>
  inForum()
    .filter(({ film }) => !film)
    .map(({ id, picture, content, by, time, comments }) => ({
      id,
      path: picture,
      img_width: 800,
      img_height: 500,
      title: content,
      uid: nameOf(by, call.city),
      create_time: time.slice(0, 16),
      comments: comments.length,
    }))

const foundVideos = () =>
  inForum()
    .filter(({ film }) => film)
    .map(({ id, picture = '', content }) => ({ id, type: 1, cover_url: fullAddress(picture), desc: content }))

/**
 * `path` changes its meaning here: it takes the value of `newPath`, and the entry's former `path`
 * moves to `oldPath`.
 */
const servicesOf = ({ city }: Call) =>
  city.menus.flatMap(({ application }) =>
    application.map(({ img, newPath, path, ...entry }) => ({
      ...entry,
      title: entry.name,
      icon: img,
      path: newPath,
      oldPath: path,
      token: undefined,
      certificate: undefined,
    })),
  )

const affairsFor = (call: Call, search: string) => {
  const { answer } = affairEndpoints['administration/administration/indexSearch']
  // Calls the endpoint's answer directly, with the search word as the only field and no resident.
  // This works only as long as that answer doesn't read the resident.
  const found = answer({ ...call, fields: { search }, resident: undefined! }) as Record<string, { id: number }[]>
  return [...found.person, ...found.company]
}

/** Search results by the codes of their kinds, which `kindNames` names. */
function find(call: Call, word: string): Record<string, object[]> {
  const matching = <T>(rows: T[], textOf: (row: T) => string) => rows.filter(row => textOf(row).includes(word))
  const services = matching(servicesOf(call), ({ name, description }) => `${name} ${description}`)
  // The menus repeat some services, such as 缴费大厅 under 首页 and in its group. The Map leaves one per
  // name, at the place of the first but with the data of the last.
  return {
    1: [...new Map(services.map(service => [service.name, service])).values()],
    2: matching(foundPosts(call), ({ title }) => title),
    3: matching(foundNews, ({ title }) => title),
    4: matching(foundVideos(), ({ desc }) => desc),
    5: affairsFor(call, word),
  }
}

/**
 * Indexed by code, so 3 gives `news`. The codes start at 1, hence the filler at 0.
 */
const kindNames = ['', 'application', 'forum', 'news', 'videos', 'administration']

export const searchEndpoints: Endpoints = {
  'search/SearchAll/index': openToGuests(['name'], call => {
    // Kinds without results are left out entirely, not sent as empty lists.
    const found = Object.entries(find(call, call.fields.name)).filter(([, list]) => list.length)
    return done(
      Object.fromEntries(found.map(([code, list]) => [kindNames[+code], { second_type: code, list: list.slice(0, 3) }])),
    )
  }),
  'search/SearchAll/AllDetail': openToGuests(['name', 'second_type'], call =>
    done(pageOf(find(call, call.fields.name)[call.fields.second_type] ?? [], call.fields)),
  ),
}

export const searchOpenings: Area['openings'] = {
  '/hybrid/html/pages/index/main_search_list': { given: { type: 3, searchWord: '茶' } },
}
