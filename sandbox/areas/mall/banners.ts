/*
 * Supplies the shop's banners from one table, both as list entries and as drawings. The row number
 * links the two, since `fileOf` builds the same path for both.
 */
import { outside } from '../../addresses'
import type { Scene } from '../news/scenes'
import { drawBanner } from '../services/banners'

/** Banners at the head of the shop. Some have no link, and the app leaves out the sixth. */
const rows: [title: string, text: string, scene: Scene, url: string][] = [
  ['秋茶上新', '云杉山今年的第一锅', 'teaHills-dawn', outside('shop/index.html')],
  ['湖心岛的蜜橘熟了', '当天采摘，次日送到', 'lake-day', outside('shop/index.html')],
  ['满城好货', '每一家店都在本市', 'market-night', ''],
  ['手作的一天', '去陶坊做一只自己的碗', 'oldTown-dusk', outside('shop/index.html')],
  ['书屋夜读', '明信片买三送一', 'oldTown-night', outside('library/index.html')],
  ['年货早知道', '下个月见', 'newTown-night', ''],
]

const fileOf = (index: number) => `banners/shop-${index}.svg`

export const banners = rows.map(([title, , , url], index) => ({ title, url, path: fileOf(index) }))

/**
 * The keys have a "pictures/" prefix that `path` lacks. Each value is a function, so a banner is
 * drawn only when it is called.
 */
export const bannerPictures = Object.fromEntries(
  rows.map(([title, text, scene], index) => [`pictures/${fileOf(index)}`, () => drawBanner(title, text, scene)]),
)
