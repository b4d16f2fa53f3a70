/*
 * Checks how addresses are split, compared with a server and completed. The server's address is
 * tried with and without its final "/", since settings may have either form and the results must
 * be the same.
 */
import { expect, test } from 'vitest'
import { absolute, getUrlParam, isUnder, parseUrl } from './addresses'

test('each part of a query is split at its first "=" and not decoded', () => {
  // `y` has no "=", so it is left out, while `z` keeps its second "=" in the value.
  expect(parseUrl('p/q?x=1&y&z=2=3')).toEqual({ url: 'p/q', param: { x: '1', z: '2=3' } })
  expect(parseUrl('p/q')).toEqual({ url: 'p/q' })
  // The later `b` replaces the earlier one. Only the first "?" starts the query, so the next one
  // stays in the value.
  expect(getUrlParam('page?a=%20&b=b&b=b?c')).toEqual({ a: '%20', b: 'b?c' })
  expect(getUrlParam('page?')).toEqual({})
  expect(getUrlParam('page')).toBeNull()
})

const server = 'https://city.test/platform/'

test.each([
  ['https://city.test/platform/protocol.html?a=1', true],
  ['https://city.test/platform', true],
  ['HTTPS://CITY.test:443/other/../platform/a', true],
  ['https://city.test/platform/../admin', false],
  ['https://city.test/platform/%2e%2e/admin', false],
  ['https://city.test/platform-of-others/a', false],
  ['https://city.test.evil.test/platform/', false],
  ['https://city.test@evil.test/platform/', false],
  ['https://user@city.test/platform/', false],
  ['https://city.test:8443/platform/', false],
  ['http://city.test/platform/', false],
  ['javascript://city.test/platform/%0aalert(1)', false],
  ['/platform/a', false],
  ['', false],
])('%s belongs to the server: %s', (address, belongs) => {
  // Parsing resolves "..", also when written as "%2e%2e", and drops the default port 443 before
  // origins and folders are compared.
  expect(isUnder(address, server)).toBe(belongs)
  expect(isUnder(address, server.slice(0, -1))).toBe(belongs)
})

test.each([
  ['upload/a.png', 'https://city.test/platform/upload/a.png'],
  ['//upload/a.png', 'https://city.test/platform/upload/a.png'],
  ['share?to=http://b.test', 'https://city.test/platform/share?to=http://b.test'],
  ['http://b.test//a.png', 'http://b.test//a.png'],
  ['', ''],
  [1024, 'https://city.test/platform/1024'],
  [null, ''],
  [{ path: 'a.png' }, ''],
])('%s is at %s', (path, address) => {
  expect(absolute(path, server)).toBe(address)
  expect(absolute(path, server.slice(0, -1))).toBe(address)
})
