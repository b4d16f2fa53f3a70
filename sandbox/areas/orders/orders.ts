import { daysAgo } from '../../times'

export interface Order {
  order_id: number
  shop_id: number
  shop_name: string
  product_name: string
  front_cover: string
  pay_all_money: string
  create_time: string
  /** 0: to be paid, 1: paid, 3: shipped, 9: complete, 10: waits for others to join. */
  order_status: number
  refund_id?: number
  /** 0: under way, 1: paid back, 2: refused. */
  refund_status?: number
}

const rows: [
  shop: string,
  product: string,
  cover: string,
  price: string,
  status: number,
  refund?: [id: number, status: number],
][] = [
  ['澄湾茶舍', '云杉山明前茶 125克', 'tea', '68.00', 0],
  ['禾下粮铺', '新米 5公斤装', 'rice', '45.80', 10],
  ['望潮陶坊', '手作青釉花瓶', 'vase', '128.00', 3, [807, 2]],
  ['云杉书屋', '《小城四季》绘本', 'book', '39.00', 1],
  ['澄湾茶舍', '桂花红茶礼盒', 'tea', '158.00', 9, [811, 0]],
  ['禾下粮铺', '荞麦面 3袋', 'rice', '27.60', 9, [810, 1]],
]

export const orders = (): Order[] =>
  rows.map(([shop_name, product_name, cover, pay_all_money, order_status, refund], index) => ({
    order_id: 61020 - index,
    shop_id: 301 + index,
    shop_name,
    product_name,
    front_cover: `goods/${cover}.svg`,
    pay_all_money,
    create_time: daysAgo(index * 2, '19:40'),
    order_status,
    refund_id: refund?.[0],
    refund_status: refund?.[1],
  }))
