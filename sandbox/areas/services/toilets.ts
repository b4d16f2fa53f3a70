/*
 * Turns the table of toilets into records for the app and draws a picture for those that have a
 * colour. Positions go from pixels on the map to map coordinates and then to GPS ones. A toilet's
 * index in the table serves as its id and links its record to its picture file.
 */
import type { PublicToilet } from '@/areas/services/records'
import { gcj_decrypt_exact } from '@/shared/coordinates'
import { done, openToGuests, type Endpoints } from '../../city/frame'
import { fromMap, type Spot } from '../../places'

/** Public toilets around the main square. `spot`: how far east and south of it, in px of the map at zoom 16. */
const toiletFacts: [name: string, spot: Spot, counts: [men: number, women: number, urinals: number], colour?: string][] = [
  ['市民广场公厕', [-70, 48], [6, 10, 8], '#1b7a48'],
  ['钟楼街公厕', [-132, -150], [3, 5, 4], '#a85300'],
  ['潮汐公园东门公厕', [505, -120], [4, 8, 5], '#2367bb'],
  ['潮汐公园西门公厕', [235, -40], [4, 8, 5]],
  ['书院路菜场公厕', [40, -350], [2, 4, 3]],
  ['南大街步行街公厕', [170, 250], [5, 9, 6], '#6b4fb3'],
  ['桂雨路公交站公厕', [-300, 418], [2, 3, 2]],
  ['澄湾码头公厕', [-1120, 1085], [4, 6, 4], '#0f7c86'],
  ['柳堤路口袋公园公厕', [578, 320], [1, 2, 0]],
  ['滨河路驿站公厕', [380, 742], [0, 0, 0]],
  ['云杉路体育场公厕', [990, 180], [8, 12, 10], '#c9392c'],
]

const pathOf = (id: number) => `upload/toilets/${id}.svg`

const toilets = toiletFacts.map(([name, spot, [man_squat, woman_squat, urinal], colour], id): PublicToilet => {
  const { lng, lat } = fromMap(spot)
  // The function takes the latitude first and calls the longitude `lon`, unlike the names used
  // here.
  const gps = gcj_decrypt_exact(lat, lng)
  // Has to follow the same condition as `toiletPictures`, or a record would name a file that isn't
  // generated. Index 5 has a colour and gets `upload/toilets/5.svg`; index 3 has none.
  const pictures = colour ? pathOf(id) : ''
  return {
    name,
    lat: gps.lat.toFixed(6),
    lng: gps.lon.toFixed(6),
    pictures,
    pictures_thumb: pictures,
    man_squat,
    woman_squat,
    urinal,
  }
})

export const publicToilets: Endpoints = { 'home/toilet/toiletList': openToGuests([], () => done(toilets)) }

/**
 * `flatMap` skips toilets without a colour but still counts them, so the ids stay those of the
 * table. `draw` is defined further down, so it may be called only inside these functions, after
 * the module has loaded.
 */
export const toiletPictures = Object.fromEntries(
  toiletFacts.flatMap(([, , , colour], id) => (colour ? [[`platform/${pathOf(id)}`, () => draw(colour)]] : [])),
)

const draw = (colour: string) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 300">
<path fill="#cfe6f2" d="M0 0h300v300H0z"/><path fill="#c3dcb6" d="M0 210h300v90H0z"/><circle cx="48" cy="150" r="38" fill="#8fbb7f"/><path stroke="#7a5a3a" stroke-width="8" d="M48 170v60"/>
<path fill="#fffdf7" d="M90 110h170v120H90z"/><path fill="${colour}" d="M76 96h198v20H76z"/><path fill="#5d6a72" d="M112 150h36v80h-36zM202 150h36v80h-36z"/>
<path fill="${colour}" d="M160 140h30v34h-30z"/><path stroke="#fff" stroke-width="3" d="M175 146v22"/><path fill="#e8e2d2" d="M70 230h210v14H70z"/></svg>`
