/*
 * Pins down the rules for care visits with tables of inputs and expected results: reading points,
 * measuring distance, choosing exception codes and services, and checking minutes. The cases sit
 * mostly at the limits, where a changed comparison or rounding would show first. Messages are
 * compared with their exact Chinese wording, so rewording one in the rules breaks a test here.
 */
import { expect, test } from 'vitest'
import {
  durationFault,
  endQuestion,
  farCode,
  isTooFar,
  itemFields,
  metresBetween,
  minutesMissing,
  placeOfService,
  pointOf,
  toggled,
} from './rules'

const elder = { xm: '沈月娥' }
const square = { lng: 119.98312, lat: 31.00974 }
/**
 * Arc length divided by radius gives radians, then degrees: 500 m is about 0.0045° of latitude.
 * The longitude stays the same, so the expected distance is simply `metres`.
 */
const northOf = (metres: number) => ({ ...square, lat: square.lat + (metres / 6378137) * (180 / Math.PI) })

test.each([
  ['119.98312,31.00974', square],
  ['119.98312', undefined],
  ['119.98312,31.00974,4', undefined],
  ['119.98312,', undefined],
  ['east,north', undefined],
  [null, undefined],
])('the text %s as a point', (text, point) => expect(pointOf(text)).toEqual(point))

test('before the first visit an elder has no place of service, whatever the record holds', () => {
  const fwstglxdz = '119.98312,31.00974'
  expect(placeOfService({ ...elder, fwstglxdz })).toEqual(square)
  // The flag may come as a number or a string, and both must hide the point.
  for (const is_first of [1, '1']) expect(placeOfService({ ...elder, fwstglxdz, is_first })).toBeUndefined()
})

test.each([
  [0, 0, false],
  [12.34, 12.3, false],
  [12.36, 12.4, false],
  [500, 500, false],
  [500.1, 500.1, true],
  [1234.56, 1234.6, true],
])('an elder who is %d m away', (metres, measured, tooFar) => {
  expect(metresBetween(northOf(metres), square)).toBe(measured)
  // The limit is applied to the distance already rounded to a tenth: 500 still passes, 500.1
  // doesn't.
  expect(isTooFar(measured)).toBe(tooFar)
})

// An unknown network gets the same codes as wifi, not those of a missing connection.
test.each([
  ['3g', '2', '4'],
  ['none', '2', '4'],
  ['wifi', '3', '5'],
  [undefined, '3', '5'],
] as const)('the exception codes for a worker who is too far away, with network %s', (network, atStart, atEnd) =>
  expect([farCode('start', network), farCode('end', network)]).toEqual([atStart, atEnd]),
)

test('services keep the order in which they were chosen, and a second tap removes one', () => {
  // Each tap works on the list left by the one before: "3", then "3,1", then "1".
  const itemsAfterTaps = (...ids: string[]) => itemFields(ids.reduce(toggled, [] as string[]))
  expect(itemsAfterTaps('3', '1', '3')).toEqual({ items: '1', items_name: '洗头' })
  expect(itemsAfterTaps('5', '2')).toEqual({ items: '5,2', items_name: '助浴,理发' })
})

test.each(['0', '01', '1.5', '-5', '61', 'abc'])('a visit cannot take %s minutes', minutes =>
  expect(durationFault(minutes)).toBe('计划服务时长需为大于0小于等于60的整数'),
)
test('a visit takes up to an hour', () => {
  expect(durationFault('')).toBe('请输入计划服务时长')
  expect([durationFault('60'), durationFault(1)]).toEqual(['', ''])
})

test('the question before the end names the minutes still due this month, if a short visit would be void', () => {
  // Seconds served against minutes planned: 1799 s leave one of 30 minutes missing, 1800 s none. A
  // negative time counts as nothing served, and without a plan nothing is missing.
  expect([minutesMissing(1799, 30), minutesMissing(1800, 30), minutesMissing(-10, 30), minutesMissing(0, null)]).toEqual([
    1, 0, 30, 0,
  ])
  // An empty string counts as 0 here, while `null` and `undefined` below get the plain question.
  for (const is_special of [0, '0', '']) expect(endQuestion({ ...elder, is_special }, 7)).toContain('本月还需服务长者7分钟，')
  // Without the minutes still due, the question must still warn that the visit becomes void.
  expect(endQuestion({ ...elder, is_special: 0 })).toMatch(/^暂时无法获取本月服务时长，.*此单将作废/)
  for (const is_special of [1, null, undefined]) expect(endQuestion({ ...elder, is_special }, 7)).toBe('确定结束服务？')
})
