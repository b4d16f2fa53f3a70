/*
 * Draws an icon and a card for each bank code and gathers them in one table from file path to SVG
 * text. `looks` gives a code its colour and sign, `lines` turns the sign into white strokes, and
 * `drawing` wraps the result into a complete SVG. The paths that serve as keys come from
 * `bankPictures`.
 */
import { banks, bankPictures, type BankCode } from '../src/areas/wallet/banks.ts'

/** The banks' signs, each on a disc of the bank's colour, and their cards. Drawn on a field of 48 by 48. */

const signs = {
  waves: '<path d="M10 20q7-7 14 0t14 0M10 29q7-7 14 0t14 0"/>',
  tree: '<path d="M24 9 14 25h20zM24 18 12 33h24zM24 33v6"/>',
  leaf: '<path d="M24 38V24M24 24C12 24 10 16 10 12c9 0 14 4 14 12zM24 28c0-8 5-12 14-12 0 6-3 12-14 12z"/>',
  bridge: '<path d="M9 32c4-16 26-16 30 0M9 36h30M17 36a7 7 0 0 1 14 0"/>',
  star: '<path d="m24 10 4 9 10 1-7 7 2 10-9-5-9 5 2-10-7-7 10-1z"/>',
  peaks: '<path d="m8 36 10-18 6 9 5-8 11 17z"/>',
  grain: '<path d="M24 39V17M24 17c-4-3-4-6 0-9 4 3 4 6 0 9zM24 26c-6 0-8-3-8-7 5 0 8 2 8 7zM24 26c6 0 8-3 8-7-5 0-8 2-8 7zM24 35c-6 0-8-3-8-7 5 0 8 2 8 7zM24 35c6 0 8-3 8-7-5 0-8 2-8 7z"/>',
  bird: '<path d="M9 20c6-4 11-3 15 5 4-8 9-9 15-5-6 0-9 4-15 14-6-10-9-14-15-14z"/>',
  sun: '<path d="M14 33a10 10 0 0 1 20 0M9 33h30M24 12v5M11 19l3 3M37 19l-3 3"/>',
  boat: '<path d="M10 28h28l-5 9H15zM24 28V11l9 13h-9"/>',
}

/**
 * The `Record` type makes a missing code a compile error. Banks share signs, so the colour tells
 * them apart: WCB, HGB and YGB all have the boat.
 */
const looks: Record<BankCode, [colour: string, sign: keyof typeof signs]> = {
  QSB: ['#1f6f9c', 'waves'],
  YSB: ['#1d7253', 'tree'],
  WCB: ['#2b4f9e', 'boat'],
  YXB: ['#9a6410', 'leaf'],
  LHB: ['#0f7480', 'waves'],
  SQB: ['#5d5f6b', 'bridge'],
  FLB: ['#b5432a', 'leaf'],
  XYB: ['#433f91', 'star'],
  QFB: ['#2f6f3c', 'peaks'],
  YLB: ['#7a4a2b', 'bird'],
  MTB: ['#8a6a12', 'grain'],
  TSB: ['#255f5c', 'tree'],
  HGB: ['#a8366a', 'boat'],
  YGB: ['#2667a5', 'boat'],
  ZXB: ['#4b7320', 'leaf'],
  CXB: ['#b4461f', 'sun'],
  BLB: ['#39708f', 'bird'],
  GDB: ['#6c4a7d', 'bridge'],
  JLB: ['#a02f3d', 'star'],
}

const drawing = (width: number, height: number, inside: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${inside}</svg>`

/**
 * `more` goes into the tag as it stands, so it must begin with a space.
 */
const lines = (sign: keyof typeof signs, more = '') =>
  `<g fill="none" stroke="#fff" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"${more}>${signs[sign]}</g>`

/** By the path of their file. */
export const bankDrawings = Object.fromEntries(
  (Object.keys(banks) as BankCode[]).flatMap(code => {
    const [colour, sign] = looks[code]
    const { icon, card } = bankPictures(code)!
    // The gradient's last stop lets 22 percent of the dark field below show through, which darkens
    // the card towards its lower right corner.
    const shade = `<linearGradient id="s" x2="1" y2="1"><stop stop-color="${colour}"/><stop offset="1" stop-color="${colour}" stop-opacity=".78"/></linearGradient><path fill="#1f2023" d="M0 0h345v130H0z"/><path fill="url(#s)" d="M0 0h345v130H0z"/>`
    // On the card the sign grows from 48 to about 163 units and starts at 205, so it would end at
    // 368 and the edge at 345 cuts it off.
    return [
      [icon, drawing(48, 48, `<circle cx="24" cy="24" r="24" fill="${colour}"/>${lines(sign)}`)],
      [card, drawing(345, 130, shade + lines(sign, ' opacity=".16" transform="translate(205 -20) scale(3.4)"'))],
    ]
  }),
)
