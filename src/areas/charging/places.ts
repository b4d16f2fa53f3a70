import { suggestPlaces, type Place } from '@/platform/places/maps'
import type { Point } from '@/platform/places/position'
import { distance } from '@/shared/coordinates'

/** A place, with its distance in kilometres as a text: "1.2". */
export interface Destination extends Place {
  distance: string
}

/** The earth's radius at the equator, in kilometres. */
const EQUATOR = 6378.137

/** Searches for places by name, the nearest first. */
export async function destinations(word: string, near: Point, signal: AbortSignal): Promise<Destination[]> {
  const found = await suggestPlaces(word, near, signal)
  return found
    .filter(({ address }) => address)
    .map(place => ({ ...place, distance: distance(near.lat, near.lng, place.lat, place.lng, EQUATOR).toFixed(1) }))
    .sort((a, b) => Number(a.distance) - Number(b.distance))
}
