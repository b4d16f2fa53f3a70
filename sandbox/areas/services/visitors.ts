/*
 * Builds the city's visitor pages from the guide entries that the app itself uses, so both show
 * the same titles and pictures. The order of `guides` fixes the page addresses.
 */
import { pictureOf, guideEntries, type Guide } from '@/areas/services/travel'
import type { Area } from '../../city/areas'
import { site } from './partners'

/** Web pages for visitors, which the app's travel guide links to. PORT in their addresses stands for the app's port. */
const guides: [guide: Guide, title: string][] = [
  ['buy', '购在Quistel'],
  ['eat', '吃在Quistel'],
  ['fun', '游在Quistel'],
  ['live', '住在Quistel'],
]

/**
 * `index + 1` is both the picture's number and the id passed to the detail page. Only the first
 * sentence of the summary is shown: splitting drops its "。", which is then put back.
 */
const listHtml = (guide: Guide) =>
  `<ul>${guideEntries[guide]
    .map(
      ({ title, summary }, index) => `<li>
  <img src="http://localhost:PORT${pictureOf(guide, index + 1)}" alt="" />
  <div><h2>${title}</h2><p>${summary[0].split('。')[0]}。</p></div>
  <div><button data-opens="travel/${guide}_detail" data-extras='{"${guide}_id":"${index + 1}"}' aria-label="${title}">查看</button></div></li>`,
    )
    .join('')}</ul>`

/**
 * Page numbers start at 2: "buy" becomes travel02_index.html and "live" travel05_index.html.
 * Reordering `guides` would move the pages.
 */
export const guidePages: Area['pages'] = Object.fromEntries(
  guides.map(([guide, title], index) => [
    `static/h5/page/travel/travel0${index + 2}_index.html`,
    { title, text: listHtml(guide) },
  ]),
)

export const cityArticle: Area['outside'] = {
  'travel/index.html': () =>
    site(
      '走进Quistel',
      `<img src="http://localhost:PORT/hybrid/html/images/travel/travel01.svg" alt="" />
<p>一半是湖，一半是山，中间是一座走路就能逛完的老城。早晨在石桥边吃一碗鸡汤面，中午坐船进芦荡，傍晚等钟楼老街的灯笼亮起来。</p>
<p>春天去茶坞采茶，秋天去雁沙看雁。若是只有一天，就绕着澄湖慢慢走，累了便在渡口坐一会儿。</p>`,
    ),
}

export const travelOpenings: Area['openings'] = Object.fromEntries(
  guides.map(([guide]) => [`/hybrid/html/pages/travel/${guide}_detail`, { given: { [`${guide}_id`]: '3' } }]),
)
