/*
 * Provides the banners of the services page and draws their pictures. Both lists come from the
 * same rows, and `fileOf` ties them together: a banner's `path` is the key of its picture, without
 * the leading `platform/`.
 */
import type { Banner } from '@/areas/services/records'
import { main, outside } from '../../addresses'
import { draw, type Scene } from '../news/scenes'

type BannerRow = [title: string, text: string, scene: Scene, url: string, more?: Partial<Banner>]

const rows: BannerRow[] = [
  [
    '一件事，一次办',
    '新生儿落户、医保、疫苗，一张表全办完',
    'lake-day',
    main('static/h5/page/affairs.html'),
    { is_other: 0, is_check: 1 },
  ],
  ['城市书房夜读季', '十二间书房，灯亮到夜里十点', 'oldTown-night', outside('library/index.html')],
  ['秋茶节的周末', '专线公交直达云杉山', 'teaHills-dusk', outside('shop/index.html')],
]

const fileOf = (index: number) => `upload/services/banner-${index}.svg`

/**
 * `more` comes last, to replace the defaults. The first banner thus ends up with `is_other` 0 and
 * `is_check` 1, the others with 1 and 0.
 */
export const banners = rows.map(([title, , , url, more], index): Banner => ({
  id: index + 1,
  path: fileOf(index),
  title,
  url,
  is_check: 0,
  is_other: 1,
  ...more,
}))

/** Draws a banner: a text over a scene of the city. `slice` cuts off the scene's `<svg`, to add a size to that tag. */
export const drawBanner = (
  title: string,
  text: string,
  scene: Scene,
) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 750 300">
<svg width="750" height="300" ${draw(scene).slice(4)}
<linearGradient id="veil"><stop stop-color="#101a30" stop-opacity=".72"/><stop offset=".8" stop-color="#101a30" stop-opacity="0"/></linearGradient>
<rect width="750" height="300" fill="url(#veil)"/>
<g fill="#fff" font-family="PingFang SC,Noto Sans CJK SC,sans-serif"><text x="40" y="140" font-size="46" font-weight="600">${title}</text><text x="40" y="190" font-size="25">${text}</text></g></svg>`

/**
 * Holds functions, so a banner is drawn when its file is asked for, not when the module loads.
 */
export const bannerPictures = Object.fromEntries(
  rows.map(([title, text, scene], index) => [`platform/${fileOf(index)}`, () => drawBanner(title, text, scene)]),
)
