import { listOf } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import { hybrid } from '@/api/requests'
import { handleImgUrl } from '@/components/pictures'
import type { Category } from './records'

/** The top categories, or the subcategories of the one with the id `type_id`. */
export const askCategories = async (signal: AbortSignal, type_id?: Category['id']) =>
  listOf(
    await hybrid.get<Category[]>('h5/ShoppingMall/getProductCat', type_id ? { type_id } : {}, {
      needs: true,
      signal,
    }),
  )

/** The categories as entries of an `EntryGrid`, with icons from the server for pictures. */
export const entriesOf = (categories: Category[]) =>
  categories.map(({ cat_name, cat_pic }) => ({ text: cat_name, icon: handleImgUrl(cat_pic, 'pictures') }))

/** Shows a subcategory by searching for its name. */
export const openCategory = ({ cat_name }: Category) => openWindow('mall/mall_search', { extras: { searchinfo: cat_name } })
