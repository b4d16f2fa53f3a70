/*
 * Runs openTarget and openEntry against replaced neighbours and checks what they open. Page
 * openings, sign-in and the update tip all write to the list opened, which the tests compare with
 * an expected list, so a surplus opening fails too. The session comes from store, which is filled
 * again before each test. The openers, the address parsing and the lists of reserved pages stay
 * real, so a case covers the way from the raw address to the final route.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { configure, type PhoneSettings } from '@/platform/settings'
import type { MenuEntry } from '../records'
import { ELECTRICITY_BILL, openEntry, openTarget, type OpenerRules, type Target } from './targets'

/**
 * Vitest runs the mock factories before the imports of this module, so the objects they share must
 * be created by vi.hoisted to exist by then.
 */
const { opened, store } = vi.hoisted(() => ({ opened: [] as unknown[], store: {} as Record<string, string> }))
vi.mock('@/platform/pages', async () => {
  const { PhoneError } = await import('@/platform/errors')
  const { hybridPage } = await import('@/platform/navigation/findView')
  const open = async (route: string, params?: object) => {
    // Stands for a page that the installed version lacks. The rejection makes openTarget try
    // oldHref, or report the fault, which is recorded as 'update'.
    if (route.startsWith('/pages/none')) throw new PhoneError('missing')
    opened.push(params ? [route, params] : route)
  }
  return { open, openOrGoHome: open, hybridPage }
})
vi.mock('@/platform/dialogs', () => ({
  showAlert: (text: string) => opened.push(text),
  withIndicator: (work: unknown) => work,
}))
vi.mock('@/settings', () => ({ baseUrl: 'https://city.test/platform/', sandbox: 'http://sandbox.test/phone/' }))
vi.mock('../server', () => ({ stored: (key: string) => store[key] }))
vi.mock('./signIn', () => ({ openSignIn: () => opened.push('sign-in') }))
// No test sets jk_certification, so this check fails for a target whose certificate is 1.
vi.mock('./gates', () => ({ checkTrueNameIdentify: async () => store.jk_certification === '1', checkCertificate: vi.fn() }))
vi.mock('../update', () => ({ showUpdateTip: () => opened.push('update') }))

const page = '/hybrid/html/pages/my/user-2'
const reserved = '/hybrid/html/pages/wallet/wallet_set_password'
const detail = '/hybrid/html/pages/index/tourist'
const views = { [page]: {}, [reserved]: {}, [detail]: {} }
configure({ views } as unknown as PhoneSettings)
beforeEach(() => {
  // The list is emptied in place because the mocks hold this same array.
  opened.length = 0
  // Brings back the user id that the signed-out test deletes. The "+" in the token shows that it
  // is encoded: it must arrive as a%2Bb.
  Object.assign(store, { jk_user_token: 'a+b', jk_user_id: '7' })
})

const HOST = '/pages/WebviewTemplateNoHeader'
const OUTSIDE = '/pages/WebviewTemplate'
const city = 'https://city.test/platform/a.html'
const outside = 'https://b.test/a'

/**
 * Each row holds a target, the expected record and optional rules. From outside, the query of the
 * detail page shrinks from title=A&topicId=7 to topicId=7, because openToLinks allows only the
 * latter. The session goes to the very end: "#/b?c=1" already has a "?", so "&token=" follows it,
 * while a plain address gets "?token=".
 */
const cases: [Target, unknown[], OpenerRules?][] = [
  [{ href: '' }, []],
  [{ href: '/pages/my/My?a=1' }, ['/pages/my/My?a=1']],
  [{ href: '../../pages/my/user-2.html?id=%20&x' }, [[HOST, { link: `${page}?id=%20&x` }]]],
  [{ href: 'my/../../../pages/my/My.html' }, ['update']],
  [{ href: 'pages/../../../my/user-2.html' }, ['update']],
  [{ href: 'javascript:alert(1)//.html' }, ['update']],
  [{ href: `${reserved}.html` }, [[HOST, { link: reserved }]]],
  [{ href: `${reserved}.html` }, ['update'], { fromOutside: true }],
  [{ href: 'pages/my/../wallet/wallet_set_password.html' }, ['update'], { fromOutside: true }],
  [{ href: `${HOST}?link=${reserved}` }, ['update'], { fromOutside: true }],
  [{ href: `${detail}.html?title=A&topicId=7` }, [[HOST, { link: `${detail}?title=A&topicId=7` }]]],
  [{ href: `${page}.html?type=publish` }, [[HOST, { link: page }]], { fromOutside: true }],
  [{ href: `${detail}.html?title=A&topicId=7` }, [[HOST, { link: `${detail}?topicId=7` }]], { fromOutside: true }],
  [{ href: '/pages/none', oldHref: 'pages/none.html' }, ['update']],
  [{ href: 'pages/none.html', oldHref: outside, title: 'A' }, [[OUTSIDE, { param: { title: 'A', link: outside } }]]],
  [{ href: city, isThirdParty: 0, tokenFlag: '1' }, [[HOST, { link: `${city}?token=a%2Bb` }]]],
  [{ href: `${city}#/b?c=1`, isThirdParty: '0', tokenFlag: 1 }, [[HOST, { link: `${city}#/b?c=1&token=a%2Bb` }]]],
  [{ href: ` ${city}\n`, isThirdParty: 0 }, [[HOST, { link: city }]]],
  [{ href: 'HTTP://b.test/a' }, [[OUTSIDE, { param: { link: 'HTTP://b.test/a' } }]]],
  [{ href: outside, isThirdParty: '', tokenFlag: 1, storage: 'k' }, [[OUTSIDE, { param: { link: outside, isStorage: 'k' } }]]],
]
test.each(cases)('%j opens %j', async (target, expected, rules) => {
  await openTarget(target, rules)
  expect(opened).toEqual(expected)
})

test('a page for certified users stays closed to others', async () => {
  await openTarget({ href: outside, certificate: '1' })
  expect(opened).toEqual([])
  await openTarget({ href: '/pages/none', oldHref: '/pages/my/My', certificate: 0 })
  expect(opened).toEqual(['/pages/my/My'])
})

test('signed out, a web page that needs the session leads to sign-in; from a menu every page does', async () => {
  // The token stays in the store, so this also shows that one of the two values alone is no
  // session.
  delete store.jk_user_id
  // The user isn't certified either, yet sign-in opens: the session is checked before the
  // certificate.
  await openTarget({ href: city, tokenFlag: 1, certificate: 1 })
  await openTarget({ href: '/pages/my/My', tokenFlag: 1 })
  await openEntry({ newPath: '/pages/my/My', token: 1, certificate: 1 })
  expect(opened).toEqual(['sign-in', '/pages/my/My', 'sign-in'])
})

/**
 * A menu sends three fields, in the order in which withSession builds them, where other sources
 * send the token alone.
 */
const session = 'token=a%2Bb&user_token=a%2Bb&user_id=7'
const billPage = 'https://electricity.test/bill'

test.each<[Partial<MenuEntry>, unknown[]]>([
  [{ newPath: outside, token: '1', name: 'A' }, [[OUTSIDE, { param: { title: 'A', link: `${outside}?${session}` } }]]],
  [{ newPath: `${city}#/b?c`, token: 1, is_other: 0, pathId: 'p' }, [[HOST, { link: `${city}#/b?c&${session}`, pathId: 'p' }]]],
  [{ newPath: 'http://b.test/a', token: 1 }, [[OUTSIDE, { param: { link: 'http://b.test/a' } }]]],
  [{ newPath: 'http://sandbox.test/a', token: 1 }, [[OUTSIDE, { param: { link: `http://sandbox.test/a?${session}` } }]]],
  [{ newPath: '/pages/my/My?from=http://b.test' }, ['/pages/my/My?from=http://b.test']],
  [{ newPath: 'pages/none.html', path: ` ${city}\n`, token: 1, is_other: '0' }, [[HOST, { link: `${city}?${session}` }]]],
  [{ newPath: outside, name: 'A', is_other: 0 }, [[OUTSIDE, { param: { title: 'A', link: outside } }]]],
  [
    { newPath: billPage, key: ELECTRICITY_BILL, token: 1, is_other: 0 },
    [[OUTSIDE, { param: { link: billPage, isStorage: ELECTRICITY_BILL } }]],
  ],
  [{ newPath: null as never, permission: null as never }, []],
])('from a menu %j opens %j', async (entry, expected) => {
  await openEntry(entry)
  // Entries pass absent fields on as empty texts, such as a title of '', which toEqual would
  // reject. Here a row names just the fields that matter to it.
  expect(opened).toMatchObject(expected)
  expect(opened).toHaveLength(expected.length)
})
