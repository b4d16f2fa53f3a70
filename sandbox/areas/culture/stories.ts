/*
 * Holds the culture area's texts and serves them as lists and details. `entries` turns each table
 * into records when the module loads, with ids that count down from a given first id. `listOf` and
 * `detailOf` then close over these arrays, and `inAllSpellings` registers the resulting endpoints
 * under several forms of each path. `activityTypes` is also used by the activities and their
 * sign-ups.
 */
import type { Endpoints } from '../../city/frame'
import { openToGuests } from '../../city/frame'
import { outside } from '../../addresses'
import { daysAhead } from '../../times'
import { sceneFile } from '../news/scenes'
import { cultureDone, detailOf, entries, inAllSpellings, listOf } from './office'

/** Notices of coming activities, news, videos, troupes and associations. */

export const activityTypes = ['演出', '体育', '讲座', '亲子'].map((name, index) => ({ id: index + 1, name }))

/**
 * Ids run from 240 down to 231. The callback's fields are spread last in `entries`, so its
 * `create_time` replaces the past date made there: row 0 lies 2 days ahead, row 1 lies 5 and row 2
 * lies 8.
 */
const notices = entries(
  [
    ['老码头灯会：万盏纸灯下水', 1, 'lanterns-night', '入夜以后，纸灯从老码头出发，顺着潮汐巷流进澄湾。', '岸边有免费的热姜茶。'],
    ['澄湖半程马拉松开始预告', 2, 'lake-dawn', '赛道沿湖一圈，二十一公里里有十六公里看得见水。'],
    ['周末星空讲堂：冬天的猎户座', 3, 'forest-night', '请带一件厚外套。望远镜由天文爱好者提供。'],
    ['亲子扎灯课，第五期', 4, 'oldTown-dusk', '从破竹到糊纸，两个小时做一盏自己的灯。'],
    ['茶山音乐会：弦乐四重奏', 1, 'teaHills-dusk', '舞台搭在茶垄中间，听众坐在草垫上。'],
    ['老年太极展演', 2, 'park-dawn', '三百位老人在潮汐公园一起打一套拳。'],
    ['古法造纸讲座', 3, 'oldTown-day', '讲完就动手，每人带走一张自己捞的纸。'],
    ['城市书房故事会', 4, 'school-day', '每周三晚上，馆员阿姨用三种方言讲同一个故事。'],
    ['越野自行车赛道开放日', 2, 'forest-day', '初学者有教练带着骑第一圈。'],
    ['露天电影：湖上的雾', 1, 'lake-night', '导演到场。请自带小板凳。'],
  ],
  240,
  // The app shows `create_time` as the activity's time.
  index => ({ create_time: daysAhead(2 + index * 3) }),
)

/**
 * An object keyed by type id, unlike `activityTypes`, which is an array of `id` and `name`. The
 * type endpoint answers with it unchanged, so the keys must match the numbers in the rows below.
 */
const newsTypes = { 1: '文化', 2: '体育', 3: '非遗' }
/**
 * Ids run from 360 down to 345. `markup` puts the picture between paragraphs, so the first item,
 * with two of them, has it in its `content`; items with one paragraph have it only as
 * `front_cover`.
 */
const news = entries(
  [
    [
      '市图书馆把夜读时间延长到零点',
      1,
      'oldTown-night',
      '灯亮着，就有人来。延长后的第一周，零点前的座位坐满了九成。',
      '馆里新添了四十盏不晃眼的台灯。',
    ],
    ['少年足球队赢了全省冠军', 2, 'school-day', '决赛的最后一分钟，守门员自己跑到了对方门前。'],
    ['九十岁的扎灯师傅收了第二十七个徒弟', 3, 'lanterns-dusk', '新徒弟是一位刚退休的工程师。'],
    ['老戏台修好了，第一场演给瓦匠看', 1, 'oldTown-day', '台下坐着修了它七个月的十二位师傅。'],
    ['湖边新开三处免费篮球场', 2, 'lake-day', '灯到夜里十点，球可以借。'],
    ['蓝印花布进了小学课堂', 3, 'market-day', '孩子们染的第一块布，挂在校门口当门帘。'],
    ['合唱团招新不看年龄', 1, 'park-dusk', '最小的七岁，最大的八十三岁。'],
    ['冬泳队的清晨', 2, 'lake-dawn', '水温六度，他们管它叫“提神茶”。'],
    ['竹编师傅开了网上的课', 3, 'market-dusk', '第一课只教一件事：怎样不划破手。'],
    ['市民摄影展征集老照片', 1, 'newTown-day', '每张照片请写一句话：那天的天气。'],
    ['登山步道添了十二张长椅', 2, 'forest-day', '椅背上刻着捐赠人想说的话。'],
    ['古琴社每月十五在桥上弹琴', 3, 'bridge-night', '没有扩音器，走近才听得见。'],
    ['流动书车去了最远的村子', 1, 'fields-day', '一共借出去四十六本书，收回来的是一篮栗子。'],
    ['羽毛球馆装了静音地板', 2, 'newTown-night', '楼下的住户送来了一面锦旗。'],
    ['皮影戏有了英文字幕', 3, 'lanterns-night', '翻译是一位高二学生。'],
    ['诗歌公交车上路', 1, 'bus-day', '每个座位背后有一首市民写的诗。'],
  ],
  360,
  () => ({ source: '市文化体育局' }),
)

/**
 * Keys match the second element of the rows in `videos`.
 */
const videoTypes = { 1: '舞台', 2: '赛场' }
/**
 * Repeats the scenes of `videos` in the same order, because the callback there receives only an
 * index. Reordering or inserting a video needs the same change here, or `path` names another
 * scene's film than the cover shows.
 */
const videoScenes = ['oldTown-dusk', 'lake-dawn', 'lanterns-night', 'forest-day'] as const
/**
 * Ids run from 180 down to 177. The last one, index 3, stands for a live broadcast: it alone has
 * `video_type` 1 and an embedded frame in `source_url`. The rows have no paragraphs, so their
 * `content` comes out empty.
 */
const videos = entries(
  [
    ['老戏台第一场：全程', 1, 'oldTown-dusk'],
    ['龙舟决赛最后五百米', 2, 'lake-dawn'],
    ['一盏灯的二十四道工序', 1, 'lanterns-night'],
    ['跟着护林员跑一段山路', 2, 'forest-day'],
  ],
  180,
  index => ({
    source: 'Quistel电视台',
    update_time: '2026-09-18 20:00',
    video_type: index === 3 ? 1 : 0,
    source_url: index === 3 ? `<iframe src="${outside('live/room.html?room=1')}" allowfullscreen></iframe>` : '',
    path: `upload/news/${videoScenes[index]}.webm`,
  }),
)

/** Troupes and associations have `name` and `detail` in place of `title` and `content`. */
const groupEntries = (texts: Parameters<typeof entries>[0], firstId: number) =>
  entries(texts, firstId).map(({ title, content, ...rest }) => ({ ...rest, name: title, detail: content }))

/**
 * Keys match the types of the troupes below; the endpoint `physical/venues/getType` answers with
 * them.
 */
const troupeTypes = { 1: '戏曲', 2: '音乐', 3: '话剧' }
/**
 * Ids run from 80 down to 76. The area's opening for a venue relies on 80.
 */
const troupes = groupEntries(
  [
    ['澄湾越剧团', 1, 'oldTown-night', '三十四位演员，一半有别的工作。每月初八在老戏台演一出整本戏。'],
    ['望潮民乐社', 2, 'bridge-night', '从二胡到中阮，乐器都可以借回家练。'],
    ['银杏里话剧社', 3, 'park-dusk', '剧本写的都是街坊的事，演的时候街坊就坐在第一排。'],
    ['茶山皮影班', 1, 'lanterns-dusk', '一块幕布，四双手，一百二十个角色。'],
    ['晚风合唱团', 2, 'lake-dusk', '每周四傍晚在湖边排练，路过的人可以跟着唱。'],
  ],
  80,
)

/**
 * Associations have no types, hence the 0 in each row. `listOf` takes a requested type of '0', its
 * default, as no filter, so they are listed unless the request names another type. Ids run from 40
 * down to 37.
 */
const associations = groupEntries(
  [
    ['市长跑协会', 0, 'lake-dawn', '每天清晨五点半从市民广场出发，最慢的人决定速度。'],
    ['市围棋协会', 0, 'oldTown-day', '周末在钟楼下摆二十张棋盘，谁都可以坐下来。'],
    ['市太极拳协会', 0, 'park-dawn', '教练上门教过的小区已经有四十六个。'],
    ['市摄影协会', 0, 'teaHills-dawn', '每年出一本挂历，卖的钱给老人修眼镜。'],
  ],
  40,
)

/**
 * Guests may ask too, and no field is required. The object is wrapped as it is, so the app
 * receives the ids as keys.
 */
const typesEndpoint = (names: object) => openToGuests([], () => cultureDone(names))

// The app requests these paths with differing capitals, and some with a "/" at the end.
export const storyEndpoints: Endpoints = inAllSpellings({
  'physical/banner/getList': openToGuests([], () =>
    cultureDone((['lanterns-night', 'lake-dawn', 'oldTown-dusk'] as const).map(scene => ({ images: sceneFile(scene) }))),
  ),
  'physical/notice/getType': openToGuests([], () =>
    cultureDone(
      activityTypes.map(({ id, name }, index) => ({
        id,
        name,
        images: `upload/news/${['lanterns-dusk', 'lake-day', 'oldTown-day', 'school-day'][index]}.png`,
        detail: ['今晚看什么', '动起来', '', '带上孩子'][index],
      })),
    ),
  ),
  'physical/notice/getList': listOf(notices),
  'physical/notice/getDetail': detailOf(notices),
  'physical/news/getType': typesEndpoint(newsTypes),
  'physical/news/getList': listOf(news),
  'physical/news/getDetail': detailOf(news),
  'physical/videos/getType': typesEndpoint(videoTypes),
  'physical/videos/getList': listOf(videos),
  'physical/videos/getDetail': detailOf(videos),
  'physical/venues/getType': typesEndpoint(troupeTypes),
  'physical/venues/getList': listOf(troupes),
  'physical/venues/getDetail': detailOf(troupes),
  'physical/union/getList': listOf(associations),
  'physical/union/getDetail': detailOf(associations),
})
