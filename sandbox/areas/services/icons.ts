/*
 * Builds a service's icon as SVG text from a drawing and a hue. The lines come either from the
 * paths below or from an icon file of the app, and `linesOf` hides the difference from `drawIcon`.
 * `iconFile` gives the matching file name, which the menus and the generated files must both take
 * from here to agree.
 */
import { readFileSync } from 'node:fs'

/** Draws the services' icons: a line drawing in the group's colour, on a light shade of it. */

export type Hue = 'blue' | 'red' | 'teal' | 'green' | 'violet' | 'amber'

/**
 * The first colour is for the strokes, the second fills the square behind them.
 */
const hues: Record<Hue, [line: string, ground: string]> = {
  blue: ['#2367bb', '#e3eefb'],
  red: ['#c9392c', '#fde8e4'],
  teal: ['#0f7c86', '#dcf2f2'],
  green: ['#1b7a48', '#e0f3e6'],
  violet: ['#6b4fb3', '#ece7fa'],
  amber: ['#a85300', '#fdeed8'],
}

/** Icons that the app itself doesn't have. */
const drawings = {
  water: 'M12 3.5c3.6 4.2 5.8 7 5.8 10a5.8 5.8 0 0 1-11.6 0c0-3 2.2-5.8 5.8-10zM9.3 14.5a2.9 2.9 0 0 0 2.4 2.4',
  gas: 'M12.5 3.5c.4 3.3 4.8 5 4.8 10a5.3 5.3 0 0 1-10.6 0c0-2 1-3.3 2.2-4.5.3 1.5 1 2.3 1.9 2.7-.5-3.2.1-6 1.7-8.2z',
  bolt: 'M13 3.5 6 13.5h5l-1 7 7-10h-5z',
  tv: 'M4.5 7.5h15a1 1 0 0 1 1 1v9a1 1 0 0 1-1 1h-15a1 1 0 0 1-1-1v-9a1 1 0 0 1 1-1zM8.5 3.5l3.5 4 3.5-4M17 11v4',
  basket: 'M4 10h16l-1.6 8.5a1.5 1.5 0 0 1-1.5 1.2H7.1a1.5 1.5 0 0 1-1.5-1.2zM8 10l3-6M16 10l-3-6M9.5 13.5v3M14.5 13.5v3',
  office: 'M4 9.5 12 4.5l8 5zM5.5 19.5h13M7 12.5v4.5M12 12.5v4.5M17 12.5v4.5',
  coins:
    'M4.5 7c0-1.5 2.9-2.7 6.5-2.7S17.5 5.5 17.5 7 14.6 9.7 11 9.7 4.5 8.5 4.5 7zM4.5 7v10c0 1.5 2.9 2.7 6.5 2.7s6.5-1.2 6.5-2.7V7M4.5 12c0 1.5 2.9 2.7 6.5 2.7s6.5-1.2 6.5-2.7',
  notice: 'M4.5 10v4h3l7 4V6l-7 4zM17.5 9.5a3.5 3.5 0 0 1 0 5M8 14l1.5 5.5',
  passport:
    'M7 3.5h10a1 1 0 0 1 1 1v15a1 1 0 0 1-1 1H7a1 1 0 0 1-1-1v-15a1 1 0 0 1 1-1zM12 7.5a3.2 3.2 0 1 1 0 6.4 3.2 3.2 0 0 1 0-6.4zM8.8 10.7h6.4M9.5 17h5',
  bus: 'M6 4.5h12a1.5 1.5 0 0 1 1.5 1.5v11h-15V6A1.5 1.5 0 0 1 6 4.5zM4.5 12.5h15M6.5 17v2.5M17.5 17v2.5M7.8 14.8h.1M16.2 14.8h.1',
  key: 'M8.4 8.5a4 4 0 1 1 0 8 4 4 0 0 1 0-8zM12.4 12.5h8v3M17 12.5v2.5',
  road: 'M8 4.5 4.5 19.5M16 4.5l3.5 15M12 5v2.5M12 11v2.5M12 17v2.5',
  toilet:
    'M7.5 4.2a1.6 1.6 0 1 1 0 3.2 1.6 1.6 0 0 1 0-3.2zM5 10h5v5H9v5H6v-5H5zM16.5 4.2a1.6 1.6 0 1 1 0 3.2 1.6 1.6 0 0 1 0-3.2zM16.5 10l2.8 6h-1.6v4h-2.4v-4h-1.6zM12 4v16',
  hospital: 'M5 5.5h14v14H5zM12 9v7M8.5 12.5h7',
  syringe: 'm14 4 6 6M17 7l-2.5 2.5M11 6.5l6.5 6.5-6 6H8l-2.5-2.5V13zM5.5 18.5 3.5 20.5M9 11l2 2',
  care: 'M12 11.5C9 9.5 7.8 8.2 7.8 6.6a2.1 2.1 0 0 1 4.2-.5 2.1 2.1 0 0 1 4.2.5c0 1.6-1.2 2.9-4.2 4.9zM3.5 14.5h3l3 1.5h4a1.3 1.3 0 0 1 0 2.6H10M14.5 17.5l4.3-2.2a1.2 1.2 0 0 1 1.2 2l-5.5 3.2h-4l-4-1h-3',
  book: 'M12 6.5c-2.2-1.6-4.8-2-7.5-1.9v13c2.7-.1 5.3.3 7.5 1.9 2.2-1.6 4.8-2 7.5-1.9v-13c-2.7-.1-5.3.3-7.5 1.9zM12 6.5v13',
  mountain: 'M3.5 18.5 9.5 8l3.5 6 2-3 5.5 7.5zM16.5 5.5a1.7 1.7 0 1 1 0 3.4 1.7 1.7 0 0 1 0-3.4z',
  tea: 'M5 10h11v5a4.5 4.5 0 0 1-4.5 4.5h-2A4.5 4.5 0 0 1 5 15zM16 11.5h1.5a2 2 0 0 1 0 4H16M9 4.5v2.5M12.5 4.5v2.5',
  ball: 'M12 4a8 8 0 1 1 0 16 8 8 0 0 1 0-16zM12 4v16M4 12h16M6.5 6.5c3 2.5 3 8.5 0 11M17.5 6.5c-3 2.5-3 8.5 0 11',
}

/** `app:` begins the name of an icon that the app itself has. */
export type Drawing = keyof typeof drawings | `app:${string}`

/**
 * `slice(4)` cuts off `app:`, so `app:car` reads `car.svg`, relative to this module and not to the
 * working directory. The outer svg tags are removed so that the shapes can stand inside the group
 * of `drawIcon` and inherit its stroke. A file that doesn't exist throws here, when the icon is
 * drawn.
 */
const linesOf = (drawing: Drawing) =>
  drawing in drawings
    ? `<path d="${drawings[drawing as keyof typeof drawings]}"/>`
    : readFileSync(new URL(`../../../art/static/icons/${drawing.slice(4)}.svg`, import.meta.url), 'utf8').replace(
        /<\/?svg[^>]*>/g,
        '',
      )

/**
 * Dropping `app:` means that a drawing above must not have the name of an app icon used in the
 * same hue: `car` and `app:car` in teal would both be `car-teal.svg`, and one would replace the
 * other.
 */
export const iconFile = (drawing: Drawing, hue: Hue) => `upload/services/${drawing.replace('app:', '')}-${hue}.svg`

export function drawIcon(drawing: Drawing, hue: Hue) {
  const [line, ground] = hues[hue]
  // The drawings are laid out for a box of 24 units. Scaled by 1.17 it measures about 28, and
  // moved by 8 it leaves a margin of 8 on each side of the 44. An app icon loses its own
  // `viewBox`, so it has to use the same box.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 44 44"><rect width="44" height="44" rx="13" fill="${ground}"/>
<g transform="translate(8 8) scale(1.17)" fill="none" stroke="${line}" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round">${linesOf(drawing)}</g></svg>`
}
