import type { Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** An order, a payment or a refund has changed: see `renewOrders.ts`. */
    ordersChanged: undefined
    /** A student was added, changed or deleted. */
    studentsChanged: undefined
    /** Lists of orders have to reload. Pages of the main server fire this, and get it too. */
    refreshList: undefined
    /** Fired by pages of the main server: orders have to be counted again. */
    refreshOrderCount: undefined
  }
}

/** How many orders wait for payment, for more team members, and for receipt or use, and how many refunds are under way. */
export interface OrderCounts {
  type_info: [unpaid: number, unshared: number, unused: number, refunds: number]
}

/** What a resident owes for one period. */
export interface FeeBill {
  id: Id
  amount_total: Yuan
  /** The period, as a text. */
  date_t: string
  company: string
  /** For tuition: the student, and where they go to school. */
  user_name?: string
  school?: string
  /** 0: to be paid, -1: in an order that waits for its payment, others: paid. */
  status: number
  order_id?: Id
  /** When that order was made, and how many bills it holds. */
  create_at?: string
  count_total?: number
}

/** An organisation that fees are paid to. */
export interface FeeShop {
  id: Id
  shop_name: string
}

/** Somebody whose school fees the resident is billed for. */
export interface TuitionStudent {
  id: Id
  company_id?: Id
  user_name: string
  id_card: string
}

/** Preview of an order of the chosen bills. */
export interface FeePreview {
  total_money: Yuan
  list: { user_name: string; shop_name: string; type: string; date_t: string; amount: Yuan }[]
}

/** An unpaid order. Once it is paid or closed, it has no bills. */
export interface UnpaidFees {
  list: { date_t: string; amount: Yuan; create_time: string; shop_name?: string; user_name?: string }[]
  count?: number
}

export interface PaidFees {
  company: string
  amount: Yuan
  /** Fee of WeChat Pay. */
  rate_money?: Yuan
  pay_channel: number
  pay_channel_describe: string
  user_name: string
  date_t: string
  pay_time: string
}

/** What a page passes to its pay desk. */
export interface PayDeskOrder {
  /** The service's number in `services.ts`. */
  serviceId: number
  /** Known once the order has been made. */
  orderId?: Id
  /** Without the fee of a payment method. */
  totalMoney: Yuan
  /** Only group buying sets the fields from here on. */
  activityId?: Id
  /** 1: alone, 2: in a team. */
  buyType?: 1 | 2
  teamId?: Id
  title?: string
  content?: string
  actPic?: string
  /** The buyer starts a team. */
  leaderFlag?: boolean
  teamLimitCount?: number
}

/** How a service can be paid. */
export interface PayMethods {
  /** 1: wallet, 2: bank cards, 4: WeChat Pay, 20: credit cards too. */
  ids: (number | string)[]
  /** Fee of WeChat Pay as a share of the total. */
  rate?: number | string
}

export interface PayResult {
  /** 1: paid, 3: to be paid in WeChat, others: still in progress. */
  status: number | string
  pay_money: Yuan
  /** What was paid for. */
  pay_name: string
  /** Name and last digits of the bank card that has paid. */
  pay_type?: string
  shop_name: string
  order_number?: string
  /** Passed to WeChat Pay unchanged. */
  auth_code?: string
}

/** Parameters of the receipt page. */
export type Receipt = Omit<PayResult, 'status' | 'auth_code'> &
  Omit<PayDeskOrder, 'totalMoney'> & {
    /** The payment method, as `payWays.ts` numbers it. */
    type: number
    /** Set if WeChat has collected money although the order didn't need it any more: the reason. */
    surplus?: string
  }
