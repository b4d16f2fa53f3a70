/*
 * Makes the sample notices of the message area: deals, parcels, services and announcements. Short
 * rows hold a number of days, a clock time and the details, and a builder for each kind turns them
 * into the records that the app reads. `notices` gathers the first three kinds under their
 * category numbers, while `announcements` stands apart. Times are worked out from the rows at each
 * call, so the lists must be built anew to stay recent. `dealOf` makes the same record as `deals`,
 * but from a wallet's bill instead of a row.
 */
import type {
  DealMessage,
  DisturbStatus,
  LogisticsMessage,
  NoticeMessage,
  ServiceInfo,
  ServiceMessage,
} from '@/areas/messages/records'
import { yuan } from '@/shared/texts'
import { daysAgo, timeText } from '../../times'
import type { Order } from '../orders/book'
import { orders } from '../orders/orders'
import type { Bill } from '../wallet/books'

/** The notices of one category, the newest first. */
export interface Category<T> {
  list: T[]
  /**
   * Kept apart from `list`: `notices` sets it by hand, so adding a row doesn't change it.
   */
  unread: number
  /** 1: muted. */
  status: DisturbStatus
}

/**
 * The keys are the category numbers. Announcements have no key here, because `announcements`
 * returns them as a plain list.
 */
export interface Notices {
  1: Category<DealMessage>
  2: Category<LogisticsMessage>
  3: Category<ServiceMessage>
}

/**
 * The default `[]` is evaluated at each call, so two empty categories never share one array. A
 * notice pushed to one doesn't turn up in another.
 */
const category = <T>(list: T[] = [], unread = 0): Category<T> => ({ list, unread, status: 0 })

export const noNotices = (): Notices => ({ 1: category(), 2: category(), 3: category() })

export const notices = (): Notices => ({
  1: category(deals(), 3),
  2: category(logistics(orders()), 2),
  3: category(services(), 1),
})

/**
 * `kind` 1: payment, 2: top-up, 3: withdrawal, 4: refund, 5: rebate. `service` 1: shop, 2: online, 3: party dues, 4: tuition,
 * 5: group buying, 7: mall, 8: courses. For top-ups and rebates the last three columns are complete lines of text.
 */
const dealRows: [
  days: number,
  clock: string,
  kind: number,
  amount: string,
  service: number | string,
  shop: string,
  remark: string,
][] = [
  [0, '08:12', 1, '68.00', 7, '澄湾茶舍', '云杉山明前茶 125克'],
  [1, '18:30', 3, '200.00', 2, '', ''],
  [1, '06:45', 2, '500.00', '充值方式：银行卡', '到账账户：钱包余额', '备注：无'],
  [3, '12:05', 4, '27.60', 7, '禾下粮铺', '荞麦面 3袋'],
  [5, '19:20', 5, '3.20', '返利来源：拼购', '商户：禾下粮铺', '备注：新米拼购返利'],
  [9, '11:58', 1, '15.50', 1, '澄湾社区食堂', '午餐'],
  [16, '09:00', 1, '20.00', 3, '澄湾街道云杉社区', '本月党费'],
  [40, '15:26', 1, '1200.00', 4, '望潮实验小学', '秋季学费'],
  [75, '20:10', 1, '36.00', 5, '禾下粮铺', '三人拼购'],
  [130, '10:31', 1, '260.00', 8, '城市少年宫', '暑期陶艺班'],
  [400, '16:08', 1, '39.00', 7, '云杉书屋', '《小城四季》绘本'],
]

/**
 * The columns are renamed to the record's fields while they are unpacked. Ids count down from
 * 90120 with the position: the first row gets 90120, the eleventh 90110. The newest notice thus
 * has the highest id, as long as the rows stay sorted by age.
 */
export const deals = () =>
  dealRows.map(([days, clock, money_type, pay_amount, service_type, shop_name, remark], index): DealMessage => {
    const time = daysAgo(days, clock)
    // Built for each row, but spread only into those of kind 3. The second time is one day later
    // at the same clock time: the withdrawal of one day ago gets `daysAgo(0, '18:30')`. For other
    // kinds the spread value is `false`, which adds no fields.
    const withdrawal = { bank_name: '澄湾银行', bank_card: '尾号2026', pay_time2: daysAgo(days - 1, clock) }
    return {
      money_type,
      pay_amount,
      pay_time: time,
      create_time: time,
      service_type,
      shop_name,
      remark,
      order_id: 90120 - index,
      ...(money_type === 3 && withdrawal),
    }
  })

/** The notice for money that the wallet has paid or received (a `Bill`). */
export function dealOf({ id, kind, amount, payee = '', remark = '', service = 2, time }: Bill): DealMessage {
  // A top-up has no shop or payee to show, so fixed lines of text fill the three fields, and the
  // bill's own `service`, `payee` and `remark` are ignored.
  const isTopUp = kind === 2
  const isWithdrawal = kind === 3
  // Bills count in hundredths: an `amount` of 6800 is passed to `yuan` as 68. In a withdrawal,
  // `payee` and `remark` are used twice, also as the bank's name and card. Its `pay_time2` is
  // 86,400,000 ms, or one day, after `time`, which must be text that `Date.parse` can read.
  return {
    money_type: kind,
    pay_amount: yuan(amount / 100),
    pay_time: time,
    create_time: time,
    service_type: isTopUp ? '充值方式：银行卡' : service,
    shop_name: isTopUp ? '到账账户：钱包余额' : payee,
    remark: isTopUp ? '备注：无' : remark,
    order_id: id,
    ...(isWithdrawal && { bank_name: payee, bank_card: remark, pay_time2: timeText(new Date(Date.parse(time) + 86_400_000)) }),
  }
}

/** `state` -1: shipped, 5: out for delivery, 3: signed for. */
const parcelRows: [days: number, clock: string, state: number, order: number][] = [
  [0, '07:40', 5, 61018],
  [1, '21:15', -1, 61018],
  [6, '13:02', 3, 61016],
  [7, '08:20', 5, 61016],
  [9, '17:45', -1, 61016],
  [12, '18:06', 3, 61015],
  [395, '12:30', 3, 61017],
]

const logistics = (placedOrders: Order[]) =>
  parcelRows.map(([days, clock, state, order]): LogisticsMessage => {
    // Each order number in `parcelRows` must exist in `placedOrders`. The `!` only quiets the type
    // checker: with an unknown number, reading `shops` throws, and `notices` fails as a whole.
    // Only the first shop of an order and its first line are shown.
    const [shop] = placedOrders.find(({ id }) => id === order)!.shops
    const [{ name: product_name, cover: front_cover = '' }] = shop.lines
    // The parcel number comes from the order's, so all rows of one order describe the same parcel:
    // the two rows of 61018 both get QS202661018, with different states.
    const parcel = { product_name, front_cover, number: `QS2026${order}`, order_id: order, shop_id: shop.id }
    return { create_time: daysAgo(days, clock), state, ...parcel }
  })

/** Applications that an office has completed, and refunds. `refund_status` 3: refused by the shop, 4: agreed, 8: paid back. */
const serviceRows: [days: number, clock: string, info: ServiceInfo][] = [
  [0, '09:05', { businessName: '居住证签注' }],
  [2, '14:22', { refund_status: 4, refund_id: 811, refund_no: 'TK2026081100', front_cover: 'goods/tea.svg' }],
  [3, '12:05', { refund_status: 8, refund_id: 810, refund_no: 'TK2026081000', front_cover: 'goods/rice.svg' }],
  [20, '16:40', { refund_status: 3, refund_id: 807, refund_no: 'TK2026080700', front_cover: 'goods/vase.svg' }],
  [33, '10:18', { businessName: '老年优待证申领' }],
  [61, '11:47', { businessName: '公共停车月卡' }],
  [380, '15:00', { businessName: '借阅证申领' }],
]

/**
 * The type follows from the details: a row with a `businessName` becomes 2, one without, such as
 * refund 811, becomes 1. The details travel as JSON text inside the record, so a reader has to
 * parse `service_info` separately.
 */
const services = () =>
  serviceRows.map(([days, clock, info]): ServiceMessage => ({
    create_time: daysAgo(days, clock),
    type: info.businessName ? 2 : 1,
    service_info: JSON.stringify(info),
  }))

const announcementRows: [who: string, portrait: string, title: string, content: string][] = [
  ['城市客服', 'service', '欢迎来到Quistel', '您可以在这里办事、缴费、看新闻。有问题随时找我们。'],
  ['云杉社区', 'community', '周六便民服务日', '上午九点起，社区广场提供磨刀、理发和家电检修。'],
  ['澄湾步道志愿队', 'volunteers', '招募巡护志愿者', '每周两小时，一起守护澄湾步道。'],
  ['望潮市集', 'market', '摊位申请结果', '您申请的手作摊位已通过，请按时到场布置。'],
  ['城市书房', 'library', '图书到期提醒', '您借阅的《潮汐与灯塔》将于三天后到期。'],
  ['城市客服', 'service', '积分到账', '您提交的意见已采纳，5个积分已到账。'],
  ['云杉社区', 'community', '停水通知', '因水管检修，今晚十点至次日五点暂停供水。'],
  ['潮汐公园', 'park', '预约成功', '您已预约周日上午的观鸟活动。'],
]

/**
 * Dates come from the position alone, four days apart: the first row is of today, the second of
 * four days ago, the eighth of 28. A row put in at the top makes all the others four days older.
 */
export const announcements = () =>
  announcementRows.map(([nickname, portrait, title, content], index): NoticeMessage => ({
    headimgurl: `upload/portraits/${portrait}.svg`,
    nickname,
    create_time: daysAgo(index * 4, '09:30'),
    title,
    content,
  }))
