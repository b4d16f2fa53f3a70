import type { Area } from '../../city/areas'
import { addressEndpoints, firstAddresses } from './addresses'
import { goodsPictures } from './drawings'
import { goodsOf, variantOf } from './goods'
import { shop } from './shop'

/** The city's shop, and where residents have its parcels sent. */
export default {
  main: { ...shop, ...addressEndpoints },
  made: goodsPictures,
  controls: {
    /** So many are `left` of these `goods`, or of what is chosen of them by `values`; others have bought the rest. */
    stock({ fields: { goods: id, values, left } }) {
      const goods = goodsOf(id)
      const chosen = goods && (values ? [variantOf(goods, values)] : goods.variants)
      for (const variant of chosen ?? []) if (variant && left) variant.stock.left = Number(left)
      return { variants: goods?.variants }
    },
  },
  resident: ({ like }) => ({ addresses: firstAddresses(like) }),
} satisfies Area
