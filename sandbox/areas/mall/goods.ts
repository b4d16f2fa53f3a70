import { cents } from '@/shared/texts'
import type { Line, Shop, Stock, Wish } from '../orders/book'
import { hueNames, pictureOf, type Thing } from './drawings'
import { ranges, type Range } from './ranges'

/** The goods of the city's shops, with their prices and what is left of each. Amounts are in whole cents. */

export interface Category {
  id: number
  name: string
  picture: string
  /** Its subcategories, which have none themselves. */
  kinds: Category[]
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
  kind: NonNullable<Wish['goods']>
  pictures: string[]
  price: number
  freight: number
  /** How many one order may hold. */
  limit?: number
  facts: [name: string, value: string][]
  choices: { id: number; name: string; values: { id: number; text: string }[] }[]
  variants: Variant[]
}

/** Stock of the variants: the third is nearly sold out, the fourth is. */
const STOCK = [48, 12, 3, 0]

const rowsOf = ({ goods }: Range) =>
  goods
    .trim()
    .split('\n')
    .map(line => {
      const [kind, thing, ...named] = line.trim().split(' ')
      return { kind, thing: thing as Thing, named: named.map(text => text.split('=')) }
    })

export const categories = ranges.map((range, place): Category => {
  const kinds = rowsOf(range).map(({ kind, thing }, index) => ({
    id: (place + 1) * 100 + index + 1,
    name: kind,
    picture: pictureOf(thing, hueNames[index % hueNames.length]),
    kinds: [],
  }))
  return { id: place + 1, name: range.name, picture: kinds[0].picture, kinds }
})

const listed = ranges.flatMap((range, place) =>
  rowsOf(range).flatMap(({ kind, thing, named }, row) =>
    named.map(([name, price], index) => ({
      range,
      category: place + 1,
      name: `${name}${kind}`,
      price: cents(price),
      pictures: [0, 1, 2].map(next => pictureOf(thing, hueNames[(row + index * 3 + next) % hueNames.length])),
    })),
  ),
)

const FIRST = 1001

export const goods = listed.map(({ range, pictures, ...about }, number): Goods => {
  const id = FIRST + number
  const choices = Object.entries(range.choices ?? {}).map(([name, values], choice) => ({
    id: id * 10 + choice,
    name,
    values: Object.entries(values).map(([text, times], value) => ({ id: id * 100 + choice * 10 + value, text, times })),
  }))
  const combined = choices.reduce<(typeof choices)[number]['values'][]>(
    (all, { values }) => all.flatMap(before => values.map(value => [...before, value])),
    [[]],
  )
  return {
    ...about,
    id,
    choices,
    shop: range.shop,
    kind: range.kind,
    facts: Object.entries(range.facts),
    pictures: pictures.slice(number % 3),
    freight: range.kind === 'parcel' && number % 3 === 1 ? 600 : 0,
    limit: number % 4 === 2 ? 5 : undefined,
    variants: combined.map((values, variant) => ({
      ids: values.map(({ id }) => id),
      text: values.map(({ text }) => text).join(' '),
      price: Math.round(values.reduce((price, { times }) => price * times, about.price)),
      stock: { left: STOCK[variant % STOCK.length], sold: ((number * 37 + variant * 11) % 260) + 1 },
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
