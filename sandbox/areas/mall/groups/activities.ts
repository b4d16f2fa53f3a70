import { inDays } from '../../../times'
import type { Team } from '../../orders/teams'
import { goods, type Goods, type Variant } from '../goods'

/** What the city's shops sell to groups of buyers. */

export interface Activity {
  id: number
  title: string
  text: string
  start: string
  end: string
  withdrawn?: boolean
  /** Members of a full team. */
  size: number
  /** How many pieces each member buys. */
  count: number
  /** How long a team stays open. */
  hours: number
  products: Product[]
  /** How many teams of simulated neighbours are open at any time. */
  openTeams: number
  /** Neighbours join teams by themselves, one after the other. */
  lively: boolean
}

export interface Product {
  id: number
  goods: Goods
  variant: Variant
}

/** Finds goods by name. A number after the name chooses a variant. */
const productsOf = (names: string) =>
  names.split(' ').map((name): Product => {
    const [, goodsName, variant] = name.match(/^(.+?)(\d?)$/)!
    const found = goods.find(one => one.name === goodsName)!
    return { id: found.id * 10 + Number(variant), goods: found, variant: found.variants[Number(variant)] }
  })

type Row = [
  title: string,
  size: number,
  count: number,
  openTeams: number,
  products: string,
  text: string,
  more?: Partial<Activity>,
]

const rows: Row[] = [
  [
    '三人拼新米',
    3,
    1,
    5,
    '禾下新大米 云雾梯田大米 石磨面粉',
    '禾下村今年的头一茬米，碾好当天就发车。三位邻居一起买，省下的是来回的路费。',
  ],
  [
    '茶友五人团：好茶任选三样',
    5,
    3,
    12,
    '云杉山明前绿茶 桂花红茶 茉莉花茶 高山乌龙茶 三年老白茶3',
    '五位茶友各选三样，茶舍一次包好。喝完记得回来说说哪一款最顺口。',
  ],
  [
    '两人拼湖畔下午茶',
    2,
    1,
    1,
    '湖畔双人下午茶 书房单人下午茶',
    '靠窗的位子留给您和朋友。到店出示券码就能入座。',
    { lively: false },
  ],
  [
    '四人拼体验课',
    4,
    2,
    0,
    '陶艺体验课 蓝染体验课 亲子电影票',
    '凑齐四个人老师才开课，请把邀请发给真想来的朋友。',
    { hours: 24, lively: false },
  ],
  ['三人拼湖心岛蜜橘', 3, 1, 2, '湖心岛蜜橘 早熟蜜橘', '早上摘，下午装船。'],
  ['三人拼桂花糕', 3, 2, 2, '现蒸桂花糕 豆沙桂花糕 冰皮绿豆糕', '糕饼店的蒸笼一次正好三家的量。'],
  ['五人拼山花蜜', 5, 1, 0, '山花蜂蜜 椴树蜂蜜', '蜂箱在云杉山北坡，一季只摇一次蜜。'],
  ['两人拼洗车券', 2, 1, 3, '标准洗车券 精洗洗车券', '两辆车一起来，师傅不用等水凉。'],
  ['四人拼挂面', 4, 3, 1, '手工挂面 荞麦挂面 红薯粉丝 绿豆粉丝', '挂面要晒满两个好天气。'],
  ['中秋月饼团', 5, 1, 0, '鲜肉月饼 五仁月饼', '炉子从下周开始烧。', { start: inDays(5, '08:00') }],
  ['夏夜菊花茶', 3, 1, 0, '雪坪胎菊花茶 金丝皇菊花茶', '谢谢一百二十位邻居，明年夏天再见。', { end: inDays(-3, '20:00') }],
  ['老码头咖啡团', 3, 1, 0, '老码头烘焙咖啡 挂耳咖啡', '烘豆机在修，等它好了再开。', { withdrawn: true }],
]

export const activities = rows.map(([title, size, count, openTeams, products, text, more], index): Activity => ({
  id: 41 + index,
  title,
  size,
  count,
  openTeams,
  text,
  hours: 72,
  lively: true,
  start: inDays(-20, '08:00'),
  end: inDays(40, '20:00'),
  products: productsOf(products),
  ...more,
}))

export const activityOf = (id?: string | number) => activities.find(one => String(one.id) === String(id))

export const isRunning = ({ start, end, withdrawn }: Activity, now = Date.now()) =>
  !withdrawn && now >= Date.parse(start.replace(' ', 'T')) && now <= Date.parse(end.replace(' ', 'T'))

const DISCOUNT = 0.15
/** Discount of a group order, in whole cents. */
export const discountOf = (chosen: Product[]) =>
  Math.round(chosen.reduce((sum, { variant }) => sum + variant.price, 0) * DISCOUNT)
export const lowestPrice = ({ products }: Activity) =>
  Math.round(Math.min(...products.map(({ variant }) => variant.price)) * (1 - DISCOUNT))

/** Commission of the team's leader, in whole cents. */
export const commissionOf = ({ members }: Team) => (members.length - 1) * 200
