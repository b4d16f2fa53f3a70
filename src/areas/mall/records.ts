import type { Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** An address was picked for an order; without one: the address book may have changed. */
    refreshAddress: { addressId: Id } | undefined
  }
}

export interface Category {
  id: Id
  cat_name: string
  cat_pic?: string
}

/** A product as lists show it. */
export interface ProductRow {
  id: Id
  product_name: string
  product_price: Yuan
  /** Units sold. */
  sale_amount?: number | string
  /** Paths of pictures, joined by ",". */
  front_cover?: string
}

/** How lists of products can be sorted. */
export const sorts = [
  { value: 2, text: '最新' },
  { value: 1, text: '销量' },
  { value: 3, text: '价格' },
]

export interface PriceProperty {
  format_id: Id
  format_name: string
  list: { value_id: Id; format_value: string }[]
}

/** The `product_type` of goods that are sent as parcels. */
export const PARCEL = 2
/** The `limit` of products without one. */
export const UNLIMITED = 99999

export interface MallProduct {
  product_name: string
  product_price: Yuan
  market_price?: Yuan
  /** Name of the shop. */
  short_name?: string
  /** Paths of pictures, joined by ",". */
  front_cover?: string
  /** HTML. */
  product_detail?: string
  /** 1: virtual goods, delivered automatically; 2: sent as a parcel. */
  product_type: number | string
  logistics_fee?: Yuan
  /** How many one order may hold. */
  limit?: number | string
  /** 1: a buyer who gets a fake is paid ten times the price. */
  compensation?: number | string
  /** 1: can be returned. */
  sales_return?: number | string
  properties?: { property_name: string; property_value: string }[]
  /** Properties to choose from, such as size and colour. */
  tree?: PriceProperty[]
}

/** Price and stock of one combination of values. */
export interface ChosenPrice {
  price: Yuan
  /** Units in stock. */
  left?: number | string
}

/** What the product page passes to the order page. */
export interface GoodDetail extends Pick<
  MallProduct,
  'product_name' | 'product_price' | 'front_cover' | 'product_type' | 'logistics_fee' | 'limit'
> {
  product_id: Id
  /** Price of the chosen combination. */
  price: Yuan
  left?: number | string
  shop_name?: string
  addressId?: Id
  /** The chosen values, joined by a blank, and their ids, joined by ",". */
  selectedPropValues?: string
  selectedPropValueIds?: string
  buyCount: number | string
}

/** The `source` of the address book: the page from which the buyer has opened it to pick an address. */
export const [FROM_PRODUCT, FROM_ORDER] = [1, 2] as const

export interface DeliveryAddress {
  id: Id
  user_name: string
  user_phone: string
  province_name?: string
  city_name?: string
  district_name?: string
  /** Town and street. */
  detail: string
  is_default?: number | string
}
