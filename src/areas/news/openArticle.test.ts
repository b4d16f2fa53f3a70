/*
 * Checks which opener an article or advert ends up at, and with which arguments. The opener
 * modules are mocked by recorders that write to one shared list, `opened`, so that each test
 * compares the whole list with what it expects. An empty list therefore means that nothing was
 * opened and no message was shown.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { handleAd, showNewsDetail } from './openArticle'
import type { Article } from './records'

/**
 * Vitest moves `vi.mock` calls above the imports, so what their factories use has to be created in
 * `vi.hoisted`.
 */
const { opened, recordAs } = vi.hoisted(() => {
  const opened: unknown[] = []
  // Name and arguments are pushed flat, so two calls in a row give `[name, ...args, name,
  // ...args]`. The recorder is async because `openOwnPage` calls `.catch` on what `openLocal`
  // returns.
  const recordAs =
    (name: string) =>
    async (...args: unknown[]) =>
      void opened.push(name, ...args)
  return { opened, recordAs }
})
vi.mock('@/settings', () => ({ baseUrl: 'https://city.test/platform/', livePlatform: 'https://live.test/rooms/' }))
vi.mock('@/api/opening/openers', () => ({
  openRoute: recordAs('route'),
  openHosted: recordAs('hosted'),
  showOpenFault: recordAs('missing'),
}))
vi.mock('@/api/opening/targets', () => ({ openLocal: recordAs('local'), openOutsidePage: recordAs('outside') }))
// The `&` in the token proves the encoding: it has to arrive as `a%26b`, or it would start another
// parameter.
vi.mock('@/api/requests', () => ({ hybrid: { get: async () => ({ guangdian_user_token: 'a&b' }) } }))
vi.mock('@/platform/dialogs', () => ({
  withIndicator: (work: unknown) => work,
  showAlert: recordAs('told'),
  toast: recordAs('told'),
}))
vi.mock('@/platform/media/sound', () => ({ sharedPlayer: { pause: () => {} } }))
// An address with `pages/none` counts as no hybrid page, which sends the link on to `openLocal`
// unchanged despite its `showHead=1`.
vi.mock('@/platform/pages', () => ({
  frontSignal: () => undefined,
  hybridPage: (address: string) => (address.includes('pages/none') ? undefined : address),
}))
// Empties the array in place, because the recorders keep a reference to this very array.
beforeEach(() => void (opened.length = 0))

const article = {
  globalId: 'g',
  channal_id: 7,
  channal_name: '茶',
  title: 'A&B #1',
  summary: '50% off',
  thumbnailsJson: ['p', 'q'],
}
/**
 * `shareImg` is the first of the article's thumbnails; `more` overrides it for adverts, which are
 * opened without thumbnails.
 */
const outside = (link: string, more = {}) => [
  'outside',
  { title: article.title, link, showClose: false, showBackText: false, shareImg: 'p', ...more },
]
const mallHome = 'https://city.test/platform/mall/mall_home?a=1'

const cases: [Partial<Article>, unknown[]][] = [
  [{ articleType: 10 }, ['route', '/pages/publish/NewsDetail', { param: { globalId: 'g', channelId: 7, articleType: 10 } }]],
  [
    { articleType: 40 },
    ['route', '/pages/microvideo/videoDetail', { globalId: 'g', channalId: 7, articleType: 40, summary: '50% off' }],
  ],
  [{ articleType: 60 }, ['route', '/pages/publish/Topic', { param: { channelId: 7, channelName: '茶' } }]],
  // 70: a live broadcast.
  [{ articleType: 70, href: 'https://a.test' }, []],
  [{ articleType: 20 }, []],
  [{ articleType: 20, href: mallHome }, ['hosted', mallHome]],
  [{ articleType: 20, href: 'https://a.test/?to=mall/mall_home' }, outside('https://a.test/?to=mall/mall_home')],
  [{ articleType: 20, href: 'https://live.test/rooms/3' }, outside('https://live.test/rooms/3?token=a%26b')],
  [{ articleType: 20, href: 'https://live.test/rooms/?id=3' }, outside('https://live.test/rooms/?id=3&token=a%26b')],
  [{ articleType: 20, href: 'https://a.test/https://live.test/rooms/3' }, outside('https://a.test/https://live.test/rooms/3')],
  [{ articleType: 20, href: '/pages/my/My?a=1' }, ['local', '/pages/my/My?a=1']],
  [{ articleType: 20, href: 'x/pages/none.html?showHead=1' }, ['local', 'x/pages/none.html?showHead=1']],
  [
    { articleType: 20, href: 'x/pages/my/fund.html?showHead=1&id=3' },
    [
      'route',
      '/pages/WebviewTemplate',
      {
        param: {
          title: article.title,
          link: '/hybrid/html/pages/my/fund.html?showHead=1&id=3',
          showClose: false,
          showBackText: false,
        },
        extras: { showHead: '1', id: '3' },
      },
    ],
  ],
]
test.each(cases)('%j opens %j', async (fields, expected) => {
  // The wait matters for live links, which open only after the token request.
  await showNewsDetail({ ...article, ...fields } as Article)
  expect(opened).toEqual(expected)
})

test('an advert opens its link, whatever its type; "Pictorn" shows the forum', async () => {
  const showForum = vi.fn()
  const advert = (fields: Partial<Article>) => handleAd({ ...article, ...fields } as Article, showForum)
  await advert({ articleType: 10, href: '/pages/my/Collection' })
  await advert({ articleType: 20, href: 'https://live.test/rooms/3' })
  // Without `href` nothing opens, so the list below ends after two calls.
  await advert({ articleType: 10 })
  expect(opened).toEqual(['local', '/pages/my/Collection', ...outside('https://live.test/rooms/3', { shareImg: undefined })])
  await advert({ title: 'Pictorn', href: 'https://a.test' })
  expect(showForum).toHaveBeenCalledOnce()
})
