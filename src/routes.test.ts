/*
 * Fails when a page component outside the `parts` folders has no quoted address as a key in the
 * route table.
 */
import { expect, test } from 'vitest'
import table from './routes.ts?raw'

const files = Object.keys(import.meta.glob(['./pages/**/*.vue', '!./pages/**/parts/**']))

test('each page of the newer layer is a route', () => {
  const addresses = files.map(file => file.slice(1, -'.vue'.length))
  expect(addresses.filter(address => !table.includes(`'${address}':`))).toEqual([])
})
