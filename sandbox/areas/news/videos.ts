/*
 * Defines the channels of a tab made of videos, picture sets and one live show. Each group of
 * stories is published once, and the channels then arrange the same pieces in different ways, so
 * an article keeps its id wherever it appears. The two exports number the channels by position and
 * must both derive from `channels` to agree.
 */
import type { Channel } from '@/areas/news/records'
import { main, outside } from '../../addresses'
import { publishMore, type Piece } from './articles'
import type { Scene } from './scenes'
import type { Story } from './stories'

/** Scenes that exist as videos. */
type VideoScene = 'lake-dawn' | 'forest-day' | 'lanterns-night' | 'market-dusk' | 'teaHills-dawn' | 'oldTown-dusk' | 'bus-day'

/**
 * The narrow scene type makes the compiler reject a video for which there is no recording.
 */
const video = (title: string, scene: VideoScene, text: string, from = '云Quistel'): Story => ({
  type: 40,
  title,
  from,
  scenes: [scene],
  text: [text],
})

/** A set of pictures with captions. `show` is its layout in lists. 40, 50: large picture; 80, 90: three pictures. */
const pictures = (title: string, show: number, set: [Scene, string?][], from = '城市影像'): Story => ({
  type: 30,
  show,
  title,
  from,
  scenes: set.map(([scene]) => scene),
  text: set.map(([, text = '']) => text),
})

const people = [
  video('四十年，她为老街点亮每一盏灯', 'oldTown-dusk', '傍晚六点，方阿姨提着竹竿出门。老街一百二十盏灯，她一盏一盏地看过去。'),
  video('末班车司机的零点三十分', 'bus-day', '最后一位乘客下车以后，6路车的司机会把每个座位都看一遍。去年，他捡到过四十一把伞。'),
  video('茶山上的“数字”采茶人', 'teaHills-dawn', '二十六岁的小满回到南山，用手机记下每一片茶园的温度和雨水。', 'Quistel电视台'),
  video('望潮市集收摊以后', 'market-dusk', '卖陶碗的、编竹篮的、捏糖人的，收摊以后坐在一起吃碗面。'),
]

const films = [
  video(
    '湖上的雾，一年只有十九天',
    'lake-dawn',
    '摄制组在澄湖边守了三个月，拍下了雾从水面升起、又在日出后散去的全过程。',
    'Quistel电视台',
  ),
  video('云杉林的一年四季', 'forest-day', '同一棵树，同一个角度，三百六十五天。'),
  video('一盏纸灯，要走二十四道工序', 'lanterns-night', '从破竹、扎骨到糊纸、上色，老码头灯会的每一盏灯都来自同一条巷子。'),
  video('老街的屋檐为什么向上翘', 'oldTown-dusk', '古建修缮师顾师傅爬上屋顶，讲了一个关于雨水的故事。'),
]

/**
 * A caption may be missing, as for the seventh picture of the first set. `pictures` puts an empty
 * string there, so later captions stay with their scenes.
 */
const sets = [
  pictures('图集 | 从清晨到深夜，一座城的八个瞬间', 80, [
    ['lake-dawn', '五点四十分，澄湖。第一艘渔船离岸，船头的灯还没有关。'],
    ['teaHills-dawn', '六点二十分，南山茶场。采茶人已经装满了第一筐。'],
    ['bus-day', '七点三十五分，望潮街。8路车上有人在背单词，有人在打盹，司机把广播调小了一格。'],
    ['school-day', '十点整，望潮实验小学。课间操的音乐传到了隔壁的菜市场。'],
    ['market-day', '十一点半，望潮市集。'],
    [
      'park-dusk',
      '五点五十分，潮汐公园。合唱队的三十位成员平均年龄六十八岁，每天练四十分钟。他们的保留曲目是一首关于这座城的老歌，歌词是一位中学老师在三十年前写下的。队长说，唱错了也没关系，风会把它带走；可要是谁三天没来，第四天一定会有人去敲门。',
    ],
    ['oldTown-dusk'],
    ['bridge-night', '十一点四十分，云杉桥。最后一班夜2路刚刚驶过，桥上只剩下路灯。'],
  ]),
  pictures('图集 | 稻子熟了', 40, [
    ['fields-day', '禾下村的一千二百亩晚稻，今天开镰。'],
    ['fields-dusk', '收割机忙到太阳落山。'],
    ['fields-night', '夜里，晒谷场亮着一盏灯。'],
  ]),
  pictures('一张照片 | 雪后的云杉山', 50, [['forest-dawn', '护林员老周拍于清晨六点十分，气温零下三度。']], '读者来稿'),
  pictures('图集 | 新城的黄昏', 90, [
    ['newTown-dusk', '下班的人流从地下通道涌出来。'],
    ['newTown-night', '灯一扇一扇地亮了。'],
    ['park-night', '夜跑的人绕着公园，一圈又一圈。'],
  ]),
]

const short = [
  video('三十秒学会：电梯里遇到停电怎么办', 'bus-day', '按下所有楼层键，背靠轿厢，用对讲机求助。', '消防救援大队'),
  video('跟着镜头逛夜市：十块钱能吃到什么', 'market-dusk', '一碗甜豆花，两串烤年糕，还剩一块钱。'),
  video('今晚的月亮，从湖里升起来', 'lake-dawn', '天文爱好者用延时摄影记录了月出的四十分钟。', '读者来稿'),
]

const live: Story = {
  type: 20,
  title: '在线观看：周末音乐会',
  from: '广电中心',
  scenes: ['lanterns-dusk'],
  text: [],
  href: outside('live/room.html?room=5'),
}

// The last argument is the id of the first article.
const [liveShow] = publishMore([live], 9700)
/**
 * The names on the left must follow the order of the groups on the right. The groups start at
 * 9600, 9580, 9560 and 9540, so one with more than twenty stories would run into the ids of the
 * next.
 */
const [peopleVideos, documentaries, pictureSets, shortVideos] = [people, films, sets, short].map((stories, index) =>
  publishMore(stories, 9600 - index * 20),
)

/**
 * The third part is spread over the channel's record. The channel with a `channal_url` has no
 * articles of its own.
 */
const channels: [name: string, pieces: Piece[], more?: Partial<Channel>][] = [
  [
    '精选',
    [
      ...documentaries.slice(0, 1),
      ...pictureSets.slice(0, 1),
      ...peopleVideos,
      ...shortVideos,
      liveShow,
      ...documentaries.slice(1),
      ...pictureSets.slice(1),
    ],
  ],
  ['微纪录', documentaries],
  ['人物', peopleVideos],
  ['影像', pictureSets],
  ['一分钟', shortVideos],
  ['邻里', [], { channal_type: 2, channal_url: main('static/h5/page/neighbours.html') }],
  ['放映厅', [liveShow, ...documentaries.slice(2)]],
]

/**
 * The seven channels get 24401 to 24407. A channel inserted in the middle shifts the ids of those
 * after it.
 */
const FIRST_CHANNEL_ID = 24401

/** Channels of the tab "云Quistel". */
export const videoChannels = channels.map(([channal_name, , more], index) => ({
  channal_id: FIRST_CHANNEL_ID + index,
  channal_name,
  ...more,
}))
export const videoContents = channels.map(([, pieces], index): [number, Piece[]] => [FIRST_CHANNEL_ID + index, pieces])
