/*
 * Builds the map as SVG text. Shapes have fixed coordinates around the city's centre, and the
 * viewBox set by `svg` selects what is seen, so the drawing functions need just the scale and
 * neighbouring tiles fit together. drawGround and drawTraffic return bare content, which the
 * caller wraps with `svg`, alone or with more layers. Later elements cover earlier ones, so their
 * order matters.
 */
import { eastwardStreets, onMap, places, southwardStreets, towns, type Spot } from '../places'

/** Draws the map of the city as SVG. */

/** The part of the map to draw, in px at zoom 16, from the city's centre. */
export interface MapPart {
  x: number
  y: number
  width: number
  height: number
  /** How many px of the map one px of the screen shows. */
  scale: number
}

/**
 * A straight street along one axis: its ends share either x or y, and drawNames tells the
 * direction from that.
 */
interface Street {
  name: string
  from: Spot
  to: Spot
}

/**
 * The ends match the old city's rectangle in drawGround, which reaches from -1000 to 1200 across
 * and from -1000 to 1000 down.
 */
const streets: Street[] = [
  ...Object.entries(southwardStreets).map(([name, x]): Street => ({ name, from: [x, -1000], to: [x, 1000] })),
  ...Object.entries(eastwardStreets).map(([name, y]): Street => ({ name, from: [-1000, y], to: [1200, y] })),
]
/** Streets without a name. */
const lanes = [
  ...[-790, -290, 20, 372, 784].map(x => `M${x}-960V960`),
  ...[-530, -140, 230, 580].map(y => `M-960 ${y}H1160`),
].join('')
/** One road from each town to the old city. */
const roads = Object.values(towns).map(([x, y]) => `M0 60C${x * 0.3} ${60 + y * 0.1} ${x * 0.6} ${y * 0.9} ${x} ${y}`)

const LAKE = 'M-1150 1113C-700 1500-900 2300-1500 2900S-3600 3800-4300 2900-4000 1300-3000 1000-1700 700-1150 1113z'
/**
 * Starts inside the lake's outline and is drawn in the same colour, so the two join without a
 * seam.
 */
const RIVER = 'M-1100 1500C-300 1050 300 1000 900 900S2200 200 2600-600 4200-3600 9000-6400'
const HILLS = [
  'M1900-4600C2600-5600 4800-5200 5000-3900S3900-1700 2900-1900 1300-3700 1900-4600z',
  'M-6400-5200C-5200-6600-2600-5900-2500-4400S-4500-2100-5600-2500-7100-4400-6400-5200z',
  'M4300 2400C5400 1500 7300 2200 7400 3300S5600 5600 4700 4900 3500 3100 4300 2400z',
]
/** Names on the map. Each shows only up to its `maxScale`. */
const names: [name: string, spot: Spot, maxScale: number, colour: string][] = [
  ...Object.entries(towns).map(([name, spot]): (typeof names)[number] => [name, spot, 40, '#3c3d42']),
  ['市民广场', onMap(places.市民广场), 4, '#7a4a12'],
  ['澄湾码头', onMap(places.澄湾码头), 4, '#7a4a12'],
  ['澄湖', [-2600, 2100], 40, '#2c6d8c'],
  ['云杉山', [3500, -4300], 20, '#3c6b35'],
  ['潮汐公园', [372, -140], 4, '#3c6b35'],
]

/**
 * The size is in px of the screen, the viewBox in px of the map: a part 1024 wide at scale 4
 * becomes an image 256 wide.
 */
export const svg = ({ x, y, width, height, scale }: MapPart, content: string, attributes = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width / scale}" height="${height / scale}" viewBox="${x} ${y} ${width} ${height}" ${attributes}>${content}</svg>`

export function drawGround({ scale }: MapPart) {
  // Takes the width in px of the screen. At scale 4, 6 becomes 24 in the map's units, which the
  // viewBox shrinks to 6 again.
  const line = (colour: string, px: number, path: string) => `<path stroke="${colour}" stroke-width="${px * scale}" d="${path}"/>`
  // A Spot in a template turns into `x,y`, which gives path data such as `M-440,-1000L-440,1000`.
  const lines = streets.map(({ from, to }) => `M${from}L${to}`).join('')
  // The old city's rectangle covers the inner ends of the roads. Up to scale 2 it gets houses and
  // lanes, and the park is drawn again on top, since the houses would hide it. Beyond that a plain
  // colour replaces them. Roads and streets are drawn twice, a narrow light line over a wider dark
  // one, which leaves an edge on both sides. Streets are 13 px wide on the screen up to scale 2,
  // then shrink to 3.25 at scale 8 and vanish beyond.
  return `<defs><pattern id="houses" width="118" height="96" patternUnits="userSpaceOnUse">
<path fill="#e4dfd3" d="M10 10h34v26H10zM54 10h20v40H54zM84 14h24v20H84zM10 48h22v36H10zM42 60h32v24H42zM84 46h22v38H84z"/></pattern></defs>
<path fill="#f3f1ea" d="M-3e4-3e4H3e4V3e4H-3e4z"/>
<path fill="#d5e8c8" d="${HILLS.join('')}M215-300H530V30H215z"/>
<g fill="none">${line('#e3c98d', 6, roads.join(''))}${line('#fbe7b5', 4, roads.join(''))}</g>
<path fill="#f3f1ea" d="M-1000-1000H1200V1000H-1000z"/>
${scale <= 2 ? `<path fill="url(#houses)" d="M-1000-1000H1200V1000H-1000z"/><path fill="none" stroke="#fff" stroke-width="6" d="${lanes}"/><path fill="#d5e8c8" d="M215-300H530V30H215z"/>` : '<path fill="#e9e4d8" d="M-1000-1000H1200V1000H-1000z"/>'}
${Object.values(towns)
  .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="420" fill="${scale <= 2 ? 'url(#houses)' : '#e9e4d8'}"/>`)
  .join('')}
<path fill="#b7dcec" d="${LAKE}"/>
<g fill="none" stroke-linecap="round"><path stroke="#b7dcec" stroke-width="46" d="${RIVER}"/>
${scale <= 8 ? line('#d9d4c6', Math.min(13, 26 / scale), lines) + line('#fff', Math.min(10, 20 / scale), lines) : ''}</g>
<path fill="#eadfc9" d="M-90-60H110V30H-90z"/>
${drawNames(scale)}`
}

function drawNames(scale: number) {
  const drawText = (text: string, [x, y]: Spot, size: number, colour: string, attributes = '') =>
    `<text x="${x}" y="${y}" font-size="${size * scale}" fill="${colour}"${attributes}>${text}</text>`
  // At scale 8, for example, the names of towns remain, while those with a limit of 4 are gone.
  const shown = names.filter(([, , maxScale]) => scale <= maxScale)
  // Repeats each street's name at three places, so that a small part of the map is likelier to
  // show one. On a street from -1000 to 1000, the share 0.47 lies at -60.
  const ofStreets = streets.flatMap(({ name, from, to }) =>
    [0.18, 0.47, 0.83].map(share => {
      const [x, y] = [from[0] + (to[0] - from[0]) * share, from[1] + (to[1] - from[1]) * share]
      const upright = from[0] === to[0]
      // Names of upright streets are written from top to bottom. The others move down by 4,
      // because y is the baseline of the text and the letters would otherwise stand above the
      // middle of the street.
      return drawText(name, [x, y + (upright ? 0 : 4)], 11, '#66676d', upright ? ` writing-mode="tb"` : '')
    }),
  )
  // The white stroke is painted before the fill, so it surrounds the letters without eating into
  // them.
  return `<g font-family="sans-serif" text-anchor="middle" stroke="#fff" stroke-width="${3 * scale}" stroke-linejoin="round" paint-order="stroke">
${scale <= 2 ? ofStreets.join('') : ''}${shown.map(([name, spot, , colour]) => drawText(name, spot, 13, colour)).join('')}</g>`
}

/** Green: free, yellow: slow, red: jammed, dark red: badly jammed. */
const trafficColours = ['#34b000', '#34b000', '#34b000', '#fecb00', '#34b000', '#df0100', '#34b000', '#fecb00', '#8e0e0b']

/** Draws each street in pieces, coloured by traffic. */
export const drawTraffic = ({ scale }: MapPart) =>
  `<g fill="none" stroke-linecap="round" stroke-width="${4 * scale}">${streets
    .flatMap(({ from, to }, street) =>
      [0, 1, 2, 3, 4].map(piece => {
        const pointAt = (share: number) => from.map((start, axis) => start + (to[axis] - start) * share)
        return `<path stroke="${trafficColours[(street * 5 + piece * 2) % trafficColours.length]}" d="M${pointAt(piece / 5 + 0.005)}L${pointAt(piece / 5 + 0.195)}"/>`
      }),
    )
    .join('')}</g>`
