/*
 * Keeps the refund requests of residents and moves them through their states. No timer runs:
 * `refundsOf` compares the clock with the stored times whenever refunds are read, takes a due step
 * through `setState` and pays out through `transfer`. Code that answers or changes a request
 * therefore calls `refundsOf` first, as `ofRefund` and `ask` do. `setState` changes state, times
 * and history together. Amounts are in cents and become yuan in the answers.
 */
import type { RefundHistoryEntry, RefundInfo, RefundRecord, RefundRow } from '@/areas/orders/refunds/records'
import { cents, yuan } from '@/shared/texts'
import { done, pageOf, refused, signedIn, type Call, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'
import { payBack } from '../wallet/books'
import { A_WHILE, change, DAY, linesOf, orderOf, OrderStatus, worthOf, type Order } from './book'

/** Refund requests. Shops agree after a while, unless a test or developer decides otherwise. */

declare module '../../city/residents' {
  interface Resident {
    /** The newest first. */
    refunds: Refund[]
  }
}

export interface Refund {
  id: number
  order: number
  /**
   * Id of the order's line, not its position. The same goods can be in several orders, so a refund
   * is matched by `order` and `line` together.
   */
  line: number
  /** 1: only the money goes back, 2: the goods too. */
  type: 1 | 2
  /**
   * In cents, and at most `worthOf` the line when it comes from `ask`.
   */
  amount: number
  /**
   * A key of `reasons` as text, such as '12'.
   */
  reason: string
  note?: string
  photos?: string
  /** 0: requested, 1 and 3: refused, 2: closed, 4: agreed, 5: goods sent back, 6: goods arrived, 7: goods refused, 8: paid back. */
  status: number
  created: number
  /**
   * When the present state began. Deadlines count from here, and `hurryRefund` shifts it to move
   * them.
   */
  changed: number
  /** When the shop acts next. */
  next?: number
  /** Why the shop has refused. */
  refusal?: string
  /** Parcel in which the goods go back. */
  parcel?: { com: string; num: string }
  /** When the money has arrived. */
  arrived?: number
  /**
   * The oldest first, as `setState` appends. `getRefundHistory` turns the order round for the app.
   */
  history: { byShop: boolean; text: string; at: number; photos?: string }[]
}

/** 0: under way, 1: paid back, 2: closed. */
export const outcomeOf = ({ status }: Refund) => (status === 8 ? 1 : status === 2 ? 2 : 0)

const reasons = { 11: '不想要了', 12: '商品与描述不符', 13: '质量问题', 14: '少件或漏发', 15: '收到时已破损', 18: '其他' }

const HOUR = DAY / 24
/** How long each state may last. */
const limits: Record<number, number> = { 0: 48 * HOUR, 1: 72 * HOUR, 3: 72 * HOUR, 7: 72 * HOUR, 4: 7 * DAY, 6: 7 * DAY }

/** The state that follows: after `A_WHILE` if the shop acts, otherwise at the deadline. */
const nextState = ({ status, type }: Refund) => ({ 0: type === 1 ? 8 : 4, 1: 2, 3: 2, 7: 2, 4: 2, 5: 6, 6: 8 })[status]
/** States in which the shop acts next. */
const shopActs = [0, 5, 6]
/**
 * States in which the buyer can still change the request. Left alone for 72 hours, they lead to
 * state 2.
 */
const refusals = [1, 3, 7]

/** Usual entries of the history, by state. */
const entries: Record<number, [byShop: boolean, text: string]> = {
  0: [false, '发起了退款申请'],
  1: [true, '拒绝了退款申请'],
  2: [true, '逾期未处理，退款申请已关闭'],
  3: [true, '拒绝了退款申请'],
  4: [true, '同意退货，请寄回商品'],
  5: [false, '已寄回商品'],
  7: [true, '收到的退货有问题，拒绝退款'],
  8: [true, '同意退款'],
}

/** Changes the state of a refund. `text` replaces the usual entry in the history, and is the reason of a refusal. */
export function setState(refund: Refund, status: number, text?: string, byBuyer = false) {
  // One moment serves for `changed`, `next` and the history entry, so the three agree.
  const now = Date.now()
  // `next` is cleared in states where the shop doesn't act, or a time left from the state before
  // could trigger a step.
  Object.assign(refund, { status, changed: now, next: shopActs.includes(status) ? now + A_WHILE : undefined })
  if (refusals.includes(status)) refund.refusal = text ?? '商品已拆封，影响二次销售'
  // State 6 has no entry, so the arrival of the goods leaves no trace in the history, even if a
  // `text` is given.
  const [byShop, usual] = entries[status] ?? []
  // `byBuyer` is for state 2, whose usual entry belongs to the shop: `closeRefund` sets it when
  // the buyer withdraws the request.
  if (usual) refund.history.push({ byShop: !!byShop && !byBuyer, text: text ?? usual, at: now })
}

/**
 * States 2, 5 and 8 have no limit, which gives Infinity. State 5 therefore moves on by `next`
 * alone.
 */
const deadlineOf = ({ status, changed }: Refund) => changed + (limits[status] ?? Infinity)
/** Moves the deadline of a refund, so that `left` ms remain. */
export const hurryRefund = (refund: Refund, left: number) => (refund.changed -= deadlineOf(refund) - Date.now() - left)

export function refundsOf(resident: Resident) {
  for (const refund of resident.refunds) {
    const next = nextState(refund)
    // The earlier of the shop's time and the deadline counts. One call takes at most one step per
    // refund: a request for money alone goes from 0 to 8 on a read after `A_WHILE`, and the money
    // arrives on a read another `A_WHILE` later. States 2 and 8 have no state after them.
    if (next && Date.now() >= Math.min(refund.next ?? Infinity, deadlineOf(refund))) setState(refund, next)
    // `arrived` makes sure that the money goes back once, however often the refunds are read.
    if (refund.status === 8 && !refund.arrived && Date.now() >= refund.changed + A_WHILE) transfer(resident, refund)
  }
  return resident.refunds
}

/** Pays back to the wallet. An order whose items are all paid back counts as refunded. */
function transfer(resident: Resident, refund: Refund) {
  // Set before the check at the end, so that `isPaidBack` counts this refund too. Without a wallet
  // nothing is booked, but the refund still counts as arrived.
  refund.arrived = Date.now()
  const order = orderOf(resident, String(refund.order))
  if (order && resident.wallet) {
    const { name, lines } = shopOf(order, refund.line)
    const remark = lines.find(({ id }) => id === refund.line)!.name
    payBack(resident.wallet, { amount: refund.amount, payee: name, remark, service: order.service })
  }
  const isPaidBack = ({ id }: { id: number }) =>
    resident.refunds.some(({ order, line, arrived }) => order === refund.order && line === id && arrived)
  if (order && linesOf(order).every(isPaidBack)) change(order, OrderStatus.refunded)
}

/**
 * The line must belong to the order. The `!` hides a missing shop from the type checker, and
 * callers would fail on reading its fields.
 */
const shopOf = (order: Order, line: number) => order.shops.find(({ lines }) => lines.some(({ id }) => id === line))!

const returnAddress = { user_name: '退货组', user_phone: '0512-20260007', detail_address: '北岭镇物流园2号库' }

function recordOf(resident: Resident, refund: Refund): RefundRecord {
  // A refund needs its order for as long as it exists, since names, prices and covers are looked
  // up there instead of being copied into the refund.
  const order = orderOf(resident, String(refund.order))!
  const shop = shopOf(order, refund.line)
  const line = shop.lines.find(({ id }) => id === refund.line)!
  return {
    refund_id: refund.id,
    order_id: refund.order,
    order_detail_id: refund.line,
    refund_type: refund.type,
    refund_amount: yuan(refund.amount / 100),
    reason: refund.reason,
    refund_reason: reasons[refund.reason as unknown as 11],
    refund_desc: refund.note,
    attached_files: refund.photos,
    status: refund.status,
    refund_status: outcomeOf(refund),
    create_time: timeText(new Date(refund.created)),
    update_time: timeText(new Date(refund.changed)),
    refund_no: `TK2026${refund.id}`,
    reject_reason: refund.refusal,
    address_info: refund.status === 4 ? returnAddress : undefined,
    logistics_info: refund.parcel && {
      num: refund.parcel.num,
      context: '快件已从澄湾街道营业部发出',
      ftime: timeText(new Date(refund.changed)),
    },
    transfer_status: refund.arrived ? 1 : 0,
    transfer_time: refund.arrived && timeText(new Date(refund.arrived)),
    product_name: line.name,
    format_name: line.format,
    front_cover: line.cover,
    shop_name: shop.name,
    product_money: yuan((line.price * line.count) / 100),
    product_count: line.count,
  } as RefundRecord
}

type Answer<F extends string> = (refund: Refund, call: Call<F | 'refund_id'> & { resident: Resident }) => object

/** Endpoint for one of the resident's own refunds. */
const ofRefund = <F extends string>(needs: F[], answer: Answer<F>) =>
  signedIn(['refund_id', ...needs], call => {
    // Looks among the resident's own refunds, so the id of someone else's is answered as not
    // found. Due steps are taken first, and `answer` sees the present state.
    const refund = refundsOf(call.resident).find(({ id }) => String(id) === call.fields.refund_id)
    return refund ? answer(refund, call as never) : refused('没有找到该退款')
  })

/**
 * Shared by all residents and above the ids of `earlierRefunds`, so the first new request gets
 * 901.
 */
let lastRefund = 900

const refundableStates = [OrderStatus.paid, OrderStatus.sent, OrderStatus.unreceived, OrderStatus.complete]

/** Makes a refund request, or changes one. */
const ask = signedIn(['order_id', 'order_detail_id', 'refund_type', 'refund_amount', 'reason'], ({ resident, fields }) => {
  const order = orderOf(resident, fields.order_id)
  const line = order && linesOf(order).find(({ id }) => String(id) === fields.order_detail_id)
  // Vouchers, virtual goods and courses are turned away here, because their `goods` isn't
  // 'parcel'. So are orders that are unpaid or still wait for their team.
  if (!order || !line || order.goods !== 'parcel' || !refundableStates.includes(order.status)) return refused('该商品不能退款')
  const amount = cents(fields.refund_amount)
  // Written as a negated condition so that NaN is refused too, as it fails both comparisons.
  if (!(amount > 0 && amount <= worthOf(order, line))) return refused('退款金额有误')
  // New requests go to the front of the list, so this finds the latest one for the line. Older
  // ones have been closed.
  const earlier = refundsOf(resident).find(refund => refund.order === order.id && refund.line === line.id)
  if (earlier?.status === 8) return refused('该商品已退款')

  const { reason, refund_desc: note, attached_files: photos } = fields
  const request = { type: fields.refund_type === '1' ? (1 as const) : (2 as const), amount, reason, note, photos }
  if (fields.refund_id) {
    // A change must name the latest request, and it must still be open or refused. Once the shop
    // has agreed, the goods are on their way or the request is closed, it stays as it is.
    if (String(earlier?.id) !== fields.refund_id || ![0, 1, 3, 7].includes(earlier!.status)) return refused('退款申请已不能修改')
    // The id, creation time and history stay. The old refusal has to be cleared here because
    // `setState` doesn't do so for state 0.
    Object.assign(earlier!, request, { refusal: undefined })
    setState(earlier!, 0, '修改了退款申请')
  } else {
    if (earlier && earlier.status !== 2) return refused('该商品正在退款')
    const created = Date.now()
    const refund: Refund = {
      ...request,
      id: ++lastRefund,
      order: order.id,
      line: line.id,
      status: 0,
      created,
      changed: created,
      history: [],
    }
    resident.refunds.unshift(refund)
    // Adds the first history entry and sets the time at which the shop answers.
    setState(refund, 0)
  }
  const refund = earlier && fields.refund_id ? earlier : resident.refunds[0]
  // The last entry is the one that `setState` has just added in either branch, so the photos
  // belong to this request or change.
  refund.history.at(-1)!.photos = photos
  return done({ refund_id: refund.id })
})

const carriers: Record<string, [name: string, code: string][]> = {
  B: [['北岭物流', 'BLWL']],
  C: [['澄湾同城', 'CWTC']],
  W: [
    ['望潮快递', 'WCKD'],
    ['望潮大件', 'WCDJ'],
  ],
  Y: [['云杉速运', 'YSSY']],
}
const companies = Object.values(carriers).flat()
const companyOf = ([com, com_code]: [string, string]) => ({ com, com_code })

export const refunds: Endpoints = {
  'my/order/refund': ask,
  'my/order/refundList': signedIn([], ({ resident, fields }) => {
    const rows = refundsOf(resident).map((refund): RefundRow => ({ ...recordOf(resident, refund), id: refund.id }))
    return done({ list: pageOf(rows, fields) })
  }),
  'my/order/getRefundInfo': signedIn(['order_id', 'order_detail_id', 'type'], ({ resident, fields }) => {
    const order = orderOf(resident, fields.order_id)
    const line = order && linesOf(order).find(({ id }) => String(id) === fields.order_detail_id)
    if (!order || !line) return refused('该商品不能退款')
    const reason = Object.entries(reasons).map(([id, refund_reason]) => ({ id: Number(id), refund_reason }))
    // The same limit that `ask` checks, so the app can offer the full amount. Whether the order's
    // state allows a refund is left to `ask`.
    return done({ all_money: yuan(worthOf(order, line) / 100), reason } satisfies RefundInfo)
  }),
  'my/order/refundDetail': ofRefund([], (refund, { resident }) => done(recordOf(resident, refund))),
  'my/order/editRefund': ofRefund([], (refund, { resident }) => done({ data: recordOf(resident, refund) })),
  'my/order/closeRefund': ofRefund([], refund => {
    if (refund.status === 8) return refused('商家已退款，不能撤销')
    // Closing a closed request succeeds without a second history entry.
    if (refund.status !== 2) setState(refund, 2, '撤销了退款申请', true)
    return done()
  }),
  'my/order/getRefundHistory': ofRefund([], ({ history, order, line }, { resident }) => {
    const shop = shopOf(orderOf(resident, String(order))!, line)
    const entry = ({ byShop, text, at, photos }: Refund['history'][number]): RefundHistoryEntry => ({
      operator_type: byShop ? 2 : 1,
      user_name: resident.profile.nickname,
      user_head_image: resident.profile.headimgurl,
      shop_name: shop.name,
      shop_head_image: '',
      create_time: timeText(new Date(at)),
      context: text,
      attached_files: photos,
    })
    // `map` has made a new array, so `reverse` leaves the stored history in its order.
    return done({ data: history.map(entry).reverse() })
  }),
  'my/order/getLogisticsList': ofRefund([], () =>
    done(Object.fromEntries(Object.entries(carriers).map(([letter, found]) => [letter, found.map(companyOf)]))),
  ),
  'my/order/getLogisticsShopByNum': signedIn(['num'], ({ fields }) => {
    // Finds the company by the start of the number in either case: 'wckd123' belongs to 望潮快递.
    const found = companies.find(([, code]) => fields.num.toUpperCase().startsWith(code))
    return found ? done(companyOf(found)) : refused('没有找到该单号的物流公司')
  }),
  'my/order/sendOff': ofRefund(['com', 'com_code', 'num', 'contact', 'is_edit'], (refund, { fields }) => {
    if (refund.status !== 4 && refund.status !== 5) return refused('退款申请已不能填写物流')
    // `is_edit` tells a correction from a first entry, so sending the first form twice doesn't
    // overwrite the parcel.
    if (refund.status === 5 && fields.is_edit === '0') return refused('退货物流已填写')
    refund.parcel = { com: fields.com, num: fields.num }
    // Entering state 5 again restarts the time until the goods arrive. `undefined` selects the
    // usual entry of the history.
    setState(refund, 5, refund.status === 5 ? '修改了退货物流' : undefined)
    return done()
  }),
}

const earlierRefund = (
  id: number,
  order: number,
  line: number,
  status: number,
  days: number,
  more: Partial<Refund> = {},
): Refund => {
  // The record is built by hand because `setState` would stamp it with the present time. As `next`
  // stays unset, refund 811 waits in state 4 for its deadline: seven days from a change one hour
  // after creation, which leaves about five days and one hour.
  const created = Date.now() - days * DAY
  const history = [{ byShop: false, text: entries[0][1], at: created }]
  if (status !== 2) history.push({ byShop: true, text: entries[status][1], at: created + HOUR })
  // `more` comes last to override the defaults. Refund 810 needs its `arrived`, or the first read
  // would pay it back again.
  return { id, order, line, type: 2, amount: 0, reason: '12', status, created, changed: created + HOUR, history, ...more }
}

/** Refunds that exist from the start. */
export const earlierRefunds = (): Refund[] => [
  earlierRefund(811, 61016, 7105, 4, 2, { amount: 15800 }),
  earlierRefund(810, 61015, 7106, 8, 9, { amount: 2760, type: 1, arrived: Date.now() - 8 * DAY }),
  earlierRefund(807, 61018, 7103, 2, 1, { amount: 12800, reason: '11' }),
]
