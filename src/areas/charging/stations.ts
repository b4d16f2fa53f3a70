/*
 * Searches the operator for charging sites near a point and turns each record into a station that
 * a list or map can show. The server time of the answer goes into the price lookup together with
 * each record.
 */
import { listOf } from '@/api/answers'
import { charging } from '@/api/requests'
import type { Fields } from '@/platform/network'
import type { Marker } from '@/platform/places/MapView.vue'
import type { Point } from '@/platform/places/position'
import { partsOf, textOf } from '@/shared/texts'
import { currentPrice } from './prices'
import type { ChargeSite, FoundSites } from './records'

/** `null` for any kind. */
export interface SiteFilter {
  pile_type: number | null
  site_type: number | null
}

/** A station as pages show it, with its position, its distance and the current price. */
export interface Station extends Omit<ChargeSite, 'distance'>, Marker, ReturnType<typeof currentPrice> {
  distance: string
}

/** The stations around a point, in the operator's order. */
export async function searchSites({ lng, lat }: Point, fields: Fields, signal: AbortSignal) {
  // `fields` comes last, so a caller's values win over the page and the position.
  const query = { page: 1, latitude: lat, longitude: lng, ...fields }
  const answer = await charging.get<FoundSites>('site/searchSites', query, { needs: true, signal })
  return listOf(answer.data).map(site => stationOf(site, answer.server_time))
}

function stationOf(site: ChargeSite, server_time?: string): Station {
  const [lat, lng] = partsOf(site.lat_lng).map(Number)
  const price = currentPrice({ ...site, server_time })
  // The order matters: the parsed position and the formatted `distance` must replace what the
  // spread record holds.
  return { ...site, ...price, name: textOf(site.site_name), lat, lng, distance: distanceText(site.distance) }
}

/** "350m", "1.3km" */
function distanceText(distance: unknown) {
  const metres = Number(distance)
  // Without the text check, an empty distance would become 0 and show as "0m".
  if (!textOf(distance) || isNaN(metres)) return ''
  // Exactly 1000 stays "1000m", 1340 becomes "1.3km", and 999.9 is cut to "999m".
  return metres > 1000 ? `${(metres / 1000).toFixed(1)}km` : `${Math.floor(metres)}m`
}

export const pileTypes = [
  { value: 1, text: '直流' },
  { value: 2, text: '交流' },
]

export const siteTypes = [
  { value: 1, text: '自营' },
  { value: 2, text: '互联互通' },
  { value: 50, text: '个人桩' },
]

/**
 * Loose equality lets a `site_type` of "50" match 50.
 */
export const siteTypeOf = ({ site_type }: Station) => siteTypes.find(({ value }) => value == site_type)?.text ?? '其它'
