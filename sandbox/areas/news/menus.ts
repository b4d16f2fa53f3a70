import { outside } from '../../addresses'
import type { Area } from '../../city/areas'

const icons: Record<string, [colour: string, lines: string]> = {
  library: ['#4d8fc9', 'M28 34q18-8 32 4 14-12 32-4v52q-18-8-32 4-14-12-32-4zM60 38v52'],
  park: ['#5a9e6f', 'M48 92V30h18q18 0 18 17T66 64H48'],
  neighbours: ['#d9826b', 'M26 60l34-30 34 30M36 54v36h48V54M54 90V70h12v20'],
  tea: ['#8a7bbf', 'M32 46h48v20q0 22-24 22T32 66zM80 52h10q6 0 6 8t-6 8H80M48 26v8M64 26v8'],
}

/** Beside the app's own entries on the recommended page. */
export const menus: Area['menus'] = {
  Kestrun: [
    { name: '城市书房', img: 'upload/menus/library.svg', newPath: outside('library/index.html'), is_other: 1 },
    { name: '停车', img: 'upload/menus/park.svg', newPath: outside('park/index.html'), is_other: 1, token: '1' },
    { name: '网格员', img: 'upload/menus/neighbours.svg', newPath: 'pages/community/grid.html', path: '/pages/my/ApplyDetail' },
    { name: '茶乡小程序', img: 'upload/menus/tea.svg', newPath: 'gh_quistel_tea', is_other: 2 },
  ],
}

export const menuIcons = Object.fromEntries(
  Object.entries(icons).map(([name, [colour, lines]]) => [
    `platform/upload/menus/${name}.svg`,
    () =>
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120"><rect width="120" height="120" rx="40" fill="${colour}"/><path d="${lines}" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/></svg>`,
  ]),
)
