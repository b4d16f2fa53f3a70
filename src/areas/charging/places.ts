import { tips, type Place } from '@/platform/places/maps'
import type { Point } from '@/platform/places/position'
import { distance } from '@/shared/coordinates'

/** Somewhere to go to, and how far that is: "1.2", in kilometres. */
export interface Destination extends Place {
  distance: string
}

/** The earth's radius there, in kilometres. */
const EQUATOR = 6378.137

/** Places of that name, the nearest first; those as near as another stay in the map's order. */
export async function destinations(word: string, near: Point, signal: AbortSignal): Promise<Destination[]> {
  const found = await tips(word, near, signal)
  return found
    .filter(({ address }) => address)
    .map(place => ({ ...place, distance: distance(near.lat, near.lng, place.lat, place.lng, EQUATOR).toFixed(1) }))
    .sort((a, b) => Number(a.distance) - Number(b.distance))
}
