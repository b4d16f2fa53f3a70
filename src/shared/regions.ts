/** A province, city or district under its division code. */
export interface Division {
  value: string
  text: string
  children?: Division[]
}

/** The levels of one place, the province first. */
export type Region = Division[]

/** Servers and settings write a region as "860000|Caddera省|860100|Brannick市". */
export const readRegion = (text: string): Region =>
  Array.from(text.matchAll(/([^|]+)\|([^|]+)/g), ([, value, name]) => ({ value, text: name }))

export const writeRegion = (region: Region) => region.map(({ value, text }) => `${value}|${text}`).join('|')

/** "Caddera省 Brannick市" */
export const regionNames = (text: string) =>
  readRegion(text)
    .map(level => level.text)
    .join(' ')
