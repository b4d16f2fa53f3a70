import { isNumber } from '@/shared/texts'
import { UNLIMITED, type ChosenPrice, type MallProduct } from './records'

/** The limit per order and the stock, as far as the page knows them. */
export type Supply = Pick<MallProduct, 'limit'> & Pick<ChosenPrice, 'left'>

export const limitOf = ({ limit }: Supply) => (Number(limit) && Number(limit) !== UNLIMITED ? Number(limit) : Infinity)

/** Why `count` pieces can't be bought; `false` if they can. A single piece is always allowed: the stock may have changed. */
export function quantityFault(count: number | string, supply: Supply) {
  const pieces = Number(count)
  if (!(pieces >= 1)) return '至少购买一件'
  if (pieces > limitOf(supply)) return `限购${supply.limit}件`
  return pieces > 1 && isNumber(supply.left) && pieces > Number(supply.left) && '库存不足'
}
