/** Pictures of goods: a drawing for each kind, in several colours. */

const hues = {
  green: ['#e6efe0', '#c9d8bf', '#5f8f5a', '#3f6b40', '#f7f4e6'],
  amber: ['#f7ecd4', '#e6d5b0', '#dba24a', '#a87b35', '#fff8e8'],
  red: ['#fbe6e0', '#ecc9c0', '#d9584b', '#a33b31', '#fff3e2'],
  blue: ['#dfeaf2', '#c4d3de', '#5b8fb9', '#37648a', '#f3f8fb'],
  violet: ['#e9e6ef', '#d1ccdc', '#8d7bb5', '#64538c', '#f6f3fb'],
  teal: ['#e0efed', '#c2dad6', '#6fa8a0', '#437a72', '#f2faf8'],
} as const

/**
 * Derived from the keys of `hues`, so a new colour set is accepted everywhere once it is added
 * there.
 */
export type Hue = keyof typeof hues
/**
 * The order matters, because the goods choose their colours by position, modulo the six hues. In
 * the first row of a range, the second product starts at 0 + 1 * 3 = 3 and so gets blue, violet
 * and teal. Moving or adding a hue recolours the goods.
 */
export const hueNames = Object.keys(hues) as Hue[]

/** Placeholders in the drawings, which are replaced by the colours of a hue. */
const [BODY, SHADE, LIGHT] = ['{body}', '{shade}', '{light}']

/**
 * Shared by the sack and the tin, where it lies on the light label. It has placeholders of its
 * own, so it must be inserted before `draw` replaces them.
 */
const leaf = `<path d="M100 128c-18-8-14-24 0-32 14 8 18 24 0 32zm0 0v-24" fill="${BODY}" stroke="${SHADE}" stroke-width="3"/>`

/**
 * Each drawing is a fragment for the canvas of 200 by 200 that `draw` wraps around it, with a
 * shadow centred at height 160 beneath it. Parts with a placeholder follow the hue, while those
 * with a fixed colour, such as the umbrella's handle or the flowers in the vase, look the same in
 * all of them. Later shapes cover earlier ones, so labels come after the body they lie on.
 */
const things = {
  sack: `<path d="M64 58c10 8 62 8 72 0l10 96c-24 8-68 8-92 0z" fill="${BODY}"/><path d="M70 44h60l6 14c-10 8-62 8-72 0z" fill="${SHADE}"/><circle cx="100" cy="110" r="27" fill="${LIGHT}"/>${leaf}`,
  tin: `<path d="M62 62h76l6 92H56z" fill="${BODY}"/><path d="M62 62h76l-4-16H66z" fill="${SHADE}"/><rect x="76" y="84" width="48" height="50" rx="4" fill="${LIGHT}"/>${leaf}`,
  bottle: `<path d="M88 32h24v30c0 10 16 14 16 34v60H72V96c0-20 16-24 16-34z" fill="${BODY}"/><path d="M86 26h28v16H86z" fill="${SHADE}"/><path d="M72 100h56v36H72z" fill="${LIGHT}"/><path d="M84 112h32M84 122h20" stroke="${SHADE}" stroke-width="4" stroke-linecap="round"/>`,
  jar: `<path d="M60 72c0-8 80-8 80 0 10 6 10 14 10 22v44c0 12-8 18-18 18H68c-10 0-18-6-18-18V94c0-8 0-16 10-22z" fill="${BODY}"/><rect x="58" y="46" width="84" height="24" rx="5" fill="${SHADE}"/><rect x="66" y="94" width="68" height="40" rx="4" fill="${LIGHT}"/><path d="M80 108h40M88 120h24" stroke="${SHADE}" stroke-width="4" stroke-linecap="round"/>`,
  box: `<path d="M44 78h112v76H44z" fill="${BODY}"/><path d="m44 78 14-24h84l14 24z" fill="${SHADE}"/><path d="M92 54h16v100H92z" fill="${LIGHT}"/><path d="M100 54c-30 2-34-22-20-24 12-2 18 12 20 24 2-12 8-26 20-24 14 2 10 26-20 24z" fill="none" stroke="${LIGHT}" stroke-width="5"/>`,
  packet: `<path d="M58 42h84l-5 10 5 98-6 8H64l-6-8 5-98z" fill="${BODY}"/><path d="M58 42h84l-5 12H63z" fill="${SHADE}"/><ellipse cx="100" cy="106" rx="30" ry="34" fill="${LIGHT}"/><path d="M84 98h32M82 110h36M88 122h24" stroke="${BODY}" stroke-width="5" stroke-linecap="round"/>`,
  fruit: `<circle cx="74" cy="122" r="32" fill="${BODY}"/><circle cx="130" cy="124" r="30" fill="${SHADE}"/><circle cx="102" cy="88" r="33" fill="${BODY}"/><path d="M102 58c0-10 4-16 12-20" fill="none" stroke="#7a5a3a" stroke-width="5" stroke-linecap="round"/><path d="M112 46c10-14 26-12 32-6-6 12-22 14-32 6z" fill="#6aa05c"/><path d="M84 78c4-8 10-11 16-12" fill="none" stroke="${LIGHT}" stroke-width="6" stroke-linecap="round"/>`,
  vase: `<path d="M104 78c2-30 12-44 30-52M98 78c-2-26-12-36-24-44" fill="none" stroke="#6b7f5a" stroke-width="4"/><g fill="#e58a86"><circle cx="134" cy="28" r="9"/><circle cx="120" cy="46" r="7"/><circle cx="74" cy="36" r="9"/></g><path d="M86 76h28c-2 20 26 28 26 54 0 22-16 28-40 28s-40-6-40-28c0-26 28-34 26-54z" fill="${BODY}"/><path d="M74 110c-8 12-8 26 2 36" fill="none" stroke="${LIGHT}" stroke-width="6" stroke-linecap="round"/>`,
  cup: `<path d="M52 78h84v42c0 22-14 36-32 36H84c-18 0-32-14-32-36z" fill="${BODY}"/><path d="M136 90h10c20 0 20 34 0 34h-12" fill="none" stroke="${SHADE}" stroke-width="9"/><ellipse cx="94" cy="78" rx="42" ry="9" fill="${SHADE}"/><path d="M80 58c-6-10 6-14 0-26M104 58c-6-10 6-14 0-26" fill="none" stroke="${SHADE}" stroke-width="4" stroke-linecap="round" opacity=".5"/>`,
  book: `<rect x="52" y="38" width="96" height="118" rx="4" fill="${BODY}"/><path d="M52 38h12v118H52z" fill="${SHADE}"/><circle cx="108" cy="82" r="22" fill="${LIGHT}"/><path d="m78 120 20-26 16 18 12-12 12 20z" fill="${SHADE}"/><path d="M80 138h52" stroke="${LIGHT}" stroke-width="5" stroke-linecap="round"/>`,
  cloth: `<path d="M46 70c30-14 78-14 108 0v78c-30 12-78 12-108 0z" fill="${BODY}"/><path d="M46 70c30 14 78 14 108 0v20c-30 14-78 14-108 0zM46 116c30 14 78 14 108 0v12c-30 14-78 14-108 0z" fill="${SHADE}"/><path d="M70 56c16-6 44-6 60 0l24 14c-30 14-78 14-108 0z" fill="${LIGHT}"/>`,
  umbrella: `<path d="M34 104c4-42 34-64 66-64s62 22 66 64c-12-9-24-9-33 0-10-9-23-9-33 0-10-9-23-9-33 0-9-9-21-9-33 0z" fill="${BODY}"/><path d="M100 40c-18 14-30 36-33 64 10-9 23-9 33 0 10-9 23-9 33 0-3-28-15-50-33-64z" fill="${SHADE}"/><path d="M100 34v108c0 18-24 18-24 2" fill="none" stroke="#7a5a3a" stroke-width="6" stroke-linecap="round"/>`,
  card: `<rect x="38" y="58" width="124" height="86" rx="10" fill="${BODY}"/><path d="M38 78h124v18H38z" fill="${SHADE}"/><path d="M52 114h44M52 128h28" stroke="${LIGHT}" stroke-width="6" stroke-linecap="round"/><path d="m132 106 5 10 11 2-8 8 2 11-10-5-10 5 2-11-8-8 11-2z" fill="${LIGHT}"/>`,
} as const

/**
 * The table of goods is plain text and is cast to this type without a check. A misspelt thing
 * there would compile, but lead to a path that has no picture.
 */
export type Thing = keyof typeof things

/**
 * The only place that builds these paths, such as "goods/tin-red.svg". Goods store the result, and
 * `goodsPictures` uses it for its keys with "pictures/" in front, so both stay in step.
 */
export const pictureOf = (thing: Thing, hue: Hue) => `goods/${thing}-${hue}.svg`

function draw(thing: Thing, hue: Hue) {
  // The colours are taken by position, so each hue must list all five in this order. For green,
  // the body is the third, "#5f8f5a".
  const [ground, shadow, body, shade, light] = hues[hue]
  // A placeholder can occur several times in one drawing, as the body colour does in the sack and
  // its leaf, so every occurrence has to be replaced.
  const drawing = things[thing].replaceAll(BODY, body).replaceAll(SHADE, shade).replaceAll(LIGHT, light)
  // The background comes first and the shadow second, since SVG paints in document order and the
  // thing has to lie on top.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200"><rect width="200" height="200" fill="${ground}"/><ellipse cx="100" cy="160" rx="66" ry="9" fill="${shadow}"/>${drawing}</svg>`
}

/**
 * Covers every pairing, 13 things in 6 hues, which makes 78 entries. Whatever pair the goods pick
 * therefore has a picture, and its text is put together only when the function is called.
 */
export const goodsPictures = Object.fromEntries(
  (Object.keys(things) as Thing[]).flatMap(thing =>
    hueNames.map(hue => [`pictures/${pictureOf(thing, hue)}`, () => draw(thing, hue)]),
  ),
)
