/*
 * Checks how a link of the app's scheme becomes a target, and whether that target is opened,
 * stored for later or answered by going back. Storage is a `Map` and navigation is a pair of
 * spies, so each test reads the outcome from `store`, `back` and `jumpPage`. Being signed in is
 * just two store entries.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { handleDeepLink, targetOf } from './links'

/**
 * `vi.mock` factories run before the imports, so what they use has to be hoisted too.
 */
const { store, stack, back, jumpPage } = vi.hoisted(() => ({
  store: new Map<string, string>(),
  stack: { value: [] as string[] },
  back: vi.fn(),
  jumpPage: vi.fn(),
}))
vi.mock('@/platform/storage', () => ({
  read: (key: string) => store.get(key) ?? '',
  write: (key: string, text: string) => store.set(key, text),
  remove: (key: string) => store.delete(key),
}))
vi.mock('@/platform/pages', () => ({ stack, back }))
vi.mock('./targets', () => ({ jumpPage }))
vi.mock('../update', () => ({}))
vi.mock('@/settings', () => ({ baseUrl: 'https://city.test/platform/' }))

test.each([
  ['morvane://pages/electric/e_my/wallet?id=1&to=a%20b', '/pages/electric/e_my/wallet?id=1&to=a%20b'],
  ['morvane://https://b.test/a?to=morvane://pages/my/My', 'https://b.test/a?to=morvane://pages/my/My'],
  ['morvane://https//b.test/a', 'https://b.test/a'],
  ['morvane://pages/my/My?to=https://b.test', '/pages/my/My?to=https://b.test'],
  ['morvane://javascript:alert(1)', '/javascript:alert(1)'],
  ['morvane://', ''],
  ['https://b.test/pages/my/My', ''],
  ['', ''],
])('%s names %s', (link, target) => expect(targetOf(link)).toBe(target))

// `stack` isn't reset here: a test that depends on the open pages sets it itself.
beforeEach(() => {
  store.clear()
  back.mockClear()
  jumpPage.mockClear()
})
const signIn = () => store.set('jk_user_token', 'token').set('jk_user_id', '7')

// Type 0: a page of the main server, 1: an outside page.
test.each([
  ['/pages/my/My?a=1', undefined],
  ['https://city.test/platform/protocol.html', '0'],
  ['https://city.test.evil.test/platform/', '1'],
])('a link to %s that starts the app is stored with the type %s', (target, type) => {
  // The leftover '2' shows that a page's path removes the type and a web address overwrites it.
  signIn().set('forward_page_type', '2')
  handleDeepLink(`morvane://${target.replace(/^\//, '')}`, { hasStartedApp: true })
  expect([store.get('forward_page'), store.get('forward_page_type')]).toEqual([target, type])
  expect(jumpPage).not.toHaveBeenCalled()
})

// In the first link "authorize.html" stands only in the query, so it waits. The second is opened
// without replacing the stored one.
test('signed out, a link waits for sign-in, but a partner app that signs in with the account is answered at once', () => {
  handleDeepLink('morvane://pages/my/My?next=authorize.html')
  expect(jumpPage).not.toHaveBeenCalled()
  handleDeepLink('morvane://hybrid/html/pages/login/authorize.html?appId=7')
  expect(jumpPage).toHaveBeenCalledExactlyOnceWith('/hybrid/html/pages/login/authorize.html?appId=7')
  expect(store.get('forward_page')).toBe('/pages/my/My?next=authorize.html')
})

const recharge = '/pages/electric/e_my/reChange'

// With five pages and the recharge page at index 2, 5 - 1 - 2 = 2 pages are closed. On top
// already, it needs no step.
test.each([
  [['a', 'b', recharge, 'c', 'd'], [[2]], 0],
  [['a', recharge], [], 0],
  [['a', 'b'], [], 1],
])('with %j open, a payment app returns to the recharge page', (routes, steps, opened) => {
  signIn()
  stack.value = routes
  // `recharge` brings the second slash of the scheme.
  handleDeepLink(`morvane:/${recharge}`)
  expect(back.mock.calls).toEqual(steps)
  expect(jumpPage).toHaveBeenCalledTimes(opened)
  expect(store.has('forward_page')).toBe(false)
})
