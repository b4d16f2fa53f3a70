import { main } from '../../addresses'
import type { Area } from '../../city/areas'
import { done, open, pageOf, refused, type Call, type Family } from '../../city/frame'
import { daysAgo } from '../../times'
import { foundNews } from '../news/older'
import { sceneFile, type Scene } from '../news/scenes'
import { affairEndpoints } from './government/affairs'

type Told = [title: string, scene: Scene, writer: string, text: string]

const posts: Told[] = [
  ['茶山上的露营地，晚上冷不冷？', 'teaHills-night', '南风', '十月底去的，夜里六度，营地有热水和毛毯。带一双厚袜子就好。'],
  ['求推荐：适合带老人走的环湖路线', 'lake-day', '芦苇荡', '从澄湾码头往西走，全程没有台阶，每三百米有一张长椅。'],
  ['夜市哪家的豆腐脑最好吃', 'market-night', '一勺糖', '石桥豆制品坊，九点以后去，老板会多给一勺。'],
  ['公交卡丢了，司机师傅追了半条街还给我', 'bus-dusk', '小满', '6路车的师傅，谢谢您。我请您喝茶！'],
  ['老街下雨天拍照的三个好位置', 'oldTown-dawn', '不带伞', '钟楼台阶、望潮书店二楼、青石巷口。'],
]

const videos: Told[] = [
  ['一分钟看完茶山日出', 'teaHills-dawn', '护林员小陆', ''],
  ['老街的灯一盏一盏亮起来', 'oldTown-dusk', '方阿姨', ''],
  ['湖上的雾，像谁在煮茶', 'lake-dawn', '摆渡人', ''],
  ['夜市收摊以后', 'market-dusk', '一勺糖', ''],
]

const listed = {
  posts: posts.map(([title, scene, uid], place) => ({
    id: place + 1,
    path: sceneFile(scene),
    img_width: 800,
    img_height: 500,
    title,
    uid,
    create_time: daysAgo(place, '20:15').slice(0, 16),
    comments: 12 + ((place * 31) % 80),
  })),
  videos: videos.map(([desc, scene], place) => ({ id: place + 1, type: 1, cover_url: main(sceneFile(scene)), desc })),
}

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
  const found = answer({ ...call, fields: { search }, resident: undefined! }) as Record<string, { id: number }[]>
  return [...found.person, ...found.company]
}

/** By the codes of their kinds. */
function find(call: Call, word: string): Record<string, object[]> {
  const holding = <T>(rows: T[], textOf: (row: T) => string) => rows.filter(row => textOf(row).includes(word))
  const services = holding(servicesOf(call), ({ name, description }) => `${name} ${description}`)
  return {
    1: [...new Map(services.map(service => [service.name, service])).values()],
    2: holding(listed.posts, ({ title }) => title),
    3: holding(foundNews, ({ title }) => title),
    4: holding(listed.videos, ({ desc }) => desc),
    5: affairsFor(call, word),
  }
}

const names = ['', 'application', 'forum', 'news', 'videos', 'administration']

const page = (told: Told[], id = '') => {
  const found = told[Number(id) - 1]
  if (!found) return refused('内容已被作者删除')
  const [title, scene, writer, text] = found
  return done([{ picture: main(sceneFile(scene)), title, text, time: writer }])
}

export const searchEndpoints: Family = {
  'search/SearchAll/index': open(['name'], call => {
    const found = Object.entries(find(call, call.fields.name)).filter(([, list]) => list.length)
    return done(Object.fromEntries(found.map(([code, list]) => [names[+code], { second_type: code, list: list.slice(0, 3) }])))
  }),
  'search/SearchAll/AllDetail': open(['name', 'second_type'], call =>
    done(pageOf(find(call, call.fields.name)[call.fields.second_type] ?? [], call.fields)),
  ),
  'forum/post/detail': { needs: [], unsigned: true, answer: ({ fields }) => page(posts, fields.postId) },
  'forum/video/detail': { needs: [], unsigned: true, answer: ({ fields }) => page(videos, fields.videoId) },
}

export const forumPages: Area['pages'] = {
  'static/h5/page/forum/hot_detail.html': { title: '帖子', rows: 'forum/post/detail' },
  'static/h5/page/forum/small_video_detail.html': { title: '小视频', rows: 'forum/video/detail' },
}

export const searchOpenings: Area['openings'] = {
  '/hybrid/html/pages/index/main_search_list': { given: { type: 3, searchWord: '茶' } },
  '/hybrid/html/pages/index/main_search_detail': {
    given: { link: main('static/h5/page/forum/hot_detail.html'), urlId: 'hot_detail.html', postId: 1 },
  },
}
