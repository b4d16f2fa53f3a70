/** The city's sights, towns, dishes and goods, put together from a few drawings. They stay SVG files, because each is small. */

const skies = {
  day: ['#cfe8f5', '#f2f7ee'],
  dusk: ['#f6c9a0', '#fbeedd'],
  night: ['#27365c', '#6b7aa8'],
  mist: ['#dde6e6', '#f4f5f0'],
  table: ['#f5e4cd', '#ecd2b0'],
} as const

/**
 * Joins `count` pieces of SVG without a separator. The index starts at 0, and the motifs derive
 * position, colour and size from it.
 */
const row = (count: number, draw: (index: number) => string) => Array.from({ length: count }, (_, index) => draw(index)).join('')
/**
 * Puts the origin of a drawing at (x, y) of its surroundings. The scale stands after the
 * translation, so it enlarges the drawing around that point and leaves x and y as they are. Calls
 * can be nested, as `cakes` does: its inner positions are then scaled by the outer call.
 */
const at = (x: number, y: number, size: number, drawing: string) =>
  `<g transform="translate(${x} ${y})${size === 1 ? '' : ` scale(${size})`}">${drawing}</g>`

/**
 * The origin is the top left corner of the wall. The roof rises 12 above it and juts out 5 on both
 * sides, and the foot lies 30 below. To stand on the same ground, a larger house therefore needs a
 * smaller y: in `houses`, 128 + 30 and 122 + 1.2 * 30 both give 158.
 */
const house = '<path fill="#fffdf6" d="M0 0h40v30H0z"/><path fill="#4c5560" d="M-5 2 4-12h32L45 2z"/><path fill="#a9744f" d="M16 12h9v18h-9z"/>'
/**
 * The origin is the top of the trunk, in the middle: the crown rises 46 above it and the trunk
 * ends 10 below. In `pines` the larger trees also have the larger y, so they seem to stand nearer.
 */
const pine = '<path fill="#7a5a3a" d="M-2 0h4v10h-4z"/><path fill="#2f6b4c" d="m0-46 11 20H5l10 14H6l9 14h-30l9-14h-9l10-14h-6z"/>'
/**
 * The origin is the dip between the wings. The five in `geese` form a wedge whose tip is the one
 * at (112, 40).
 */
const bird = '<path fill="none" stroke="#4c5560" stroke-width="2" stroke-linecap="round" d="M-9-4Q-4-6 0 0 4-6 9-4"/>'
/**
 * The origin is the centre of the rim. `inside` is the fill colour of the soup, not markup. What
 * floats in it has to follow the bowl in the text, because SVG paints later shapes over earlier
 * ones.
 */
const bowl = (inside: string) =>
  `<ellipse cy="46" rx="62" ry="8" fill="#000" opacity=".1"/><path fill="#fff" d="M-62 0h124c0 30-22 46-62 46S-62 30-62 0z"/><path fill="#2367bb" d="M-57 14H57l-3 5H-54z"/><ellipse rx="62" ry="16" fill="#fff"/><ellipse rx="55" ry="12" fill="${inside}"/>`
/**
 * The origin is the centre of the plate, and the first ellipse is its shadow, 10 lower. Food is
 * drawn after it, around the same origin.
 */
const plate = '<ellipse cy="10" rx="96" ry="26" fill="#000" opacity=".1"/><ellipse rx="96" ry="26" fill="#fff"/><ellipse rx="74" ry="18" fill="#eef2f2"/>'
/**
 * The origin is the top left corner of a box of 70 by 54. The colour returns in the two bars on
 * the label. At the scale of 1.2 in `gifts` a box is 84 wide, so the one at 80 reaches to 164 and
 * the next, at 150, covers its edge.
 */
const box = (colour: string) =>
  `<path fill="${colour}" d="M0 0h70v54H0z"/><path fill="#fff" opacity=".85" d="M14 14h42v26H14z"/><path fill="${colour}" d="M22 22h26v3H22zM22 30h18v3H22z"/><path fill="#000" opacity=".12" d="M0 0h70v6H0z"/>`

/**
 * Each motif is a piece of SVG in the coordinates of a scene, 375 by 210, built once when the
 * module loads. Stars and flowers look scattered, but their places are products of the index cut
 * by a remainder, so that every run draws the same files. Star 5, for example, lies at 415 % 370 =
 * 45 and 185 % 90 = 5. The furrows of `rice` are 20 apart at the top and 74 at the bottom, which
 * gives depth. In `hotel`, the windows whose index is divisible by 3 are lit, 6 of the 16.
 */
const motifs = {
  sun: '<circle cx="300" cy="48" r="20" fill="#f8b64c"/>',
  moon: `<circle cx="300" cy="46" r="17" fill="#fdf3cf"/>${row(14, i => `<circle cx="${(i * 83) % 370}" cy="${(i * 37) % 90}" r="1.4" fill="#fff"/>`)}`,
  far: '<path fill="#9fbfc4" opacity=".7" d="M0 130 60 66l46 40 58-70 66 74 44-38 101 70v60H0z"/>',
  hills: '<path fill="#8fb982" d="M0 140c60-40 120-34 180-8s130 14 195-22v100H0z"/>',
  field: '<path fill="#a9c97f" d="M0 150h375v60H0z"/>',
  tea: `<path fill="#6aa05c" d="M0 146c90-40 250-40 375 0v64H0z"/><g fill="none" stroke="#3f7a45" stroke-width="6" stroke-linecap="round">${row(5, i => `<path d="M${-10 + i * 6} ${162 + i * 12}q195-${46 - i * 4} 390 0"/>`)}</g>`,
  rice: `<path fill="#e6c65c" d="M0 146h375v64H0z"/><g stroke="#c79f34" stroke-width="2">${row(9, i => `<path d="M${188 + (i - 4) * 20} 146 ${188 + (i - 4) * 74} 210"/>`)}</g>`,
  flowers: `<path fill="#86ad68" d="M0 146h375v64H0z"/>${row(44, i => `<circle cx="${(i * 143) % 375}" cy="${156 + ((i * 23) % 50)}" r="4.5" fill="${['#f3b23c', '#f7f3e4', '#d9607a'][i % 3]}"/>`)}`,
  lake: '<path fill="#8cc3d8" d="M0 150h375v60H0z"/><path fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round" opacity=".6" d="M30 170h50M140 186h70M260 168h60M70 198h40M290 194h46"/>',
  bridge:
    '<path fill="#b9b4a6" fill-rule="evenodd" d="M50 172c50-46 220-46 275 0v8H50zM84 180a24 24 0 0 1 48 0zM158 180a30 30 0 0 1 60 0zM244 180a24 24 0 0 1 48 0z"/><path fill="none" stroke="#8f8a7c" stroke-width="4" d="M50 168c50-46 220-46 275 0"/>',
  houses: at(40, 128, 1, house) + at(92, 122, 1.2, house) + at(154, 130, 0.9, house) + at(206, 118, 1.3, house) + at(276, 128, 1, house),
  cabin: at(150, 118, 1.7, '<path fill="#b5a78f" d="M0 0h44v28H0z"/><path fill="#6b5a48" d="M-6 2 22-18 50 2z"/><path fill="#f7d27a" d="M8 8h10v9H8zM28 8h10v20H28z"/>'),
  tower: at(188, 60, 1, '<path fill="#f2e6d2" d="M-18 14h36v76h-36z"/><path fill="#a33b2c" d="m0-26 30 20h-60zM-28 14h56l6 8h-68zM-30 46h60l6 8h-72z"/><circle cy="33" r="8" fill="#fff" stroke="#a33b2c" stroke-width="2"/>'),
  hotel: at(140, 54, 1, `<path fill="#e9ecef" d="M0 0h96v98H0z"/><path fill="#8a3b33" d="M-6-8h108v10H-6z"/>${row(16, i => `<path fill="${i % 3 ? '#7fa9c4' : '#f7d27a'}" d="M${10 + (i % 4) * 21} ${12 + Math.floor(i / 4) * 20}h13v12H${10 + (i % 4) * 21}z"/>`)}`),
  pines: at(34, 160, 1, pine) + at(64, 168, 1.3, pine) + at(318, 164, 1.2, pine) + at(350, 158, 0.9, pine),
  boat: at(230, 176, 1, '<path fill="#6b4a2f" d="M-50 0H50L36 14h-72z"/><path fill="#c9a46a" d="M-22 0c4-24 40-24 44 0z"/>'),
  reeds: `<g stroke="#a98f4f" stroke-width="2.5" stroke-linecap="round">${row(12, i => `<path d="M${8 + i * 9} 210q4-30 ${(i % 3) * 4}-${50 + (i % 4) * 8}"/>`)}</g>`,
  lanterns: `<path fill="none" stroke="#8a3b33" stroke-width="2" d="M0 22q188 40 375 0"/>${row(6, i => at(40 + i * 59, 32 + (i > 0 && i < 5 ? 8 : 0), 1, '<ellipse cy="12" rx="11" ry="13" fill="#e2452f"/><path stroke="#f3b23c" stroke-width="2" d="M0 25v9"/>'))}`,
  geese: at(90, 50, 1, bird) + at(112, 40, 1, bird) + at(134, 50, 1, bird) + at(156, 60, 1, bird) + at(68, 60, 1, bird),
  noodles: at(188, 110, 1.2, `${bowl('#e9b26a')}<g fill="none" stroke="#fbe8b8" stroke-width="4">${row(5, i => `<path d="M${-40 + i * 16} 2q10-10 20 0"/>`)}</g><circle cx="24" cy="-2" r="8" fill="#fff"/><circle cx="24" cy="-2" r="4" fill="#f3a43c"/><path stroke="#8a5a33" stroke-width="4" stroke-linecap="round" d="m30-4 54-62M40-2l56-54"/>`),
  soup: at(188, 110, 1.2, `${bowl('#f7f2e2')}<path fill="#f6f8f6" stroke="#cfd6cf" d="M-30-2h18v8h-18zM2-6h18v8H2z"/><circle cx="-4" cy="4" r="3" fill="#4d9a55"/><circle cx="30" cy="2" r="3" fill="#4d9a55"/>`),
  fish: at(188, 130, 1.3, `${plate}<path fill="#d98a4a" d="M-58 0c20-24 70-24 92-2l24-14v30L34 2c-22 20-72 20-92-2z"/><circle cx="-40" cy="-3" r="3" fill="#fff"/><path stroke="#4d9a55" stroke-width="4" stroke-linecap="round" d="m-20-8 12 12M0-10l12 12M18-8l8 8"/>`),
  buns: at(188, 120, 1.2, `<path fill="#c9a46a" d="M-80 0H80v36H-80z"/><path stroke="#a57f45" stroke-width="3" d="M-80 12H80M-80 24H80"/>${row(4, i => `<path fill="#fffaf0" d="M${-72 + i * 37} 2c0-34 34-34 34 0z"/>`)}`),
  cakes: at(188, 136, 1.2, `${plate}${row(5, i => at(-48 + i * 24, i % 2 ? 2 : -10, 1, '<ellipse rx="16" ry="10" fill="#7fae62"/><ellipse cy="-4" rx="16" ry="10" fill="#a5cc84"/><circle cy="-4" r="3" fill="#e2452f"/>'))}`),
  pot: at(160, 106, 1.2, '<ellipse cy="44" rx="56" ry="8" fill="#000" opacity=".1"/><path fill="#8a5236" d="M-44 6c0-20 88-20 88 0 0 26-18 38-44 38S-44 32-44 6z"/><path fill="none" stroke="#8a5236" stroke-width="8" d="M44 8c26-8 26 30-6 26M-42 12c-18 0-16-16-28-18"/><circle cy="-14" r="6" fill="#8a5236"/>') + at(286, 140, 1, '<path fill="#fff" d="M-20 0h40c0 16-8 22-20 22S-20 16-20 0z"/><ellipse rx="20" ry="5" fill="#c9a03c"/>'),
  jars: [60, 150, 240].map((x, i) => at(x + 38, 96, 1.1, `<path fill="${['#8a5236', '#5d7a4a', '#a33b2c'][i]}" d="M-28 4h56c10 26 6 56-6 64h-44c-12-8-16-38-6-64z"/><path fill="#f3e3c3" d="M-22-10h44V4h-44zM-14 24h28v22h-28z"/>`)).join(''),
  basket: at(188, 120, 1.2, `${row(9, i => `<circle cx="${-56 + i * 14}" cy="${i % 2 ? -8 : -2}" r="13" fill="${['#e8853a', '#d9a23a', '#c9603a'][i % 3]}"/>`)}<path fill="#c9a46a" d="M-74 0H74L58 44H-58z"/><path stroke="#a57f45" stroke-width="3" d="M-70 14H70M-64 28H64"/>`),
  gifts: at(80, 90, 1.2, box('#a33b2c')) + at(150, 110, 1.2, box('#2f6b4c')) + at(226, 84, 1.2, box('#c98a2f')),
}

/**
 * A sky, then the motifs from back to front. The order matters: in a scene with 'lake' before
 * 'bridge', the bridge stands over the water, and the other way round the lake would cover part of
 * it. The types come from the keys of `skies` and `motifs`, so a misspelt name doesn't compile.
 */
type Scene = [sky: keyof typeof skies, ...(keyof typeof motifs)[]]

/** The travel guide: first the tiles of its front page, then the entries of its parts. */
const travel: Record<string, Scene[]> = {
  travel: [
    ['day', 'sun', 'far', 'hills', 'lake', 'bridge'],
    ['table', 'gifts'],
    ['table', 'noodles'],
    ['dusk', 'sun', 'far', 'lake', 'boat', 'reeds'],
    ['night', 'moon', 'hills', 'hotel', 'pines'],
  ],
  buy: [['table', 'pot'], ['table', 'jars'], ['table', 'basket'], ['table', 'gifts'], ['day', 'field', 'basket'], ['mist', 'tea', 'pot']],
  eat: [['table', 'fish'], ['table', 'noodles'], ['table', 'buns'], ['table', 'soup'], ['table', 'cakes'], ['dusk', 'lanterns', 'noodles']],
  fun: [
    ['day', 'sun', 'far', 'lake', 'boat', 'reeds'],
    ['mist', 'far', 'hills', 'pines'],
    ['dusk', 'lanterns', 'tower', 'houses', 'field'],
    ['day', 'sun', 'tea', 'pines'],
    ['day', 'hills', 'lake', 'bridge', 'geese'],
    ['night', 'moon', 'far', 'hills', 'cabin'],
  ],
  live: [
    ['day', 'sun', 'hills', 'hotel', 'lake'],
    ['dusk', 'lanterns', 'houses', 'field'],
    ['mist', 'tea', 'cabin'],
    ['night', 'moon', 'hills', 'cabin', 'pines'],
    ['day', 'far', 'houses', 'lake', 'boat'],
    ['dusk', 'sun', 'field', 'hotel', 'pines'],
  ],
}

/** In the order of `src/areas/services/towns.ts`. */
const towns: Scene[] = [
  ['day', 'sun', 'hills', 'houses', 'lake', 'bridge'],
  ['mist', 'far', 'hills', 'pines'],
  ['day', 'far', 'lake', 'boat', 'reeds'],
  ['dusk', 'sun', 'houses', 'rice'],
  ['mist', 'far', 'hills', 'cabin', 'pines'],
  ['day', 'sun', 'houses', 'flowers'],
  ['dusk', 'hills', 'lake', 'boat'],
  ['mist', 'far', 'tea'],
  ['day', 'geese', 'field', 'lake', 'reeds'],
  ['night', 'moon', 'far', 'hills', 'cabin'],
  ['dusk', 'lanterns', 'tower', 'houses', 'field'],
]

/**
 * Turns a scene into a complete SVG: the sky fills the whole field, and the motifs follow in their
 * order. A scene with nothing but a sky would give just the gradient.
 */
const draw = ([sky, ...parts]: Scene) => {
  const [top, bottom] = skies[sky]
  // `x2` 0 and `y2` 1 turn the gradient from top to bottom, where SVG's default runs from left to
  // right. The id can be the same in every drawing, because each becomes a file of its own and no
  // motif has an id.
  const ground = `<linearGradient id="s" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient><path fill="url(#s)" d="M0 0h375v210H0z"/>`
  // Some motifs run past the edge, such as the rows of `tea`, which end beyond 375. The size of
  // the picture cuts them off there.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="375" height="210">${ground}${parts.map(part => motifs[part]).join('')}</svg>`
}

/**
 * Pairs each drawing with its path. The number in the name is the position in the list, counted
 * from 1 and padded to two digits, so the first of `buy` becomes `buy_01.svg`, and the eleventh
 * town `town_11.svg`. A scene inserted in the middle therefore shifts the names of all that follow
 * it. `as const` keeps each pair a tuple of path and text.
 */
const numbered = (folder: string, name: string, scenes: Scene[]) =>
  scenes.map((scene, index) => [`hybrid/html/images/${folder}/${name}${String(index + 1).padStart(2, '0')}.svg`, draw(scene)] as const)

/** By the path of their file. */
export const scenes = Object.fromEntries([
  ...Object.entries(travel).flatMap(([name, drawn]) => numbered('travel', name === 'travel' ? name : `${name}_`, drawn)),
  ...numbered('icon/executive_housekeeper', 'town_', towns),
])
