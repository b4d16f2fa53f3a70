import type { Id } from '@/api/records'
import type { Voucher } from '@/areas/orders/centre/records'

type Yuan = number | string
type Count = number | string

/** Buying in groups. Money is in yuan, times are local ones: "2026-05-01 08:00:00". */

/** Goods that are cheaper for a limited time if a team buys them. */
export interface GroupActivity {
  act_title: string
  /** HTML. */
  act_desc?: string
  act_pic?: string
  act_start: string
  act_end: string
  /** 1: withdrawn. */
  del_flag?: number | string
  min_price: Yuan
  /** An order has exactly this many goods. */
  min_count: Count
  /** Size of a full team. */
  team_limit_count: Count
  /** People in teams that aren't full yet. */
  ing_count?: Count
  /** Pieces sold. */
  total_count?: Count
}

export interface GroupProduct {
  id: Id
  product_name: string
  product_price: Yuan
  /** 0: sold out. */
  is_sale?: number | string
  /** Paths joined by ",". */
  front_cover?: string
  /** HTML. */
  product_detail?: string
}

/** A team that others can join. */
export interface GroupTeam {
  id: Id
  create_time: string
  /** How many hours the team stays open after `create_time`. */
  team_expire_hours: Count
  /** Members so far. */
  attend: Count
  /** Members of a full team. */
  total: Count
  headimgs?: string[]
  nicknames?: string[]
}

/** A team as its invitation shows it, with its leader's name and portrait. */
export interface TeamOfLeader {
  username: string
  headimgurl?: string
  /** Members so far. */
  success_number: Count
  expire_time: string
}

/** Parameters of the order page. */
export interface GroupOrderParams {
  /** Joined by ",". */
  goodIds: string
  /** 2: in a team. */
  buyType: 2
  activityId: Id
  /** Title, text and picture for inviting friends after the payment. */
  title: string
  content: string
  /** Absolute URL. */
  actPic: string
  teamLimitCount: Count
  /** The team to join. Without it the buyer starts a new one. */
  teamId?: Id
}

export interface GroupOrderSummary {
  list: GroupProduct[]
  total_money: Yuan
  discount_money: Yuan
  pay_money: Yuan
  /** What the shop asks the buyer for; a string if it asks for nothing. */
  remark_fields?: RemarkField[] | string
}

export interface RemarkField {
  field_name: string
  /** 1: must be filled in. */
  required?: number | string
}

/** A paid group order. */
export interface GroupOrderDetail {
  order_detail: (Omit<GroupProduct, 'id'> & { product_id: Id })[]
  users: { headimgurl?: string }[]
  /** 1: the viewer leads the team. */
  is_team_leader?: number | string
  order_no: string
  pay_no?: string
  pay_time?: string
  pay_channel: number | string
  card_num?: string
  product_amount_total: Yuan
  coupon?: Yuan
  /** Fee of WeChat Pay. */
  service_amount?: Yuan
  pay_money: Yuan
  remark?: string
  /** The entry "voucher" has the order's vouchers. */
  extra?: { product_code: string; extraInfo?: Voucher[] }[]
}

/** A team that the resident has started or joined. */
export interface GroupParticipation {
  act_id: Id
  team_id: Id
  act_title: string
  act_pic?: string
  create_time: string
  expire_time: string
  min_price: Yuan
  order_amount_total: Yuan
  team_limit_count: Count
  /** Members so far. */
  count_head: Count
  /** Paths joined by ",". */
  head_imgs?: string
  /** 1: ended. */
  finished: number | string
}

/** In lists of members the first one leads the team. */
export interface TeamMember {
  username: string
  headimgurl?: string
  user_id: Id
  create_time: string
}
