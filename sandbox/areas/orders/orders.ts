/*
 * Builds the orders a resident has from the start, out of a table with ids, ages and states.
 * `orders` turns the rows into full records with times counted back from now. `formTeams` must
 * then run on the result, since group orders have no team until it does. Prices, freight and
 * discounts are in cents.
 */
import { COURSES, DAY, GROUP_BUYING, MALL, OrderStatus, type Line, type Order, type OrderRequest, type Shop } from './book'
import { startTeam, type Member } from './teams'

/** Orders of goods and courses that the first resident has from the start. */

type Goods = [id: number, name: string, format: string, cover: string, price: number, count?: number]

/**
 * A tuple without a count means one piece. `noodles` has 3 at 920, which makes the 2760 that
 * refund 810 pays back.
 */
const line = ([id, name, format, cover, price, count = 1]: Goods): Line => ({
  id,
  name,
  format,
  cover: `goods/${cover}.svg`,
  price,
  count,
})
const shop = (id: number, name: string, ...goods: Goods[]): Shop => ({ id, name, lines: goods.map(line) })

const tea: Goods = [7101, '云杉山明前茶', '125克', 'tea', 6800]
const jasmine: Goods = [7109, '茉莉花茶', '250克', 'tea', 5200]
const rice: Goods = [7102, '新米', '5公斤装', 'rice', 4580]
const vase: Goods = [7103, '手作青釉花瓶', '青釉', 'vase', 12800]
const book: Goods = [7104, '《小城四季》绘本', '精装', 'book', 3900]
const gift: Goods = [7105, '桂花红茶礼盒', '两罐装', 'tea', 15800]
const noodles: Goods = [7106, '荞麦面', '500克', 'rice', 920, 3]
const afternoon: Goods = [7107, '湖畔双人下午茶', '周末可用', 'tea', 8800, 2]
const pottery: Goods = [7108, '陶艺体验课', '一人一次', 'vase', 6600]
const card: Goods = [7110, '电子书年卡', '一年', 'book', 9900]
const course: Goods = [7111, '暑期陶艺班', '周六上午', 'vase', 26000]

const address = { user_name: '苏禾音', user_phone: '13800000001', detail_address: '澄湾街道云杉路18号3幢502室' }
const parcel = (...shops: Shop[]): OrderRequest => ({ service: MALL, goods: 'parcel', shops, address })
const voucher = (shop: Shop, remark?: string): OrderRequest => ({ service: MALL, goods: 'voucher', shops: [shop], remark })
const groupOrder: OrderRequest = { ...parcel(shop(302, '禾下粮铺', rice)), service: GROUP_BUYING, discount: 600 }
/**
 * One order with two shops and three lines. It counts as refunded once the three lines have been
 * paid back, each by its own refund.
 */
const twoParcels = parcel({ ...shop(301, '澄湾茶舍', jasmine, gift), freight: 800 }, shop(304, '云杉书屋', book))

/** `unreceived` orders have been sent, `unshared` ones wait for team members. */
const rows: [id: number, daysAgo: number, status: number, request: OrderRequest][] = [
  [61024, 0, OrderStatus.unpaid, groupOrder],
  [61020, 0, OrderStatus.unpaid, parcel(shop(301, '澄湾茶舍', tea))],
  [61023, 1, OrderStatus.unreceived, voucher(shop(301, '澄湾茶舍', afternoon), '<p>到店前请提前一天预约。</p>')],
  [61025, 1, OrderStatus.unreceived, { service: MALL, goods: 'virtual', shops: [shop(304, '云杉书屋', card)] }],
  [61022, 2, OrderStatus.complete, voucher(shop(303, '望潮陶坊', pottery))],
  [61019, 2, OrderStatus.unshared, groupOrder],
  [61021, 3, OrderStatus.unreceived, twoParcels],
  [61018, 4, OrderStatus.unreceived, parcel(shop(303, '望潮陶坊', vase))],
  [61017, 6, OrderStatus.paid, parcel(shop(304, '云杉书屋', book))],
  [61016, 8, OrderStatus.complete, parcel(shop(305, '澄湾茶舍', gift))],
  [61015, 12, OrderStatus.complete, parcel(shop(306, '禾下粮铺', noodles))],
  [61014, 20, OrderStatus.complete, { service: COURSES, shops: [shop(307, '城市少年宫', course)] }],
]

export const orders = (): Order[] =>
  rows.map(([id, daysAgo, status, request]) => {
    // The three minutes keep the payment, one minute after creation, in the past even at an age of
    // 0 days.
    const created = Date.now() - daysAgo * DAY - 3 * 60_000
    const paid = status !== OrderStatus.unpaid ? { type: '1', means: '我的钱包', at: created + 60_000 } : undefined
    const isComplete = status === OrderStatus.complete
    // Goods leave one day after creation, so a row that is sent or complete needs a `daysAgo` of
    // at least 1, or `sent` would lie in the future.
    const sent = isComplete || status === OrderStatus.unreceived ? created + DAY : undefined
    // A complete order last changed three days after creation, or sooner if it is younger: 61022,
    // two days old, changed three minutes ago, and 61014 about 17 days ago.
    const changed = isComplete ? created + Math.min(3, daysAgo) * DAY : (sent ?? created)
    // The clone keeps orders apart: rows 61024 and 61019 share `groupOrder`, and each call starts
    // from the same table, so a change to one order would otherwise show in others.
    return { ...structuredClone(request), id, status, created, changed, paid, sent, redeemed: isComplete ? 1 : 0 }
  })

/** Gives each group order a team. */
export function formTeams(orders: Order[], buyer: Member) {
  for (const order of orders.filter(({ service }) => service === GROUP_BUYING)) {
    const { created, paid } = order
    // The paid order 61019 gets team 5101 with the buyer as the first of three members. The unpaid
    // 61024 gets 5102 without members, since its buyer hasn't paid yet.
    const [id, members] = paid ? [5101, [{ ...buyer, at: created }]] : [5102, []]
    order.buyer = buyer
    order.team = startTeam({ id, activity: 41, title: '三人拼新米', size: 3, hours: 72, created, members })
  }
  return orders
}
