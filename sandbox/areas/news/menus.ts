import { main, outside } from '../../addresses'
import type { Area } from '../../city/areas'
import { TEA_HILLS } from './tourism'

/** Paths of the icons, in the app's style: grey lines with a red one. */
const icons: Record<string, [grey: string, red: string]> = {
  park: [
    'M6.5 4.5h15a2 2 0 0 1 2 2v15a2 2 0 0 1-2 2h-15a2 2 0 0 1-2-2v-15a2 2 0 0 1 2-2z',
    'M11.5 19V9h3.3a3.2 3.2 0 0 1 0 6.4h-3.3',
  ],
  neighbours: ['M4 13.2l10-8.7 10 8.7M6.8 11v12.5h14.4V11', 'M11.5 23v-6h5v6'],
  fees: ['M7 4.5h14v19l-2.3-1.6-2.4 1.6-2.3-1.6-2.3 1.6-2.4-1.6L7 23.5zM10.5 16.5h7', 'M11 8l3 3.5L17 8M14 11.5v4M11.5 13h5'],
  news: ['M5 5.5h15v15.5a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2zM20 10h3.5v10.5a2.5 2.5 0 0 1-2.5 2.5h-3', 'M9 10.5h7M9 14.5h7M9 18.5h4'],
  film: ['M4.5 6.5h19v15h-19zM9 6.5v15M19 6.5v15', 'M12.3 11l4.2 3-4.2 3z'],
  hills: ['M3.5 22.5l7-12 4.5 7.5 3-4.5 6.5 9z', 'M20 5.5a2.5 2.5 0 1 0 0 5 2.5 2.5 0 0 0 0-5z'],
  companies: ['M5 23.5V9.5l9-5 9 5v14zM3 23.5h22', 'M14 19.5c-4-3.500-3-7 0-8.500 3 1.500 4 5 0 8.500zM14 14v5.500'],
  tea: ['M5 11h14.5v6a6 6 0 0 1-6 6H11a6 6 0 0 1-6-6zM19.5 13H21a2.7 2.7 0 0 1 0 5.4h-1.7', 'M10 4.5v3M14.5 4.5v3'],
}

/**
 * Menu entries on the front page of the news, after the app's own. The server calls their group "Kestrun", like the tab.
 * `path` opens where the app lacks the page `newPath`. `is_other`: 0 for a page of the main server, 1 for an outside page, 2 for a
 * mini program. `token`: '1' if the entry needs a signed-in resident.
 */
export const menus: Area['menus'] = {
  Kestrun: [
    { name: '缴费服务', img: 'upload/menus/fees.svg', newPath: 'pages/charge/index.html' },
    { name: '停车', img: 'upload/menus/park.svg', newPath: outside('park/index.html'), is_other: 1, token: '1' },
    {
      name: '网格员',
      img: 'upload/menus/neighbours.svg',
      newPath: 'pages/community/grid.html',
      path: main('static/h5/grid/index.html'),
      is_other: 0,
    },
    { name: '新闻动态', img: 'upload/menus/news.svg', newPath: 'pages/news_list/index.html' },
    { name: '视频新闻', img: 'upload/menus/film.svg', newPath: 'pages/news_list/video_news_index.html' },
    { name: '茶乡新闻', img: 'upload/menus/hills.svg', newPath: `pages/news_list/tourist_news_index.html?topicId=${TEA_HILLS}` },
    {
      name: '茶企名录',
      img: 'upload/menus/companies.svg',
      newPath: `pages/news_list/tea_company_index.html?topicId=${TEA_HILLS}&nickname=茶企名录`,
    },
    { name: '茶乡小程序', img: 'upload/menus/tea.svg', newPath: 'gh_quistel_tea', is_other: 2 },
  ],
}

export const menuIcons = Object.fromEntries(
  Object.entries(icons).map(([name, [grey, red]]) => [
    `platform/upload/menus/${name}.svg`,
    () =>
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 28 28" fill="none" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round"><path d="${grey}" stroke="#54545C"/><path d="${red}" stroke="#E22519"/></svg>`,
  ]),
)
