import { isNumber } from '@/shared/texts'
import { UNLIMITED, type ChosenPrice, type MallProduct } from './records'

/** Limit per order and stock, as far as the page knows them. */
export type Supply = Pick<MallProduct, 'limit'> & Pick<ChosenPrice, 'left'>

export const limitOf = ({ limit }: Supply) => (Number(limit) && Number(limit) !== UNLIMITED ? Number(limit) : Infinity)

/** Why so many can't be bought; `false` if they can. One is always allowed, since the stock may have changed. */
export function quantityFault(count: number | string, supply: Supply) {
  const wanted = Number(count)
  if (!(wanted >= 1)) return '至少购买一件'
  if (wanted > limitOf(supply)) return `限购${supply.limit}件`
  return wanted > 1 && isNumber(supply.left) && wanted > Number(supply.left) && '库存不足'
}
