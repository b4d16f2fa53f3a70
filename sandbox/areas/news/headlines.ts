/*
 * Builds 500 short stories by combining 20 places with 25 events. Nothing is random: a story's
 * place, event, layout and pictures follow from its index alone, so every start yields the same
 * list in the same order. Adding, removing or moving an entry in `places`, `events` or `showTypes`
 * therefore changes many stories at once.
 */
import type { Scene } from './scenes'
import type { Story } from './stories'

const places = [
  '澄湾街道',
  '云杉社区',
  '望潮街道',
  '禾下村',
  '老码头片区',
  '潮汐公园',
  '大学城',
  '城东新区',
  '石桥镇',
  '青湖镇',
  '南山茶场',
  '火车站广场',
  '柳堤社区',
  '梧桐里',
  '东篱村',
  '星港工业园',
  '白鹭洲',
  '钟楼街区',
  '芦苇湾',
  '百果园片区',
]

/**
 * The source in `from` is more than a label: `isNotice` in older.ts looks for certain words in it,
 * so renaming an office can move its stories to another list.
 */
const events: [event: string, from: string, scene: Scene, text: string][] = [
  ['新添十二处休息长椅', '城管局', 'park-day', '长椅的高度按老年人的习惯设计，两侧有扶手，起身更省力。'],
  ['完成雨水管网改造', '住建局', 'oldTown-day', '改造后，每小时五十毫米的大雨也不会积水。'],
  ['开设周末儿童绘本课', '城市图书馆', 'school-day', '志愿者每周六上午带孩子们读两本绘本，不用报名。'],
  ['启用智能快递柜', '商务局', 'newTown-day', '包裹可免费存放四十八小时，取件码发到手机。'],
  ['举办邻里百家宴', '民政局', 'lanterns-dusk', '八十六户人家各带一道菜，长桌摆了半条街。'],
  ['新增公交停靠站', '公交公司', 'bus-day', '11路和23路今起在此停靠，站台有遮雨棚和到站显示屏。'],
  ['开展免费听力检查', '卫健局', 'school-dawn', '六十岁以上的居民带身份证就能检查，当场拿结果。'],
  ['种下三千棵乌桕树', '林业局', 'forest-day', '三年以后，这里的秋天会是红色的。'],
  ['修好了停摆多年的大钟', '文旅局', 'oldTown-dusk', '修钟的师傅今年七十一岁，学徒只有二十三岁。'],
  ['迎来第一批候鸟', '生态环境局', 'lake-dawn', '观鸟志愿者记录到二十七种水鸟，其中三种是首次出现。'],
  ['农产品直播一晚卖出两千单', '农业农村局', 'market-dusk', '卖得最好的是荞麦面和新米，明早全部发货。'],
  ['夜跑路线亮灯', '体育局', 'park-night', '路灯会随着脚步渐渐变亮，人走过以后再暗下来。'],
  ['开通网上办事专窗', '政务服务中心', 'newTown-dawn', '居住证、老年证和社保查询都能一次办完。'],
  ['举行消防演练', '消防大队', 'newTown-dusk', '从警报响起到全部撤离，用时三分四十秒。'],
  ['老桥加固后恢复通行', '交通局', 'bridge-day', '桥面保留了原来的青石板，限重五吨。'],
  ['推出夏夜露天电影', '文化馆', 'lanterns-night', '每晚八点开始，自带小板凳，下雨顺延。'],
  ['光伏屋顶并网发电', '供电公司', 'fields-day', '一年能发四十二万度电，够一百七十户人家使用。'],
  ['设立免费法律咨询点', '司法局', 'oldTown-dawn', '每周三下午有律师值班，租房、劳动和继承的问题都可以问。'],
  ['收割机下田抢收', '农业农村局', 'fields-dusk', '赶在降雨之前，六千亩水稻已收完九成。'],
  ['春茶开采', 'Quistel日报', 'teaHills-dawn', '采茶工天不亮就上山，一芽一叶，要采六万个芽头才有一斤茶。'],
  ['古井清淤发现宋代瓷片', '文物所', 'oldTown-night', '瓷片清洗以后，将在市博物馆展出。'],
  ['举办二手书交换日', '云Quistel', 'market-day', '带一本来，换一本走，书里夹着前一位读者写的话。'],
  ['新建口袋花园', '园林局', 'park-dawn', '原来堆杂物的空地，现在种了绣球和迷迭香。'],
  ['龙舟队开始训练', '体育局', 'lake-day', '队员里有厨师、教师和快递员，最小的十九岁，最大的五十八岁。'],
  ['安装无障碍坡道', '残联', 'school-dusk', '二十六个楼门装上了坡道，轮椅可以直接推进电梯。'],
]

/** Layouts in lists. 20: small picture, 0: title only, 80: three pictures, 50: large picture. */
const showTypes = [20, 20, 0, 20, 80, 20, 20, 50]

/** Five hundred short articles, each about an event at a place. */
export const headlines = Array.from({ length: places.length * events.length }, (_, index): Story => {
  // Stepping by seven puts neighbouring stories at different places, and the second term adds one
  // more step after each round of events. Index 26 gives (182 + 1) % 20 = 3, '禾下村', with event 1.
  const place = places[(index * 7 + Math.floor(index / events.length)) % places.length]
  const [event, from, scene, text] = events[index % events.length]
  // The second picture comes from the event nine further on, the third is the first scene at dawn:
  // 'oldTown-day' becomes 'oldTown-dawn'. The cast keeps the compiler from checking that name, so
  // each setting used in `events` needs a dawn scene.
  const otherScene = events[(index + 9) % events.length][2]
  return {
    title: place + event,
    from,
    show: showTypes[index % showTypes.length],
    scenes: [scene, otherScene, scene.replace(/\w+$/, 'dawn') as Scene],
    text: [`${place}今天传来好消息。${text}`, '居民如有建议，可以在应用里留言，也可以拨打城市服务热线。'],
  }
})
