/*
 * Serves three channels of notices, each through a list endpoint and a detail endpoint. The
 * notices are tuples whose HTML bodies are put together once, when the module loads. `channel`
 * turns an array of them into both endpoints and numbers the notices by position, so the list and
 * the detail agree on ids that are stored nowhere. Ages in days pass through `daysAgo` to become
 * dates.
 */
import type { Notice } from '@/areas/services/notices'
import { done, openToGuests, refused, type Endpoints } from '../../../city/frame'
import { daysAgo } from '../../../times'
import { sceneFile, type Scene } from '../../news/scenes'

/** Public notices in three channels: two of job openings, one of statistics. */

type NoticeFacts = [title: string, daysAgo: number, publisher: string, content: string]

/**
 * Paragraphs go in as raw HTML, so a literal `<` or `&` in a text has to be written as an entity.
 */
const text = (...paragraphs: string[]) => paragraphs.map(paragraph => `<p>${paragraph}</p>`).join('')
const picture = (scene: Scene) => `<p><img src="${sceneFile(scene)}" alt="" width="800" height="500"></p>`
/**
 * `head` becomes the header row and each further array a body row. Nothing pads a short row, so
 * each needs as many cells as `head`.
 */
const table = (head: string[], ...rows: string[][]) =>
  `<table border="1"><tr>${head.map(cell => `<th>${cell}</th>`).join('')}</tr>${rows
    .map(row => `<tr>${row.map(cell => `<td>${cell}</td>`).join('')}</tr>`)
    .join('')}</table>`

/**
 * The position sets the id and the order in the list, which isn't sorted anywhere. A notice
 * inserted at the top shifts the ids of all the others, so 501 would then open the new one.
 */
const civil: NoticeFacts[] = [
  [
    'Quistel市各级机关考试录用公务员公告',
    4,
    'Quistel市公务员局',
    text('今年全市计划录用公务员四十六名，其中乡镇二十一名。报名全程在网上进行，不收取任何费用。') +
      table(['时间', '事项'], ['下周一至周五', '网上报名'], ['下月第二个周日', '笔试'], ['笔试后四周', '面试']) +
      picture('oldTown-day') +
      text('本次考试不指定参考书，也不委托任何机构办培训班。'),
  ],
  [
    '公务员考试面试名单及须知',
    31,
    'Quistel市公务员局',
    text(
      '进入面试的一百三十八人已收到短信。请带上身份证和准考证，提前四十分钟到场。',
      '行动不便的考生可提前联系，考点备有轮椅和一楼考场。',
    ),
  ],
  [
    '面向村和社区干部定向招录公告',
    58,
    'Quistel市公务员局',
    text('在村和社区连续工作满三年的干部可以报名，共六个岗位。', '岗位在云杉、澄湾、茶岭三个镇。'),
  ],
]

const institution: NoticeFacts[] = [
  [
    'Quistel市图书馆招聘馆员三名',
    2,
    'Quistel市图书馆',
    text(
      '您会和十二间城市书房、四十万册书，以及每天来读报的老人们一起工作。',
      '要求本科以上学历，专业不限；会手语或懂古籍修复的优先。',
    ) +
      picture('oldTown-dusk') +
      picture('oldTown-night'),
  ],
  [
    '市人民医院招聘护士二十名',
    9,
    'Quistel市人民医院',
    text('急诊、儿科和老年病科各有岗位，提供单人宿舍。', '取得护士执业证书，身体健康，愿意值夜班。'),
  ],
  [
    '全市中小学幼儿园招聘教师公告',
    23,
    'Quistel市教育局',
    table(['学段', '人数'], ['幼儿园', '18'], ['小学', '32'], ['初中', '15']) + text('面试为十五分钟试讲，题目现场抽取。'),
  ],
  [
    '湿地保护中心招聘巡护员两名',
    40,
    'Quistel市湿地保护中心',
    text('工作在湖边，清早和傍晚要划船巡护。会辨认水鸟的，请在报名表里写上您见过几种。') + picture('lake-dawn'),
  ],
]

const statistics: NoticeFacts[] = [
  [
    'Quistel市国民经济和社会发展统计公报',
    70,
    'Quistel市统计局',
    text('年末全市常住人口四十八万六千人，比上年增加三千二百人。全年游客一千一百二十万人次。') +
      table(
        ['指标', '数值', '增长'],
        ['生产总值', '612亿元', '6.1%'],
        ['居民人均收入', '6.4万元', '5.8%'],
        ['茶叶产量', '2.3万吨', '3.4%'],
      ) +
      picture('teaHills-dawn'),
  ],
  ['第三季度经济运行情况', 96, 'Quistel市统计局', text('前三季度消费回暖，夜间经济贡献了三成。新增充电桩四百二十个。')],
  ['全市人口抽样调查主要数据', 182, 'Quistel市统计局', text('六十岁以上老人占百分之二十四。平均每户二点六人。')],
  ['居民时间利用调查', 260, 'Quistel市统计局', text('市民平均每天读书二十六分钟，散步四十一分钟，看手机三小时零五分。')],
]

function channel(listPath: string, detailPath: string, notices: NoticeFacts[], firstId: number): Endpoints {
  // Keeps ten characters, the length of a date such as 2026-03-12.
  const dateOf = (days: number) => daysAgo(days).slice(0, 10)
  const rows = notices.map(([title, days], index) => ({ id: firstId + index, title, time: dateOf(days) }))
  return {
    [listPath]: openToGuests([], () => ({ ...rows, success: true })),
    [detailPath]: openToGuests(['id'], ({ fields }) => {
      // Reverses the numbering of `rows`: with a `firstId` of 501, id 502 gives index 1, the
      // second notice. An id that isn't a number gives NaN, and one of another channel, such as
      // 601, gives index 100; neither finds a notice, so both are refused below.
      const found = notices[Number(fields.id) - firstId]
      if (!found) return refused('这条公告已撤下')
      const [title, days, publisher, content] = found
      const notice: Notice = { title, time: dateOf(days), publisher, content }
      return done(undefined, notice)
    }),
  }
}

/**
 * The ranges needn't be disjoint for the lookup, because each channel subtracts its own first id
 * and searches just its own array.
 */
export const noticeEndpoints: Endpoints = {
  ...channel('home/recruit/getCivil', 'home/recruit/getCivilDetail', civil, 501),
  ...channel('home/recruit/getGovernment', 'home/recruit/getGovernmentDetail', institution, 601),
  ...channel('home/statistic/getList', 'home/statistic/getDetail', statistics, 701),
}
