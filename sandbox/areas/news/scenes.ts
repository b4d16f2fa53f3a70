/*
 * Composes each picture as an SVG string from a place and a light, and turns it into a PNG when it
 * is first asked for. A place is a function that receives a palette and returns shapes, so the
 * same motif can be drawn at four times of day. The exported map leads from a path to a function
 * that goes through `paint` to `draw`, and the finished PNGs stay in one shared cache. Later
 * shapes cover earlier ones, so the order in which strings are joined is the order of depth.
 */
import { Resvg } from '@resvg/resvg-js'

/** Draws the pictures of the news. Each place exists in each light. */

interface Light {
  sky: [top: string, bottom: string]
  sun: string
  /** Colours of hills and woods, from far to near. */
  land: [string, string, string]
  water: string
  wall: string
  roof: string
  /** Colour of windows, lanterns and awnings. */
  glow: string
}

/**
 * `satisfies` checks the palettes but keeps the four names as literal keys, from which `Scene` is
 * built. With a plain `Record<string, Light>` annotation, a misspelt light would compile.
 */
const lights = {
  dawn: {
    sky: ['#f6b8a0', '#fdeccf'],
    sun: '#fff6dc',
    land: ['#c9a7a0', '#8f9a85', '#56705f'],
    water: '#e8c9b6',
    wall: '#fbf1e4',
    roof: '#7b4b48',
    glow: '#f0825a',
  },
  day: {
    sky: ['#8fc7e8', '#e6f4f2'],
    sun: '#fffbe2',
    land: ['#a8c9bd', '#6fa37c', '#3f7a54'],
    water: '#9fd0da',
    wall: '#fdfaf2',
    roof: '#466a75',
    glow: '#f2a541',
  },
  dusk: {
    sky: ['#5b6ba8', '#f7a983'],
    sun: '#ffe2ad',
    land: ['#9a86a6', '#6a6590', '#3d4569'],
    water: '#d99b92',
    wall: '#eed9cf',
    roof: '#3a3557',
    glow: '#ffcf70',
  },
  night: {
    sky: ['#172347', '#3f5688'],
    sun: '#f5f1d8',
    land: ['#35487a', '#253763', '#16244a'],
    water: '#2c4273',
    wall: '#556a9c',
    roof: '#1b274c',
    glow: '#ffd57c',
  },
} satisfies Record<string, Light>

/**
 * `more` goes directly behind the last quote of `fill`, so it has to begin with a space.
 */
const box = (x: number, y: number, width: number, height: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}"${more}/>`
const shape = (path: string, fill: string) => `<path d="${path}" fill="${fill}"/>`
const line = (path: string, colour: string, width = 4) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round"/>`
const dot = (x: number, y: number, radius: number, fill: string) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`
const row = (count: number, draw: (index: number) => string) => Array.from({ length: count }, (_, index) => draw(index)).join('')

/**
 * Uses the two farther land colours and leaves `land[2]` to the foreground of the places. Both
 * ridges run down to the lower edge, so a place can cover them at any height without a gap.
 */
const hills = ({ land }: Light) =>
  shape('M0 300Q120 190 250 260T480 230T800 280V500H0z', land[0]) + shape('M0 340Q160 260 330 320T800 300V500H0z', land[1])
/**
 * `y` is the foot of the crown, not of the trunk. Size 90 gives a crown 180 high and 126 wide,
 * with 30 of trunk below it.
 */
const tree = (x: number, y: number, size: number, colour: string) =>
  shape(`M${x} ${y - size * 2}l${size * 0.7} ${size * 2}h${-size * 1.4}z`, colour) + box(x - 3, y, 6, size / 3, colour)
/**
 * `x` and `y` are the upper left corner of the wall. The roof's control point lies 62 above it,
 * but the curve rises just 29 above the wall. Windows start at 14, 42 and 70 percent of the width
 * and are 16 percent wide, which leaves 14 percent free on both sides.
 */
const house = (x: number, y: number, width: number, height: number, { wall, roof, glow }: Light) =>
  box(x, y, width, height, wall) +
  shape(`M${x - 14} ${y + 4}Q${x + width / 2} ${y - 62} ${x + width + 14} ${y + 4}z`, roof) +
  row(3, index => box(x + width * (0.14 + index * 0.28), y + height * 0.3, width * 0.16, height * 0.34, glow))
/**
 * The cord is drawn first, so the body hides its middle and it shows above and below.
 */
const lantern = (x: number, y: number, size: number, { glow }: Light) =>
  line(`M${x} ${y - size * 2}V${y + size * 1.8}`, glow, 2) +
  `<ellipse cx="${x}" cy="${y}" rx="${size}" ry="${size * 0.8}" fill="#e4573d"/><ellipse cx="${x}" cy="${y}" rx="${size * 0.45}" ry="${size * 0.8}" fill="${glow}"/>`

const places = {
  lake: light =>
    hills(light) +
    box(0, 345, 800, 155, light.water) +
    row(4, index => line(`M${90 + index * 170} ${390 + (index % 3) * 28}h90`, light.sun, 3)) +
    shape('M430 415h150q-18 32-50 32h-56q-30 0-44-32z', light.roof) +
    shape('M500 405V290l68 115z', light.wall) +
    shape('M0 500V420q90-20 170 80z', light.land[2]),
  // The house walls end at 420 or 446. The street starts at 415 and comes after them, so it hides
  // their uneven feet.
  oldTown: light =>
    hills(light) +
    row(4, index => house(20 + index * 200, 290 + (index % 2) * 26, 150, 130, light)) +
    box(0, 415, 800, 85, light.land[2]) +
    row(6, index => lantern(60 + index * 136, 396, 13, light)),
  // Each terrace is filled down to the lower edge and then covered by the next one, which leaves a
  // band of it visible. The house comes last because the terraces would paint over it.
  teaHills: light =>
    hills(light) +
    row(5, index =>
      shape(
        `M0 ${330 + index * 38}Q220 ${250 + index * 42} 420 ${320 + index * 36}T800 ${290 + index * 42}V500H0z`,
        light.land[1 + (index % 2)],
      ),
    ) +
    house(560, 238, 96, 60, light),
  // The path runs along the deck to the right and back along the underside, where three curves cut
  // out the arches and leave two piers, each 60 wide.
  bridge: light =>
    hills(light) +
    box(0, 370, 800, 130, light.water) +
    `<path d="M80 400Q400 190 720 400h-70Q610 320 530 400h-60q-70-110-140 0h-60q-80-80-120 0z" fill="${light.wall}"/>` +
    line('M80 392Q400 182 720 392', light.roof, 10) +
    row(3, index => line(`M${150 + index * 210} ${446 + (index % 2) * 20}h110`, light.sun, 3)),
  // The remainder spreads the tower tops without chance: towers 0 to 3 start 0, 67, 4 and 71 below
  // 150. The ground is drawn last and covers the windows that fall below 440, such as the lowest
  // one of tower 1 at 475.
  newTown: light =>
    hills(light) +
    row(
      9,
      index =>
        box(30 + index * 86, 150 + ((index * 67) % 130), 66, 350, index % 2 ? light.land[2] : light.roof) +
        row(8, floor =>
          box(
            42 + index * 86,
            170 + ((index * 67) % 130) + floor * 34,
            (floor + index) % 3 ? 42 : 18,
            12,
            light.glow,
            ' opacity=".75"',
          ),
        ),
    ) +
    box(0, 440, 800, 60, light.land[1]),
  park: light =>
    hills(light) +
    box(0, 350, 800, 150, light.land[1]) +
    `<path d="M330 500Q420 430 380 400T470 350h34Q450 390 480 420T500 500z" fill="${light.wall}"/>` +
    row(
      7,
      index => dot(50 + index * 118, 318 - (index % 3) * 16, 48, light.land[2]) + box(46 + index * 118, 350, 8, 52, light.roof),
    ) +
    row(5, index => dot(90 + index * 150, 455, 7, light.glow)),
  // The bus keeps its own colours in every light. Its wheels reach down to 455, just above the
  // road markings at 458.
  bus: light =>
    hills(light) +
    row(3, index => house(30 + index * 270, 270, 190, 130, light)) +
    box(0, 398, 800, 102, light.roof) +
    row(6, index => box(20 + index * 140, 458, 76, 6, light.sun)) +
    box(210, 300, 380, 130, '#2f9a86', ' rx="18"') +
    row(5, index => box(230 + index * 70, 320, 58, 48, '#e6f6f4', ' rx="6"')) +
    dot(290, 430, 25, '#25303a') +
    dot(510, 430, 25, '#25303a'),
  // Six strips of 31 make an awning 186 wide, which overhangs the counter of 164 on both sides.
  // Adding the stall's index shifts the fruit colours, so neighbouring stalls start with different
  // ones.
  market: light =>
    hills(light) +
    box(0, 390, 800, 110, light.land[2]) +
    row(
      4,
      index =>
        box(25 + index * 196, 330, 164, 96, light.wall) +
        row(6, strip => shape(`M${15 + index * 196 + strip * 31} 270h31v52q-15 16-31 0z`, strip % 2 ? light.wall : light.glow)) +
        row(5, fruit => dot(50 + index * 196 + fruit * 29, 374, 13, ['#e4573d', '#f2a541', '#78a84c'][(fruit + index) % 3])),
    ),
  // Twelve windows in two rows of six: index 7 is column 1 of row 1, at 236 and 332.
  school: light =>
    hills(light) +
    box(120, 230, 560, 190, light.wall) +
    box(100, 212, 600, 22, light.roof) +
    row(12, index => box(150 + (index % 6) * 86, 258 + Math.floor(index / 6) * 74, 54, 42, light.glow, ' opacity=".8"')) +
    box(0, 418, 800, 82, light.land[1]) +
    line('M400 212V110', light.roof, 5) +
    shape('M402 112h72l-16 22 16 22h-72z', '#e4573d'),
  forest: light =>
    hills(light) +
    row(11, index => tree(20 + index * 78, 385 + (index % 2) * 14, 74 + (index % 3) * 16, light.land[1])) +
    row(9, index => tree(60 + index * 92, 478, 84 + ((index * 7) % 4) * 12, light.land[2])),
  // The strips lie 52 apart at the top and at least 170 at the bottom, and widen from 44 to 120 or
  // more, which makes the field recede.
  fields: light =>
    hills(light) +
    row(7, index =>
      shape(
        `M${-200 + index * 170} 500L${230 + index * 52} 345h44L${-80 + index * 178} 500z`,
        index % 2 ? light.glow : light.land[2],
      ),
    ) +
    row(3, index => {
      const [x, y] = [150 + index * 250, 200 + (index % 2) * 24]
      // The three blades leave the hub 120 degrees apart and are each about 60 long.
      return line(`M${x} ${y}V350`, light.wall, 7) + line(`M${x} ${y}l52-30M${x} ${y}v60M${x} ${y}l-52-30`, light.wall, 8)
    }),
  lanterns: light =>
    hills(light) +
    box(0, 380, 800, 120, light.water) +
    row(13, index => lantern(40 + index * 61, 90 + ((index * 83) % 190), 15 + (index % 3) * 6, light)) +
    row(6, index => dot(80 + index * 130, 420 + (index % 2) * 34, 9, light.glow)),
} satisfies Record<string, (light: Light) => string>

/**
 * All 48 combinations, so a story that names a picture which cannot be drawn fails the type check.
 * Neither part may contain a hyphen, because `draw` splits the name there.
 */
export type Scene = `${keyof typeof places}-${keyof typeof lights}`

/** A picture's path on the main server. */
export const sceneFile = (scene: Scene) => `upload/news/${scene}.png`

/** The drawing as SVG. */
export function draw(scene: Scene) {
  const [place, name] = scene.split('-') as [keyof typeof places, keyof typeof lights]
  const light: Light = lights[name]
  // Multiplying and taking the remainder scatters the stars the same way on every run: star 6
  // lands at 22 and 134. They come before the sun and the place, so hills cover the low ones.
  const stars = name === 'night' ? row(24, index => dot((index * 137) % 800, (index * 59) % 220, 1.5, light.sun)) : ''
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 500" preserveAspectRatio="xMidYMid slice">
<linearGradient id="s" x2="0" y2="1"><stop stop-color="${light.sky[0]}"/><stop offset=".7" stop-color="${light.sky[1]}"/></linearGradient>
<rect width="800" height="500" fill="url(#s)"/>${stars}${dot(name === 'dusk' ? 170 : 620, name === 'day' ? 90 : 150, 38, light.sun)}${places[place](light)}</svg>`
}

/**
 * Holds at most one PNG per scene and is never emptied, so a changed drawing shows up after a
 * restart.
 */
const painted = new Map<Scene, Buffer>()

/** Renders the drawing as PNG: phones decode it faster than SVG, and off the main thread. */
function paint(scene: Scene) {
  // The 800 by 500 drawing becomes 640 by 400 pixels. System fonts can stay unloaded because no
  // drawing contains text.
  const picture =
    painted.get(scene) ??
    new Resvg(draw(scene), { fitTo: { mode: 'width', value: 640 }, font: { loadSystemFonts: false } }).render().asPng()
  painted.set(scene, picture)
  return picture
}

/**
 * `Object.keys` returns plain strings. The cast restores the literal names, without which the
 * joined key would not count as a `Scene`.
 */
const keysOf = <T extends object>(record: T) => Object.keys(record) as (keyof T)[]

/** Every picture by its path. */
export const scenes = Object.fromEntries(
  keysOf(places).flatMap(place =>
    keysOf(lights).map((light): [string, () => Buffer] => [
      `platform/${sceneFile(`${place}-${light}`)}`,
      () => paint(`${place}-${light}`),
    ]),
  ),
)
