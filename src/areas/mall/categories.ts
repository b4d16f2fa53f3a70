import { listOf } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import { hybrid } from '@/api/requests'
import { handleImgUrl } from '@/components/pictures'
import type { Category } from './records'

/** The top categories, or the subcategories of one. */
export const askCategories = async (signal: AbortSignal, type_id?: Category['id']) =>
  listOf(
    await hybrid.get<Category[]>('h5/ShoppingMall/getProductCat', type_id ? { type_id } : {}, {
      needs: true,
      signal,
    }),
  )

export const entriesOf = (categories: Category[]) =>
  categories.map(({ cat_name, cat_pic }) => ({ text: cat_name, icon: handleImgUrl(cat_pic, 'pictures') }))

/** Opens a subcategory: a search for its name. */
export const openCategory = ({ cat_name }: Category) => openWindow('mall/mall_search', { extras: { searchinfo: cat_name } })
