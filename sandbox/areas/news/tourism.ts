/*
 * Serves the tourism topics, both through endpoints and as a shared web page. Rows become records
 * once on loading, with dates counted back from that moment. `featureOf` puts a topic together for
 * the page and for the detail endpoint, so both show the same data. The list and the detail of
 * single articles read the same records directly.
 */
import type { Area } from '../../city/areas'
import { openToGuests, refused, type Endpoints } from '../../city/frame'
import { daysAgo } from '../../times'
import { sceneFile, type Scene } from './scenes'
import { topicPages } from './topicPage'

/** Tourism topics. Their endpoints answer with the data alone, without `success`. */

type ArticleRow = [title: string, scene: Scene, ...paragraphs: string[]]

/**
 * The newest first: `recordsOf` derives both id and date from the position.
 */
const news: ArticleRow[] = [
  [
    '南山茶场开放夜宿，推窗就是茶垄',
    'teaHills-night',
    '十二间木屋散落在茶垄之间。',
    '夜里没有路灯，每位住客会领到一盏小提灯，萤火虫比灯还多。',
  ],
  ['采茶体验路线上线，两小时学会“一芽一叶”', 'teaHills-dawn', '跟着茶农上山，采下的鲜叶当天炒好，走的时候带回家。'],
  [
    '古茶道修复完工，八百级石阶重见天日',
    'forest-day',
    '石阶上的凹痕，是三百年来挑茶人的脚印。',
    '沿途补了六处歇脚的石凳，没有装一盏灯。',
  ],
  [
    '秋茶节日程公布：斗茶、茶山音乐会和露天电影',
    'lanterns-dusk',
    '活动为期两天，接驳车每二十分钟一班。',
    '自带茶杯的游客可以免费喝遍全场。',
  ],
  ['去云杉山看日出，记得喝一碗热茶汤', 'forest-dawn', '山顶茶亭清晨五点开门，守亭的老周会为每位登顶的人盛一碗姜茶。'],
  ['茶乡专线公交今起发车', 'bus-day', '从火车站广场到南山茶场，全程五十分钟，票价三元。', '车上可以带茶苗，不可以带活鸡。'],
  ['百年制茶老宅改成了茶书房', 'oldTown-day', '楼下看人炒茶，楼上看书，木楼板会轻轻地响。'],
  ['“茶山课堂”迎来第一千名学生', 'school-day', '孩子们给自己种下的茶树取了名字，最高的一棵叫“长颈鹿”。'],
  ['湖边茶市每周六开张', 'market-day', '三十多位茶农直接摆摊，先尝后买，不还价。'],
  ['茶香骑行道全线贯通', 'fields-day', '全长十八公里，一半是下坡。', '沿线五个驿站可以借打气筒，也可以借一把伞。'],
  ['一片叶子的旅行：茶博物馆新展开幕', 'newTown-day', '展厅里能闻到六种茶在不同火候下的香气。'],
  ['茶农余伯的民宿上了旅行杂志', 'teaHills-dusk', '余伯说，客人多了，但早饭还是他自己做。'],
  ['春茶采摘期，上山请走观光步道', 'teaHills-day', '新芽很脆，一脚下去就是一杯茶。'],
  ['茶乡厨房：用茶叶做的十二道菜', 'market-dusk', '最受欢迎的是茶香豆腐，最意外的是绿茶辣椒酱。'],
  ['老码头的茶船又开了', 'lake-dusk', '从前运茶的木船，如今载着游客慢慢绕湖一圈，船上只卖一种茶。'],
  ['雨天也好玩：茶染工坊体验记', 'oldTown-dawn', '用老茶梗煮出的颜色，叫“隔夜茶”。'],
  ['南山观景台加装无障碍坡道', 'park-day', '轮椅可以一直推到栏杆边，那里能看见整片茶山。'],
  ['茶乡星空营地开始预约', 'forest-night', '营地不供电，供应热水、毛毯和一位会讲星座的护林员。'],
]

const companies: ArticleRow[] = [
  ['南山茶场', 'teaHills-dawn', '建于一九五八年，茶园一千二百亩，采茶工里有三对母女。', '代表茶：南山云雾。'],
  ['余伯手作茶', 'oldTown-dusk', '一口铁锅，一双手，一年只做三百斤。', '想买茶，先陪余伯喝一杯。'],
  ['云杉林下茶业', 'forest-day', '茶树长在云杉树下，不打药，草用手拔。'],
  ['望潮花茶坊', 'market-dawn', '茉莉当晚开，当晚窨，天亮以前茶和花要分开七次。'],
  ['澄湖白茶合作社', 'lake-day', '八十六户茶农一起晒茶，一起分红。', '合作社的晒场，秋天也借给大家晒稻谷。'],
  ['青石巷老茶行', 'oldTown-night', '柜台还是民国时候的，账本换成了电脑，秤没有换。'],
]

/**
 * Ids count down from `firstId`, so the news have 699 to 682 and the companies 599 to 594. Views
 * look random but stay the same: index 7 gives 3193 and index 8 gives 612. The picture is the
 * separator between paragraphs, so a row with a single paragraph has none in its content.
 */
const recordsOf = (rows: ArticleRow[], firstId: number, days: number, publisher?: string) =>
  rows.map(([title, scene, ...text], index) => ({
    id: firstId - index,
    title,
    front_cover: sceneFile(scene),
    views: 260 + ((index * 419) % 3000),
    create_time: daysAgo(1 + index * days, '09:00').slice(0, 10),
    publisher,
    content: text.map(line => `<p>${line}</p>`).join(`<p><img src="/platform/${sceneFile(scene)}"></p>`),
  }))

/** Rows of the topic about the tea hills, by `type`: 2 news, 3 companies. */
const rowsByType: Record<string, ReturnType<typeof recordsOf>> = {
  2: recordsOf(news, 699, 2, '茶乡旅游服务中心'),
  3: recordsOf(companies, 599, 30),
}
export const TEA_HILLS = 31

/** The topics. Only the one about the tea hills has news and companies. */
const features = [
  {
    id: TEA_HILLS,
    title: '茶乡南山',
    scene: 'teaHills-day',
    content: '一片叶子的故乡',
    detail:
      '南山有茶，已经一千二百年。山不高，雾来得早，散得晚，茶芽因此长得慢，味道也就留得住。如今山上有二十三家茶场、四百多户茶农，每年清明前后，全城的人都会上山帮忙采茶。春天看芽，夏天听雨，秋天赶茶市，冬天围着炭火喝一碗老茶汤：不管哪个季节来，总有一扇门开着，总有一壶水在烧。从市民广场乘茶乡专线，五十分钟就到山脚。',
  },
  {
    id: 32,
    title: '澄湖四季',
    scene: 'lake-dusk',
    content: '一座湖的三百六十五天',
    detail: '春看渔火，夏听荷风，秋等候鸟，冬有晨雾。',
  },
  { id: 33, title: '老街灯火', scene: 'oldTown-night', content: '', detail: '' },
] satisfies { scene: Scene; [field: string]: unknown }[]

/**
 * Expects the id of an existing topic and throws for any other, which is why the detail endpoint
 * checks first.
 */
function featureOf(id: number) {
  const { scene, content, detail } = features.find(feature => feature.id === id)!
  // A preview of three news and four companies. `newsList` has the full rows.
  const [news, companies] = id === TEA_HILLS ? [rowsByType[2].slice(0, 3), rowsByType[3].slice(0, 4)] : [[], []]
  const model2 = news.map(({ id, front_cover, title, views, create_time }) => ({
    id,
    front_cover,
    title,
    views,
    date: create_time,
  }))
  const model3 = companies.map(({ id, front_cover, title }) => ({ id, front_cover, title }))
  return { images: sceneFile(scene), content, detail, news: '茶乡动态', model2, extra: '茶企风采', model3 }
}

/**
 * Rendered once on loading, with the topic ids as keys, from which the page names its templates.
 */
export const tourismPages = topicPages(Object.fromEntries(features.map(({ id }) => [id, featureOf(id)])))

export const tourismEndpoints: Endpoints = {
  'home/feature/getList': openToGuests([], () =>
    features.map(({ id, title, scene }) => ({ id, title, images: sceneFile(scene) })),
  ),
  'home/feature/detail': openToGuests(['id'], ({ fields }) =>
    features.some(({ id }) => id === Number(fields.id)) ? featureOf(Number(fields.id)) : refused('专题已下线'),
  ),
  'home/feature/newsList': openToGuests(['len', 'type', 'uid'], ({ fields }) => {
    const len = Number(fields.len)
    // `uid` carries the id of the topic. Another topic or an unknown `type` gives an empty list,
    // not a refusal.
    const rows = Number(fields.uid) === TEA_HILLS ? (rowsByType[fields.type] ?? []) : []
    // `len` is the number of rows to skip. The first page has ten rows and later ones six, so the
    // 18 news arrive as 10, 6 and 2, and `len` 18 gives an empty list.
    return rows.slice(len, len + (len ? 6 : 10))
  }),
  'home/feature/newsDetail': openToGuests(['id'], ({ fields }) => {
    // The request does not say which list is meant. Searching both works as long as their ids do
    // not overlap.
    const found = [...rowsByType[2], ...rowsByType[3]].find(({ id }) => id === Number(fields.id))
    // The copy hides `views` without changing the shared record. JSON leaves out a field that is
    // undefined.
    return found ? { ...found, views: undefined } : refused('内容已下线')
  }),
}

/**
 * Sample parameters for opening the app's pages directly. The last two take the first news article
 * and the first company.
 */
export const tourismOpenings: Area['openings'] = {
  '/hybrid/html/pages/index/tourist': { given: { topicId: TEA_HILLS, title: '茶乡南山' } },
  '/hybrid/html/pages/news_list/tourist_news_index': { given: { topicId: TEA_HILLS } },
  '/hybrid/html/pages/news_list/tea_company_index': { given: { topicId: TEA_HILLS, nickname: '茶企名录' } },
  '/hybrid/html/pages/news_list/tea_detail': { given: { detail_id: rowsByType[2][0].id } },
  '/hybrid/html/pages/news_list/tea_company': { given: { detail_id: rowsByType[3][0].id } },
}
