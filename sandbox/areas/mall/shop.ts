/*
 * Serves the shop: categories, search, product detail, the price of a variant, and orders.
 * Handlers find goods and variants in the shared catalogue by the ids in the request, and the row
 * functions turn them into what the app shows. Price and stock belong to a variant, not to the
 * goods, so `getPrice` and `submitOrder` both settle the variant first. `submitOrder` checks
 * everything itself and then leaves the order to `placeOrder`.
 */
import {
  PARCEL,
  UNLIMITED,
  type Category as CategoryRow,
  type ChosenPrice,
  type MallProduct,
  type ProductRow,
} from '@/areas/mall/records'
import { yuan } from '@/shared/texts'
import { done, openToGuests, pageOf, refused, signedIn, type Endpoints } from '../../city/frame'
import { MALL, placeOrder } from '../orders/book'
import { categories, goods, goodsOf, lineOf, shopOf, variantOf, type Category, type Goods } from './goods'

/** Endpoints of the city's shop: its goods, and orders of them. */

const money = (amount: number) => yuan(amount / 100)
/**
 * Sales are counted per variant, so those of the goods are their sum. It is taken anew at each
 * call, and sorting by sales follows new orders.
 */
const soldOf = ({ variants }: Goods) => variants.reduce((sold, { stock }) => sold + stock.sold, 0)

const categoryRow = ({ id, name, picture }: Category): CategoryRow => ({ id, cat_name: name, cat_pic: picture })
const productRow = (one: Goods): ProductRow => ({
  id: one.id,
  product_name: one.name,
  product_price: money(one.price),
  sale_amount: soldOf(one),
  front_cover: one.pictures.join(),
})

/** When a product was added. The order is made up, so that the newest ones are of several categories. */
const addedOf = ({ id }: Goods) => (id * 47) % 109

/** By `type`. 1: what sells best, 2: the newest, 3: the cheapest first. */
const sortings: Record<string, (a: Goods, b: Goods) => number> = {
  1: (a, b) => soldOf(b) - soldOf(a),
  // With the made-up order, id 1013 gives 87 and id 1026 gives 44, so 1013 counts as newer.
  2: (a, b) => addedOf(b) - addedOf(a),
  3: (a, b) => a.price - b.price,
}

const describe = (one: Goods) =>
  `<p>${one.name}，由${shopOf(one).name}直接发出。</p><p><img src="http://city.localhost:PORT/pictures/${one.pictures[0]}"></p><p>收到后有任何问题，请随时联系我们。</p>`

/** Id of the category of fruit and vegetables, which can't be returned. */
const FRESH_FOOD = 4

/**
 * `market_price` is a quarter above the price: 18.00 becomes 22.50. Goods without a limit of their
 * own get `UNLIMITED`. `tree` holds the choices with the ids of their values, by which a variant
 * is asked for later.
 */
const detail = (one: Goods): MallProduct => ({
  product_name: one.name,
  product_price: money(one.price),
  market_price: money(one.price * 1.25),
  short_name: shopOf(one).name,
  front_cover: one.pictures.join(),
  product_detail: describe(one),
  product_type: one.kind === 'parcel' ? PARCEL : 1,
  logistics_fee: money(one.freight),
  limit: one.limit ?? UNLIMITED,
  compensation: one.kind === 'parcel' ? 1 : 0,
  sales_return: one.category === FRESH_FOOD ? 0 : 1,
  properties: one.facts.map(([property_name, property_value]) => ({ property_name, property_value })),
  tree: one.choices.map(({ id, name, values }) => ({
    format_id: id,
    format_name: name,
    list: values.map(({ id, text }) => ({ value_id: id, format_value: text })),
  })),
})

const notForSale = () => refused('商品已下架')

export const shop: Endpoints = {
  'h5/ShoppingMall/getProductCat': openToGuests([], ({ fields: { type_id: id } }) => {
    // Without an id the top categories are listed, with one its subcategories. An unknown id gives
    // undefined and is refused.
    const listed = id ? categories.find(one => String(one.id) === id)?.subcategories : categories
    return listed ? done(listed.map(categoryRow)) : refused('没有找到该分类')
  }),
  'h5/ShoppingMall/info': openToGuests(['type', 'page', 'pageSize'], ({ fields }) => {
    const { type_id: category, name = '', type } = fields
    // A missing category or name doesn't restrict the search, as every name includes ''.
    const found = goods.filter(one => (!category || String(one.category) === category) && one.name.includes(name))
    // `count` is the number of all matches, not of those on the page. `sort` works in place, but
    // on the new array from `filter`, so the catalogue keeps its order.
    return done({ count: found.length, list: pageOf(found.sort(sortings[type]), fields).map(productRow) })
  }),
  'h5/ShoppingMall/goodsDetail': openToGuests(['product_id'], ({ fields }) => {
    const one = goodsOf(fields.product_id)
    return one ? done(detail(one)) : notForSale()
  }),
  'h5/ShoppingMall/getPrice': openToGuests(['product_id', 'value_ids'], ({ fields }) => {
    const one = goodsOf(fields.product_id)
    const variant = one && variantOf(one, fields.value_ids)
    if (!variant) return notForSale()
    return done({ price: money(variant.price), left: variant.stock.left } satisfies ChosenPrice)
  }),
  'h5/ShoppingMall/submitOrder': signedIn(['product_id', 'number'], ({ resident, fields }) => {
    const one = goodsOf(fields.product_id)
    // `value_ids` isn't among the required fields here, unlike in `getPrice`.
    const variant = one && variantOf(one, fields.value_ids)
    if (!variant) return notForSale()
    const count = Number(fields.number)
    // Refuses "0", "-1", "1.5" and text that isn't a number, which `Number` turns into NaN.
    if (!(Number.isInteger(count) && count > 0)) return refused('购买数量有误')
    // The limit applies to this order alone; earlier orders aren't counted.
    if (one.limit && count > one.limit) return refused(`每单限购${one.limit}件`)
    if (count > variant.stock.left) return refused('库存不足')
    // Searched among the resident's own addresses, so the id of somebody else's finds nothing.
    // That matters for parcels alone.
    const address = resident.addresses.find(({ id }) => String(id) === fields.address_id)
    if (one.kind === 'parcel' && !address) return refused('请选择收货地址')
    // The address is copied into the order, with its `detail` also under the name that orders use,
    // `detail_address`.
    const { id } = placeOrder(resident, {
      service: MALL,
      goods: one.kind,
      shops: [shopOf(one, lineOf(one, variant, count))],
      address: one.kind === 'parcel' && address ? { ...address, detail_address: address.detail } : undefined,
    })
    return done({ order_id: id })
  }),
}
