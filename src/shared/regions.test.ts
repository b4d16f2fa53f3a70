/*
 * Checks how region texts are read and written, and how `cityData` places the home region in its
 * list of provinces.
 */
import { expect, test } from 'vitest'
import { cityData } from './cityData'
import { readRegion, regionNames, writeRegion } from './regions'

const home = '860000|Caddera省|860100|Brannick市'

test('a region text is read and written', () => {
  expect(readRegion(home)[1]).toEqual({ value: '860100', text: 'Brannick市' })
  expect(writeRegion(readRegion(home))).toBe(home)
  // Neither '' nor 'null' holds a "|", so no level matches and the joined names are ''.
  expect([home, '', 'null'].map(regionNames)).toEqual(['Caddera省 Brannick市', '', ''])
})

test('the home region stands before all provinces and their cities', () => {
  const [first, second, ...others] = cityData(home)
  expect(first).toEqual({ value: '860000', text: 'Caddera省', children: [{ value: '860100', text: 'Brannick市' }] })
  expect(second).toEqual({ value: '110000', text: '北京市', children: [{ value: '110100', text: '北京市' }] })
  expect(others.every(province => province.children?.length)).toBe(true)
})

test('a home region that is on the list moves to the front and keeps its neighbours', () => {
  const provinces = cityData('330000|浙江省|330200|宁波市|330203|海曙区', 3)
  const [city, ...neighbours] = provinces[0].children ?? []
  expect([city.text, city.children?.[0].text, neighbours[0].text]).toEqual(['宁波市', '海曙区', '杭州市'])
  // More than one district shows that the city kept its others beside the one named in the home
  // text.
  expect(city.children?.length).toBeGreaterThan(1)
  // A single 浙江省 shows that the province was moved, not copied.
  expect(provinces.filter(province => province.text === '浙江省')).toHaveLength(1)
})
