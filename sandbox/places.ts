import type { Point } from '@/platform/position'

/** Where things are in the invented city, as maps count it. */
export const places: Record<string, Point> = {
  市民广场: { lng: 119.98312, lat: 31.00974 },
  云杉路18号: { lng: 120.004745, lat: 30.997835 },
  澄湾码头: { lng: 119.95846, lat: 30.98921 },
  南大街66号: { lng: 119.9871, lat: 31.00015 },
}

/** The one that an address names. */
export const placeIn = (address: string) => Object.entries(places).find(([name]) => address.includes(name))?.[1]
