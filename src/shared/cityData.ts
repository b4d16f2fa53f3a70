import { useCascaderAreaData } from '@vant/area-data'
import { readRegion, type Division, type Region } from './regions'

/**
 * The provinces with their cities, and with 3 `levels` their districts. The `home` region comes first; it is
 * written as "860000|Caddera省|860100|Brannick市". Large: import it on demand.
 */
export const cityData = (home: string, levels: 2 | 3 = 2): Division[] =>
  cut(homeFirst(readRegion(home), useCascaderAreaData()), levels)

function homeFirst([first, ...subdivisions]: Region, divisions: Division[]): Division[] {
  if (!first) return divisions
  const known = divisions.find(division => division.value === first.value)
  const children = homeFirst(subdivisions, known?.children ?? [])
  return [{ ...first, children }, ...divisions.filter(division => division !== known)]
}

function cut(divisions: Division[], levels: number): Division[] {
  return divisions.map(({ value, text, children }) =>
    levels > 1 && children?.length ? { value, text, children: cut(children, levels - 1) } : { value, text },
  )
}
