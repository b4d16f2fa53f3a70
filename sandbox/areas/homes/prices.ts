/*
 * Gives the list of markets and, for one market, its goods grouped by kind. The goods are the same
 * everywhere, and the price shifts with the market's id. Here `code` 1 means success and 0
 * failure, the reverse of the gas and water endpoints.
 */
import type { VegetablePrice } from '@/areas/homes/records'
import { openToGuests, type Endpoints } from '../../city/frame'
import { daysAgo } from '../../times'

/**
 * A market's id is its place in this list, counted from 1, so reordering changes ids and prices.
 */
const markets = ['澄湾农贸市场', '石桥菜市场', '望潮生鲜集市', '云杉早市']

const kinds: Record<string, [name: string, price: number, unit: string, style?: string, remark?: string][]> = {
  蔬菜: [
    ['上海青', 3.5, '500克', '新鲜'],
    ['番茄', 4.8, '500克', '中等大小', '本地大棚'],
    ['土豆', 2.2, '500克'],
    ['荸荠', 6, '500克', '带泥', '石桥镇水田里现挖的'],
  ],
  肉禽蛋: [
    ['猪腿肉', 16.8, '500克', '去骨'],
    ['鸡蛋', 5.6, '500克', '散装'],
  ],
  水产: [
    ['鲫鱼', 12, '500克', '活，300克以上'],
    ['河虾', 58, '500克', '活'],
  ],
}

export const prices: Endpoints = {
  'home/vegetable/managelist': openToGuests([], () => ({
    code: 1,
    data: markets.map((name, index) => ({ id: index + 1, name, images: '' })),
  })),
  'home/vegetable/marketmanage': openToGuests(['id'], ({ fields: { id } }) => {
    // Also catches 0 and text that isn't a number, as neither leads to an entry.
    if (!markets[Number(id) - 1]) return { code: 0 }
    // Adds 0.10 for each step of the id: 番茄 at 4.8 costs 4.90 in market 1 and 5.20 in market 4.
    const rowOf = ([goods_name, price, unit, style = '', remark = '']: (typeof kinds)[string][number]): VegetablePrice => ({
      goods_name,
      price: (price + Number(id) / 10).toFixed(2),
      unit,
      style,
      remark,
      get_time: daysAgo(0).slice(0, 10),
    })
    return { code: 1, data: Object.fromEntries(Object.entries(kinds).map(([kind, goods]) => [kind, goods.map(rowOf)])) }
  }),
}
