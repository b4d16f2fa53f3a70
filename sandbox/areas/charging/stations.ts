/*
 * Builds the charging stations from a table of facts and answers searches for them, with their
 * terminals, prices and pictures. When the module loads, `stationFacts` becomes `stations`, and
 * from these `everyCharger` is made, which the charging sessions also use. On a request,
 * `terminalsOf` turns a station's chargers into terminals, and `siteOf` counts those and adds the
 * distance from the given point. Banners and station pictures share their path functions with the
 * drawings at the end, so that a path in an answer matches a drawing.
 */
import { currentPrice } from '@/areas/charging/prices'
import { terminalStatus } from '@/areas/charging/terminals'
import type { ChargeBanner, ChargeSite, SiteTerminal } from '@/areas/charging/records'
import { distance } from '@/shared/coordinates'
import { outside } from '../../addresses'
import { done, openToGuests, pageOf, refused, signedIn, type ChargingEndpoints } from '../../city/frame'
import { places, placesFor } from '../../places'
import { timeText } from '../../times'
import { draw, type Scene } from '../news/scenes'
import { drawBanner } from '../services/banners'
import { chargers, periods, terminalOf, type Charger } from './chargers'

/** The kinds of places where stations are. */
const kinds = ['居民小区', '公共机构', '商业中心', '交通枢纽', '旅游景区']

interface Station {
  id: number
  name: string
  address: string
  /** Index in `kinds`, from 1. */
  kind: number
  /** The operator's `site_type`: 1 its own, 2 a partner's, 50 private. */
  type: number
  /** The picture of the station. */
  scene: Scene
  /** Charging costs nothing. */
  isFree?: boolean
}

/**
 * A row of the table below. The order must match the destructuring in `stations`.
 */
type StationFacts = [name: string, address: string, kind: number, type: number, scene: Scene, isFree?: boolean]

/**
 * A row's position decides the station's id, which is part of its picture paths and of its
 * chargers' numbers. A row inserted further up shifts the ids after it, while the first banner's
 * text names station 301 literally. New rows therefore belong at the end.
 */
const stationFacts: StationFacts[] = [
  ['市民广场充电站', '市民大道45号', 2, 1, 'newTown-day'],
  ['钟楼街停车楼充电站', '钟楼街38号', 3, 1, 'oldTown-day'],
  ['南大街商场充电站', '南大街50号', 3, 2, 'market-night'],
  ['老周家的充电桩', '桂雨路40号', 1, 50, 'oldTown-dusk'],
  ['书院小区充电点', '书院路48号', 1, 2, 'newTown-dusk'],
  ['图书馆充电站', '云杉路18号', 2, 1, 'newTown-day', true],
  ['澄湾码头充电站', '滨河路20号', 4, 1, 'lake-day'],
  ['柳堤花园充电点', '柳堤路20号', 1, 2, 'newTown-night'],
  ['客运中心充电站', '北郊路52号', 4, 1, 'newTown-dusk'],
  ['云杉山景区充电站', '云杉镇山门路6号', 5, 1, 'teaHills-day'],
  ['湖心岛游客中心充电站', '青湖镇环湖路1号', 5, 2, 'lake-dusk'],
  ['石桥镇便民充电点', '石桥镇桥头路9号', 2, 2, 'oldTown-day'],
]
/**
 * Ids run from 301 for the first row to 312 for the twelfth.
 */
const stations = stationFacts.map(([name, address, kind, type, scene, isFree], index): Station => ({
  id: 301 + index,
  name,
  address,
  kind,
  type,
  scene,
  isFree,
}))

/** The chargers of a station. Stations that `chargers` doesn't name get some that work without fault. */
function chargersOf({ id, name }: Station): Charger[] {
  // Matched by name, so renaming a station in only one of the two tables replaces its chargers
  // with generated ones.
  const known = chargers.filter(({ site }) => site === name)
  if (known.length) return known
  // Derived from the id, so each start gives the same chargers. Station 302 gets 2 + 2 = 4 of
  // them, numbered 8601181201 to 8601181204, with the statuses 3, 2, 1, 1 and the second one slow.
  // There are at most five per station, so the hundred numbers set aside for each don't overlap.
  return Array.from({ length: 2 + (id % 4) }, (_, index) => ({
    eq_no: String(8601180000 + (id - 290) * 100 + index + 1),
    site: name,
    about: '',
    // Idle, charging, or plugged in.
    status: [1, 1, 3, 2][(id + index) % 4],
    slow: index % 3 === 1,
  }))
}
/**
 * Built once, because sessions find their charger by comparing objects. Making new chargers for
 * each request would hide a resident's running session.
 */
export const everyCharger = stations.flatMap(chargersOf)

/**
 * Spread after the regular prices at both places of use; spread before them, it would have no
 * effect.
 */
const freePrices = { electricity_price: 0, service_price: 0, price_info: [] }

/**
 * The time is read once, so all terminals of an answer refer to the same moment. Fields after the
 * spread replace those of `terminalOf`. Ids are the station's id times 100 plus the index, such as
 * 30100 for the first terminal of station 301.
 */
function terminalsOf(station: Station): SiteTerminal[] {
  const now = timeText(new Date())
  const stationChargers = everyCharger.filter(({ site }) => site === station.name)
  return stationChargers.map((charger, index) => ({
    ...terminalOf(charger, now),
    ...(station.isFree && freePrices),
    id: station.id * 100 + index,
    pile_type: charger.slow ? 2 : 1,
    battery_soc: charger.status === 3 ? 80 : 0,
  }))
}

/**
 * The path lacks the prefix `charging/`, which `stationPictures` adds.
 */
const pictureOf = (station: Station, view = '') => `sites/${station.id}${view}.svg`

function siteOf(station: Station, from: { lat: number; lng: number }): ChargeSite & { distance: number } {
  // The first match is used without a check, so every address in the table must be one that
  // `placesFor` finds.
  const point = placesFor(station.address)[0]
  const terminals = terminalsOf(station)
  const [direct, alternating] = [1, 2].map(type => terminals.filter(({ pile_type }) => pile_type === type))
  // Relies on the app's own wording for an idle terminal. If that text changes there, the counts
  // here drop to 0.
  const countIdle = (some: SiteTerminal[]) => some.filter(one => terminalStatus(one).text === '空闲').length
  return {
    site_id: station.id,
    site_name: station.name,
    lat_lng: `${point.lat},${point.lng}`,
    distance: distance(from.lat, from.lng, point.lat, point.lng),
    direct_enable: countIdle(direct),
    direct_total: direct.length,
    alternating_enable: countIdle(alternating),
    alternating_total: alternating.length,
    address: station.address,
    site_type: station.type,
    open_time: '00:00-24:00',
    electricity_price: 0.85,
    service_price: 0.4,
    price_info: periods,
    ...(station.isFree && freePrices),
    pictures: station.type === 50 ? '' : [pictureOf(station), pictureOf(station, '-night')].join(','),
    tel: '0380-5550166',
  }
}

/**
 * With `is_other` 0 a banner brings its own `content`; with 1 it leads to a `url`.
 */
export const banners: (ChargeBanner & { text: string; scene: Scene })[] = [
  {
    id: 1,
    title: '夜间充电更省钱',
    text: '晚十点后每度低至六角五',
    scene: 'newTown-night',
    is_other: 0,
    content: `<h2>夜间充电更省钱</h2>
      <p>每天22:00至次日6:00为谷时，电费每度0.35元，服务费每度0.30元，合计六角五，约为白天的一半。</p>
      <p><img src="sites/301-night.svg" alt="夜里的市民广场充电站" /></p>
      <p>电价按充电开始的时段计算：睡前插上枪，到22:00再启动即可。</p>`,
  },
  {
    id: 2,
    title: '充着电，逛书屋',
    text: '图书馆充电站本月免费',
    scene: 'oldTown-dusk',
    is_other: 1,
    url: outside('library/index.html'),
  },
]
const bannerOf = (id: ChargeBanner['id']) => `banners/${id}.svg`

/** Stations, which need no sign-in, and banners. */
export const stationEndpoints: ChargingEndpoints = {
  'banner/getBanner': signedIn([], () => done(banners.map(banner => ({ ...banner, picture: bannerOf(banner.id) })))),
  'site/construction': openToGuests([], () => done(kinds.map((name, index) => ({ id: index + 1, name })))),
  'site/searchSites': openToGuests(['page', 'pageSize', 'latitude', 'longitude'], ({ fields }) => {
    const { latitude, longitude, address = '', construction, site_type, pile_type } = fields
    const near = { lat: Number(latitude), lng: Number(longitude) }
    // The kind is filtered first, since the site that `siteOf` returns no longer carries it. The
    // other filters need the finished site: `pile_type` keeps stations with at least one terminal
    // of that type, idle or not. A filter that is missing or empty keeps all.
    const found = stations
      .filter(({ kind }) => !construction || kind === Number(construction))
      .map(station => siteOf(station, near))
      .filter(site => !site_type || site.site_type === Number(site_type))
      .filter(site => !pile_type || site[pile_type === '1' ? 'direct_total' : 'alternating_total'])
      .filter(site => `${site.site_name}${site.address}`.includes(address))
      .sort((a, b) => a.distance - b.distance)
    // `count` covers all matches, not just those on the page.
    return done({ count: found.length, data: pageOf(found, fields), server_time: timeText(new Date()) })
  }),
  'pile/getList': openToGuests(['site_id'], ({ fields }) => {
    const station = stations.find(({ id }) => id === Number(fields.site_id))
    if (!station) return refused('未找到该充电站')
    const terminals = terminalsOf(station)
    return done({ count: terminals.length, data: terminals })
  }),
}

/**
 * Maps each path to a function, so a picture is drawn when it is asked for and not at loading. All
 * stations share one night scene.
 */
export const stationPictures = Object.fromEntries([
  ...banners.map(({ id, title, text, scene }) => [`charging/${bannerOf(id)}`, () => drawBanner(title!, text, scene)]),
  ...stations.flatMap(station => [
    [`charging/${pictureOf(station)}`, () => draw(station.scene)],
    [`charging/${pictureOf(station, '-night')}`, () => draw('newTown-night')],
  ]),
])

/** A station as the list of stations passes it to the station's page. */
const site = siteOf(stations[0], places.市民广场)
/**
 * Later entries win: the text '221m' replaces the computed number of metres. The current price is
 * worked out once, at loading.
 */
export const station = {
  ...placesFor(stations[0].address)[0],
  ...site,
  ...currentPrice({ ...site, server_time: timeText(new Date()) }),
  name: site.site_name,
  distance: '221m',
}
