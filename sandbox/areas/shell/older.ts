/*
 * Derives the older shell's menu entries and their icon files from the one list `tabs`. Both use
 * `fileOf`, so the address in an entry matches the generated file, which lies under `platform/`.
 */
import { readFileSync } from 'node:fs'
import type { MenuEntry } from '@/api/records'
import { main } from '../../addresses'

/**
 * The tabs of the older tab shell, the page `index/index_menu`, in their order. The newer layer's tab bar takes its icon of
 * "我的" from the same menu.
 */
const tabs: [name: string, drawing: string, page: string][] = [
  ['首页', 'icons/home', 'main_1.html'],
  ['论坛', 'icons/comment', main('static/h5/page/forum/forum.html')],
  ['消息', 'icons/bell', '../message/index.html'],
  ['我的', 'tabar/ic_my', '../my/my.html'],
]

const art = (drawing: string) => readFileSync(new URL(`../../../art/static/${drawing}.svg`, import.meta.url), 'utf8')
/**
 * Keeps only the part after the slash: "icons/home" with "-selected" gives
 * upload/menus/home-selected.svg. Drawings in different folders therefore need different last
 * names.
 */
const fileOf = (drawing: string, state = '') => `upload/menus/${drawing.split('/')[1]}${state}.svg`

function draw(drawing: string, selected: boolean) {
  // These drawings have a separate file for the selected state, so they are not recoloured.
  if (drawing.startsWith('tabar')) return art(selected ? `${drawing}_selected` : drawing)
  // The replacement needs exactly this stroke text in the drawing. Otherwise the icon keeps its
  // colour in both states.
  return art(drawing)
    .replace('stroke="#000" stroke-width="1.8"', `stroke="${selected ? '#E22519' : '#666'}" stroke-width="1.4"`)
    .replace('<svg ', '<svg width="27" height="27" ')
}

export const tabPictures = Object.fromEntries(
  tabs.flatMap(([, drawing]) => [
    [`platform/${fileOf(drawing)}`, () => draw(drawing, false)],
    [`platform/${fileOf(drawing, '-selected')}`, () => draw(drawing, true)],
  ]),
)

/**
 * Each tab gives two entries, the normal one and then the selected one, which has no page of its
 * own.
 */
export const olderTabs: Omit<MenuEntry, 'id'>[] = tabs.flatMap(([name, drawing, newPath]) => [
  { name, img: fileOf(drawing), newPath },
  { name: `${name}选中`, img: fileOf(drawing, '-selected'), newPath: '' },
])
