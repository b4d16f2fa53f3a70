import { cents } from '@/shared/texts'
import type { Line, OrderRequest, Shop, Stock } from '../orders/book'
import { hueNames, pictureOf, type Thing } from './drawings'
import { ranges, type Range } from './ranges'

/** The goods of the city's shops, with their prices and stock. Amounts are in whole cents. */

export interface Category {
  id: number
  name: string
  picture: string
  subcategories: Category[]
}

/** One combination of choices. Goods without choices have a single one. */
export interface Variant {
  /** The ids of the chosen values, in the order of the choices. */
  ids: number[]
  text: string
  price: number
  stock: Stock
}

export interface Goods {
  id: number
  name: string
  category: number
  shop: [id: number, name: string]
  /** How buyers get them, such as "parcel". */
  kind: NonNullable<OrderRequest['goods']>
  pictures: string[]
  price: number
  freight: number
  /** How many one order may hold. */
  limit?: number
  facts: [name: string, value: string][]
  choices: { id: number; name: string; values: { id: number; text: string }[] }[]
  variants: Variant[]
}

/** Stock of each variant: the third one is nearly sold out, the fourth one is sold out. */
const STOCK = [48, 12, 3, 0]

/** The types of goods in a range, each with the thing that its pictures show, and the names and prices of its goods. */
const rowsOf = ({ goods }: Range) =>
  goods
    .trim()
    .split('\n')
    .map(line => {
      const [type, thing, ...prices] = line.trim().split(' ')
      return { type, thing: thing as Thing, prices: prices.map(text => text.split('=')) }
    })

export const categories = ranges.map((range, index): Category => {
  const subcategories = rowsOf(range).map(({ type, thing }, row) => ({
    id: (index + 1) * 100 + row + 1,
    name: type,
    picture: pictureOf(thing, hueNames[row % hueNames.length]),
    subcategories: [],
  }))
  return { id: index + 1, name: range.name, picture: subcategories[0].picture, subcategories }
})

const goodsWithoutVariants = ranges.flatMap((range, rangeIndex) =>
  rowsOf(range).flatMap(({ type, thing, prices }, row) =>
    prices.map(([name, price], index) => ({
      range,
      category: rangeIndex + 1,
      name: `${name}${type}`,
      price: cents(price),
      pictures: [0, 1, 2].map(number => pictureOf(thing, hueNames[(row + index * 3 + number) % hueNames.length])),
    })),
  ),
)

const FIRST_ID = 1001

export const goods = goodsWithoutVariants.map(({ range, pictures, ...rest }, number): Goods => {
  const id = FIRST_ID + number
  const choices = Object.entries(range.choices ?? {}).map(([name, values], choiceIndex) => ({
    id: id * 10 + choiceIndex,
    name,
    values: Object.entries(values).map(([text, factor], valueIndex) => ({
      id: id * 100 + choiceIndex * 10 + valueIndex,
      text,
      factor,
    })),
  }))
  const combinations = choices.reduce<(typeof choices)[number]['values'][]>(
    (combined, { values }) => combined.flatMap(chosen => values.map(value => [...chosen, value])),
    [[]],
  )
  return {
    ...rest,
    id,
    choices,
    shop: range.shop,
    kind: range.kind,
    facts: Object.entries(range.facts),
    pictures: pictures.slice(number % 3),
    freight: range.kind === 'parcel' && number % 3 === 1 ? 600 : 0,
    limit: number % 4 === 2 ? 5 : undefined,
    variants: combinations.map((values, variantIndex) => ({
      ids: values.map(({ id }) => id),
      text: values.map(({ text }) => text).join(' '),
      price: Math.round(values.reduce((price, { factor }) => price * factor, rest.price)),
      stock: { left: STOCK[variantIndex % STOCK.length], sold: ((number * 37 + variantIndex * 11) % 260) + 1 },
    })),
  }
})

export const goodsOf = (id?: string) => goods.find(one => String(one.id) === id)

/** Finds a variant by the ids of its values, joined by ",". */
export const variantOf = ({ variants }: Goods, ids = '') => variants.find(variant => variant.ids.join() === ids)

/** A variant as a line of an order. */
export const lineOf = ({ id, name, pictures }: Goods, { text, price, stock }: Variant, count = 1): Line => ({
  id,
  name,
  format: text,
  cover: pictures[0],
  price,
  count,
  stock,
})

export const shopOf = ({ shop: [id, name], freight }: Goods, ...lines: Line[]): Shop => ({ id, name, lines, freight })
