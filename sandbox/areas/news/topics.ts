/*
 * Defines two topics whose articles are written as short rows and published with ids of their own.
 * Rows become stories and go through `publishMore` once on loading. The two exports offer the
 * result from two sides: the channels of a topic, and the articles of a channel.
 */
import { publishMore, type Piece } from './articles'
import type { Scene } from './scenes'
import type { Story } from './stories'

/**
 * `more` is spread last, so it can override what the row gives, including `from` and `scenes`.
 */
type ArticleRow = [title: string, scene: Scene, text: string, more?: Partial<Story>]

interface Topic {
  channal_id: number
  from: string
  /**
   * The order of the names sets the ids. Channels count up from 24600 for the first topic and
   * 24610 for the second, while their articles start at 9390, 9380 and so on, or at 9290. A topic
   * has room for ten channels and a channel for ten articles before ids collide.
   */
  channels: Record<string, ArticleRow[]>
}

const practice: Topic = {
  channal_id: 31608,
  from: '文明实践中心',
  channels: {
    志愿服务: [
      [
        '周六上午，四十把剪刀在老码头等你',
        'oldTown-day',
        '望潮理发队的师傅们已经连续义剪了六年。带上凳子就行，八十岁以上的老人可以预约上门。',
        { show: 50 },
      ],
      ['湖边多了一群“捡风景的人”', 'lake-day', '每月第一个周日，环湖六公里，一人一只布袋。上个月一共捡了两百一十公斤。'],
      [
        '志愿者手册更新：第一次参加，先看这三件事',
        'park-dawn',
        '带水、穿舒服的鞋、听领队安排。其余的，到现场都会有人教你。',
        { show: 0 },
      ],
      ['陪诊志愿者招募，会说方言的优先', 'newTown-day', '很多老人不是怕看病，是怕听不懂。'],
    ],
    身边好人: [
      [
        '末班车上的两百块钱，找了失主十一天',
        'bus-night',
        '夜2路的陈师傅在座位缝里摸到一个信封，里面是一位学生的生活费。他把寻人纸条贴满了沿线七个站台。',
        { show: 40 },
      ],
      ['摆渡四十年，他从没收过学生的钱', 'lake-dusk', '“他们上学，我顺路。”周大爷说。其实并不顺路。'],
      ['菜场里的“共享雨伞”是谁放的', 'market-dawn', '二十把伞，借走十九把，还回来二十三把。'],
    ],
    邻里互助: [
      ['一张餐桌，摆在三楼和四楼之间', 'newTown-dusk', '云杉社区的楼道里，每周三晚上有一顿“拼饭”：一家带一个菜。', { show: 50 }],
      ['梯子、电钻和婴儿车：工具互借角开张', 'oldTown-dawn', '登记一个名字就能借走，最受欢迎的是那台缝纫机。'],
      ['石桥镇的晒谷场，今年轮流用', 'fields-day', '谁家先收，谁家先晒；下雨了，全村一起收。'],
    ],
    文明风尚: [
      ['广场舞和备考生握手言和', 'park-dusk', '音量降到五十分贝，八点半准时收场；高考那三天，阿姨们改打太极。'],
      ['斑马线前，公交车多等了三秒', 'bus-day', '一年下来，全市的公交车一共多等了四百多个小时。没有一趟因此晚点。', { show: 0 }],
    ],
  },
}

const teaFestival: Topic = {
  channal_id: 24101,
  from: '秋茶节组委会',
  channels: {
    节日动态: [
      ['秋茶节今早开山，第一锅茶七点出炉', 'teaHills-dawn', '炒茶的姚师傅说，今年雨水少，叶子薄，香气却更高。', { show: 50 }],
      ['两天三十二场活动，一张表看完', 'teaHills-day', '斗茶、采茶、茶席插花，还有给孩子的“泥巴茶壶”课。', { show: 0 }],
      ['茶山音乐会延到周日晚上', 'teaHills-dusk', '请带一件外套，山上入夜后只有十二度。'],
    ],
    茶人茶事: [
      ['她把外婆的茶篓，背进了大学课堂', 'fields-dawn', '二十四岁的小满给同学们泡的第一泡茶，来自自家屋后那三棵老茶树。'],
      ['一只茶碗的十二道裂纹', 'oldTown-dusk', '锔瓷匠人老冯修好它用了九天，主人等了它二十年。'],
    ],
    上山指南: [
      ['接驳车在哪儿坐，几点有末班', 'bus-dusk', '火车站广场和潮汐公园南门每十五分钟一班，末班晚上九点。'],
      ['带老人和孩子上茶山，走这条缓坡', 'teaHills-day', '全程一点二公里，六处长椅，轮椅可以到达观景台。'],
    ],
  },
}

/** The channels of the topics, each with its articles. */
const channels = [practice, teaFestival].flatMap(({ channal_id: topic, from, channels }, topicIndex) =>
  Object.entries(channels).map(([channal_name, rows], index) => ({
    topic,
    channel: { channal_id: 24600 + topicIndex * 10 + index, channal_name },
    pieces: publishMore(
      rows.map(([title, scene, text, more]) => ({ title, from, scenes: [scene], text: [text], ...more })),
      // The id of the channel's first article. The others count down from it.
      9390 - topicIndex * 100 - index * 10,
    ),
  })),
)

/**
 * `topic` is the `channal_id` of the topic, not that of a channel. An unknown one gives an empty
 * list.
 */
export const channelsOf = (topic: number) => channels.filter(channel => channel.topic === topic).map(({ channel }) => channel)
export const topicContents = channels.map(({ channel, pieces }): [number, Piece[]] => [channel.channal_id, pieces])
