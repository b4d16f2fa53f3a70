import type { Article, Channel } from '@/areas/news/records'
import { main, outside } from '../../addresses'
import { daysAgo } from '../../times'
import { adverts } from './adverts'
import { longArticles, published, shortArticles, type Piece } from './articles'
import { sceneFile, type Scene } from './scenes'
import { channelsOf, topicContents } from './topics'
import { videoChannels, videoContents } from './videos'

type ChannelFields = Partial<Channel> & Pick<Channel, 'channal_id' | 'channal_name'>

/** An entry of `children`: the parent's id, and its channels with all fields. */
const under = (parent: number, channels: ChannelFields[]): [number, Channel[]] => [
  parent,
  channels.map((channel, index) => ({ id: parent * 10 + index, channal_type: 0, channal_url: '', front_cover: '', ...channel })),
]

const cover = (scene: Scene, days: number) => ({ front_cover: sceneFile(scene), create_time: daysAgo(days, '09:00') })

const activityPage = (activity: string) => ({ channal_type: 2 as const, channal_url: outside(`activities/${activity}.html`) })

/**
 * Child channels by the id of their parent. The app's news tab adds "政民互动" by itself. `channal_type` 1: a list of topics,
 * 2: a web page.
 */
export const children = new Map<number, Channel[]>([
  // The news tab.
  under(23964, [
    { channal_id: 23965, channal_name: '推荐' },
    { channal_id: 24001, channal_name: '要闻' },
    { channal_id: 24002, channal_name: '法治' },
    { channal_id: 24003, channal_name: '专题', channal_type: 1 },
    { channal_id: 24004, channal_name: '民生' },
    { channal_id: 24005, channal_name: '文旅' },
    { channal_id: 24006, channal_name: '乡村' },
    { channal_id: 24007, channal_name: '邻里', channal_type: 2, channal_url: main('static/h5/page/neighbours.html') },
    { channal_id: 24008, channal_name: '茶乡', channal_type: 2, channal_url: outside('shop/index.html') },
  ]),
  under(24003, [
    { channal_id: 24101, channal_name: '秋茶节来了', ...cover('teaHills-day', 1) },
    { channal_id: 24102, channal_name: '老旧小区的新生活', ...cover('newTown-dusk', 9) },
    { channal_id: 24103, channal_name: '守护澄湖', ...cover('lake-day', 24) },
    { channal_id: 24104, channal_name: '开学第一课', ...cover('school-day', 51) },
    { channal_id: 24105, channal_name: '夜色里的Quistel', ...cover('lanterns-night', 70) },
  ]),
  under(24101, channelsOf(24101)),
  // In no list. Its page asks for its cover.
  under(0, [{ channal_id: 31608, channal_name: '文明实践', ...cover('park-day', 40) }]),
  under(31608, channelsOf(31608)),
  // The tab "云Quistel".
  under(24376, videoChannels),
  // Activities, which the front page of the news announces.
  under(123, [
    {
      channal_id: 24201,
      channal_name: '秋茶节志愿者招募',
      articleFrom: '文旅局',
      ...cover('teaHills-dawn', 0),
      ...activityPage('tea'),
    },
    { channal_id: 24202, channal_name: '澄湾环湖健走', articleFrom: '体育局', ...cover('lake-dawn', 3), ...activityPage('walk') },
    { channal_id: 24203, channal_name: '家乡老照片征集', ...cover('oldTown-dusk', 12) },
  ]),
  // The tab "爱生活".
  under(24375, [
    { channal_id: 24501, channal_name: '吃喝玩乐' },
    { channal_id: 24502, channal_name: 'Pictorn', channal_type: 2, channal_url: main('static/h5/page/hot.html?pageId=forum') },
    { channal_id: 24503, channal_name: '茶舍', channal_type: 2, channal_url: outside('shop/index.html') },
  ]),
])

const bySource = (offices: RegExp) => [...longArticles, ...shortArticles].filter(({ story }) => offices.test(story.from ?? ''))
const byTitle = (...words: string[]) => words.map(word => longArticles.find(({ story }) => story.title.includes(word))!)

/** The articles of each channel, in the order of its list. */
export const contents = new Map<number, Piece[]>([
  [23965, [...longArticles.slice(0, 6), ...longArticles.slice(15), ...longArticles.slice(6, 15), ...shortArticles.slice(0, 24)]],
  [24001, shortArticles],
  [24002, bySource(/司法|消防|交警|交通/)],
  [24004, bySource(/民政|卫健|社区|供[水热电]|公交/)],
  [24005, bySource(/文[旅化物]|图书|体育|云Quistel|读者/)],
  [24006, bySource(/农业|林业|园林|日报/)],
  [24101, byTitle('秋茶节门票', '夜校', '稻田')],
  [24102, bySource(/住建|供热|残联/)],
  [24103, bySource(/生态|供水/)],
  [24104, bySource(/教育|图书/)],
  [24105, byTitle('灯会', '夜间线路', '市集')],
  [24501, bySource(/文旅|图书|体育/)],
  // Blocks of the front page of the news.
  [23966, byTitle('步道', '灯会', '秋茶节来了', '兰花')],
  [23967, byTitle('电梯', '食堂', '旧车票')],
  [33196, byTitle('航拍', '巡山', '垃圾分类')],
  ...adverts,
  ...videoContents,
  ...topicContents,
  // Lists on the pages "看电视" and "广播".
  [31607, [...published.values()].filter(({ story }) => story.from === 'Quistel电视台')],
  [48637, bySource(/公交|气象|云Quistel/)],
])

const FIRST_CURSOR = 100000

/** A page of articles, and the cursor of the next one. The app can't read the cursor, and only sends it back. */
export function pageAfter(pieces: Piece[], { pageSize = '10', orderIndex }: Record<string, string | undefined>) {
  const start = Number(orderIndex) ? FIRST_CURSOR - Number(orderIndex) : 0
  const rows = pieces.slice(start, start + Number(pageSize))
  return { rows: rows.map(({ article }) => article), orderIndex: FIRST_CURSOR - start - rows.length }
}

export function articlesOf(id: number, fields: Record<string, string | undefined>) {
  const { rows, orderIndex } = pageAfter(contents.get(id) ?? [], fields)
  return { rows: rows.map(article => asListed(article, id)), orderIndex }
}

export const channelOf = (id: number) => [...children.values()].flat().find(({ channal_id }) => channal_id === id)

/** The article as it stands in a channel's list. A topic names its own channel in place of the list's. */
export function asListed(article: Article, channel: number): Article {
  const id = article.articleType === 60 ? 24101 : channel
  return { ...article, channal_id: id, channal_name: channelOf(id)?.channal_name }
}
