import { main, outside } from '../../addresses'
import { publishMore, type Piece } from './articles'
import { draw, type Scene } from './scenes'

interface Advert {
  title: string
  text: string
  scene: Scene
  href?: string
}

/** The three advert carousels on the front page of the news, by their channels. */
const strips: Record<number, Advert[]> = {
  31598: [
    // Needs no link: the app opens the forum for an advert with this title.
    { title: 'Pictorn', text: '拍下身边的一刻，和邻居分享', scene: 'lake-dusk' },
    { title: '秋茶节', text: '云杉山 · 周末两天 · 免费品茶', scene: 'teaHills-dawn', href: outside('shop/index.html') },
    { title: '我的收藏', text: '想再读一遍的，都在这里', scene: 'park-dusk', href: '/pages/my/Collection' },
  ],
  32856: [
    {
      title: '订单一目了然',
      text: '买了什么，到了哪里',
      scene: 'market-night',
      href: main('static/h5/page/mall/order_list.html'),
    },
    { title: '城市商城', text: '城里的好货，送到家门口', scene: 'market-dusk', href: main('static/h5/page/mall/mall_home.html') },
  ],
  48759: [
    { title: '消息不错过', text: '停水停电、办件进度，第一时间知道', scene: 'newTown-night', href: 'pages/message/index.html' },
    { title: '夜色公交', text: '末班车延至零点', scene: 'bus-night', href: outside('park/index.html') },
  ],
}

const fileOf = (strip: string, index: number) => `upload/adverts/news-${strip}-${index}.svg`
const allAdverts = Object.entries(strips).flatMap(([strip, adverts]) =>
  adverts.map((advert, index) => ({ ...advert, file: fileOf(strip, index) })),
)

/** The adverts of each channel, as articles of the type 20: links. */
export const adverts = Object.entries(strips).map(([strip, adverts], stripIndex): [number, Piece[]] => {
  const stories = adverts.map(({ title, href, scene }) => ({ type: 20 as const, title, href, scenes: [scene], text: [] }))
  const firstId = 8000 - stripIndex * 100
  const pieces = publishMore(stories, firstId)
  return [
    Number(strip),
    pieces.map((piece, index) => ({ ...piece, article: { ...piece.article, thumbnailsJson: [main(fileOf(strip, index))] } })),
  ]
})

/** `slice` cuts off the scene's `<svg`, to add a size to that tag. */
const drawAdvert = ({ title, text, scene }: Advert) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 690 180">
<svg width="690" height="180" ${draw(scene).slice(4)}
<rect width="690" height="180" fill="#101a30" opacity=".28"/>
<g fill="#fff" font-family="PingFang SC,Noto Sans CJK SC,sans-serif"><text x="36" y="88" font-size="44" font-weight="600">${title}</text><text x="36" y="134" font-size="24">${text}</text></g></svg>`

export const advertPictures = Object.fromEntries(allAdverts.map(advert => [`platform/${advert.file}`, () => drawAdvert(advert)]))
