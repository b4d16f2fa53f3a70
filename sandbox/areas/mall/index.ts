/*
 * Puts the mall area together from its parts: endpoints of the shop, addresses and group buying,
 * web pages, pictures, example parameters and a control for tests. The endpoints are spread into
 * one object, so of two with the same path the later would win.
 */
import { FROM_PRODUCT, PARCEL, UNLIMITED, type GoodDetail } from '@/areas/mall/records'
import type { Area } from '../../city/areas'
import { done, openToGuests } from '../../city/frame'
import { portraits } from '../news/readers'
import { neighbours } from '../orders/teams'
import { addressEndpoints, firstAddresses } from './addresses'
import { bannerPictures, banners } from './banners'
import { goodsPictures } from './drawings'
import { goodsOf, variantOf } from './goods'
import { groupBuying } from './groups/buying'
import { groupOpenings, invitations } from './groups/openings'
import { shop } from './shop'

/**
 * A buyer's choice as the confirmation page receives it. `price` is that of the chosen variant:
 * the basic 18.00 times 2.9 for "三件装" gives 52.20.
 */
const orderedGoods = {
  product_id: 1013,
  product_name: '晒足一年酱油',
  price: '52.20',
  product_price: '18.00',
  front_cover: 'goods/bottle-amber.svg',
  product_type: PARCEL,
  logistics_fee: '0.00',
  limit: UNLIMITED,
  left: 12,
  shop_name: '禾下粮铺',
  addressId: 802,
  selectedPropValues: '三件装',
  selectedPropValueIds: '101301',
  buyCount: 2,
} satisfies GoodDetail

const opening = (page: string, given: object) => [`/hybrid/html/pages/${page}`, { given }] as const

/** The city's shop, group buying, and the residents' delivery addresses. */
export default {
  main: { ...shop, ...addressEndpoints, ...groupBuying, 'base/banner/getShopBanner': openToGuests([], () => done(banners)) },
  pages: {
    ...invitations,
    'static/h5/page/mall/mall_home.html': { title: '', text: '正在加载...', opensPage: 'mall/mall_home' },
  },
  // Neighbours are simulated members of teams.
  generatedFiles: { ...goodsPictures, ...bannerPictures, ...portraits(neighbours.map(({ name }) => name)) },
  openings: Object.fromEntries([
    ...groupOpenings,
    opening('mall/good_detail', { goodId: 1026 }),
    opening('mall/confirm_order', { goodDetail: orderedGoods }),
    opening('mall/mall_search', { searchinfo: '红茶' }),
    opening('mall_address/index', { source: FROM_PRODUCT }),
    opening('mall_address/editaddress', { addressId: 801 }),
  ]),
  controls: {
    /** Sets the stock of the `goods` with this id to `left`, or only that of the variant with these `values`. */
    stock({ fields: { goods: id, values, left } }) {
      // Unknown goods change nothing and give undefined `variants`.
      const goods = goodsOf(id)
      const chosen = goods && (values ? [variantOf(goods, values)] : goods.variants)
      // `left` is text, so "0" passes this check and sells the goods out. Without `left` the stock
      // stays as it is, and the call just reads the variants.
      for (const variant of chosen ?? []) if (variant && left) variant.stock.left = Number(left)
      return { variants: goods?.variants }
    },
  },
  resident: ({ like }) => ({ addresses: firstAddresses(like) }),
} satisfies Area
