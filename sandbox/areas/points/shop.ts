/*
 * Sells goods for points: it lists them, takes orders and shows a resident's past exchanges. Stock
 * belongs to the module and is shared by all residents, while balance and exchanges belong to one
 * resident. An order takes stock and points at once and waits under review until `decideExchanges`
 * accepts or refuses it. Opening the shop can also perform the daily sign-in.
 */
import type { PointsProduct, PointsShop } from '@/areas/points/records'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { goodsPictures, pictureOf, type Hue, type Thing } from '../mall/drawings'
import { doDailySignIn } from './account'

/** The points shop, where residents exchange points for goods. */

interface Goods extends PointsProduct {
  /**
   * Stock, lowered by each order. At 0, any valid number is too many.
   */
  left: number
  price: number
  text: string
}

/**
 * Ids follow the order of the rows: the honey at index 6 has id 307. A row added before the end
 * shifts the ids after it.
 */
const goods: Goods[] = (
  [
    ['澄湾绿茶 50克', 'tin', 'green', 120, 400, '石桥茶园的春茶，一罐正好一个人慢慢喝完。'],
    ['城市纪念雨伞', 'umbrella', 'blue', 200, 300, '湖面与老街印在伞面里，打开才看得见。'],
    ['图书馆帆布书袋', 'cloth', 'amber', 90, 500, '一次能装下六本书。'],
    ['公交周卡', 'card', 'teal', 60, 800, '七天内乘坐市内公交不限次数，凭兑换记录在客运中心领取。'],
    ['老街手绘本', 'book', 'red', 150, 0, '三十二处老房子，每一处都有一段故事。'],
    ['陶艺杯', 'cup', 'violet', 260, 120, '城市少年宫的孩子们亲手上釉，每一只都不一样。'],
    ['桂花蜜 250克', 'jar', 'amber', 4, 900, '山脚下的蜂场，秋天收的第一批。'],
    ['城市明信片', 'box', 'blue', 20, 2000, '十二张，一个月寄一张。'],
  ] as [string, Thing, Hue, number, number, string][]
).map(([title, thing, hue, price, left, text], index) => ({
  id: 301 + index,
  imgpath: `upload/exchange/${pictureOf(thing, hue)}`,
  title,
  price,
  left,
  text,
}))

/**
 * Maps the path under which the app loads a picture to its drawing. `goodsPictures` has the same
 * names under `pictures` instead of `upload/exchange`.
 */
export const pictures = Object.fromEntries(
  goods.map(({ imgpath }) => [`platform/${imgpath}`, goodsPictures[imgpath.replace('upload/exchange', 'pictures')]]),
)

const rowOf = ({ id, imgpath, title, price, left }: Goods): PointsProduct => ({ id, imgpath, title, price, left })

const UNDER_REVIEW = '待审核'
let lastRecord = 4100

/** Accepts all exchanges under review, or refuses them for a `reason` and gives the points back. */
export function decideExchanges({ profile, points }: Resident, reason?: string) {
  // Exchanges that are already decided are skipped, so a second call can't give the same points
  // back again.
  for (const one of points.exchanges.filter(({ status }) => status === UNDER_REVIEW)) {
    one.status = reason ? `未通过：${reason}` : '已通过，请到社区服务站领取'
    // `content` is the price of the whole order, not of one piece.
    if (reason) profile.score += Number(one.content)
  }
}

export const shopEndpoints: Endpoints = {
  'exchange/exchangelist/index': signedIn([], ({ resident, fields: { toSign } }): PointsShop => {
    // Must run before `data` is built, so that the balance in the answer includes the points just
    // earned.
    const sign = toSign === 'true' ? doDailySignIn(resident) : undefined
    const data = { now: resident.profile.score, score: resident.points.collected, product: goods.map(rowOf) }
    return { ...done(), sign, data }
  }),
  'exchange/productdetail/getproductinfobyid': signedIn(['product_id'], ({ resident, fields: { product_id } }) => {
    const found = goods.find(({ id }) => String(id) === product_id)
    if (!found) return refused('商品已下架')
    const content = `<p>${found.text}</p><p>每月最后一个周六在社区服务站发放。</p>`
    return done([{ ...rowOf(found), score: resident.profile.score, content }])
  }),
  'exchange/exchange/exchange': signedIn(['product_id', 'num', 'name', 'phone', 'remark'], ({ resident, fields }) => {
    const { profile, points } = resident
    const product = goods.find(({ id }) => String(id) === fields.product_id)
    const num = Number(fields.num)
    if (!product) return refused('商品已下架')
    // Text that is no number becomes `NaN` and is refused here, as are fractions, zero and
    // negative numbers, which would otherwise add points.
    if (!(Number.isInteger(num) && num > 0)) return refused('兑换数量有误')
    if (num > product.left) return refused('商品库存不足')
    const content = num * product.price
    if (content > profile.score) return refused('您的积分不足')
    if (!/^1\d{10}$/.test(fields.phone)) return refused('电话号码有误，请重新填写')
    // All checks are done by now, so a refused order leaves stock and balance as they were.
    product.left -= num
    profile.score -= content
    const { name, phone, remark } = fields
    points.exchanges.unshift({
      record_id: ++lastRecord,
      product_img: product.imgpath,
      product_name: product.title,
      create_time: Math.floor(Date.now() / 1000),
      status: UNDER_REVIEW,
      ...{ content, num, name, phone, remark },
    })
    return done()
  }),
  'exchange/exchangelist/record': signedIn([], ({ resident }) => done(resident.points.exchanges)),
  'exchange/exchangelist/recordinfo': signedIn(['record_id'], ({ resident, fields }) => {
    // Searches the resident's own exchanges only, so somebody else's id is answered as not found.
    const found = resident.points.exchanges.find(({ record_id }) => String(record_id) === fields.record_id)
    return found ? done([found]) : refused('没有找到这次兑换')
  }),
}
