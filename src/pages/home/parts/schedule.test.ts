/*
 * Runs `isActive` over the whole bundled programme list, so each case also proves that no second
 * programme is on at that time.
 */
import { expect, test } from 'vitest'
import broadcastList from './broadcastList.json'
import { isActive } from './schedule'

test.each([
  ['06:10', '06:00-06:30'],
  ['22:59', '21:00-23:00'],
  ['23:02', undefined],
  ['23:30', '23:05'],
  ['03:00', undefined],
])('at %s the programme of %s is on', (clock, time) => {
  const now = new Date(`2026-03-07T${clock}:20`)
  expect(broadcastList.filter(row => isActive(row.time, now)).map(row => row.time)).toEqual(time ? [time] : [])
})
