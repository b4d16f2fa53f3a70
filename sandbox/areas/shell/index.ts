/*
 * Answers the app's start-up requests: its version, the welcome advert and the menus by name. It
 * also registers the older tab shell's menu and pictures, and tells how to open pages that need a
 * parent page or parameters. The control `version` writes to `offered`, and the next version
 * request reads it, so a switch takes effect without a restart.
 */
import type { VersionInfo, WelcomeInfo } from '@/api/records'
import { main, outside } from '../../addresses'
import type { Area } from '../../city/areas'
import type { City } from '../../city/city'
import { done, openToGuests } from '../../city/frame'
import { versionAfter } from '../../packages'
import { olderTabs, tabPictures } from './older'

/**
 * Shared by all requests, and changed only by the control `version`. At the start no newer version
 * is offered and the app keeps its colours.
 */
const offered = { newer: false, mourning: false }

/**
 * Without an offer the app gets its own version back and an empty text. With one, both platforms
 * get the version that `versionAfter` derives from the app's own.
 */
function versions({ appVersion }: City): VersionInfo {
  const newer = versionAfter(appVersion)
  const version = offered.newer ? newer : appVersion
  return {
    aversion: version,
    aurl: outside('phone/package'),
    iversion: version,
    iurl: outside('store/index.html'),
    content: offered.newer ? `Morvane ${newer} 已发布：打开更快，阅读更舒适。` : '',
    time: Math.floor(Date.now() / 1000),
    app_gray: offered.mourning ? 1 : 0,
    fm: main('static/radio.mp3'),
    live_stream: main('static/h5/page/live.html'),
  }
}

const advert: WelcomeInfo = { image: 'upload/adverts/autumn-tea.svg', url: outside('shop/index.html'), is_other: 1 }

export default {
  main: {
    // Older versions of the app send no fields, not even a signature.
    'home/Version/index': { needs: [], withoutSignature: true, answer: ({ city }) => versions(city) },
    'base/home/getWelcomeInfo': openToGuests([], () => done(advert)),
    'base/home/getApplicationByName': openToGuests(['applicationName'], ({ city, fields }) =>
      done(city.menus.filter(({ name }) => name === fields.applicationName)),
    ),
  },
  menus: { 底部: olderTabs },
  generatedFiles: tabPictures,
  openings: {
    '/pages/index/IndexMenu': {},
    '/hybrid/html/pages/index/index_menu': {},
    ...Object.fromEntries(
      ['bottom_tab', 'forum_publish', 'main_1'].map(part => [
        `/hybrid/html/pages/index/${part}`,
        { within: '/hybrid/html/pages/index/index_menu' },
      ]),
    ),
    '/hybrid/html/pages/index/index': { within: '/hybrid/html/pages/guide/guide' },
    '/hybrid/html/pages/my/my': { within: '/hybrid/html/pages/index/index_menu', tap: '我的' },
    '/pages/WebviewTemplate': { given: { param: { title: '澄湾茶舍', link: outside('shop/index.html') } } },
    '/pages/WebviewTemplateNoHeader': { given: { link: main('static/h5/page/live.html') } },
    '/pages/RechargeWebviewTemplate': { given: { param: { title: '澄湾茶舍', link: outside('shop/tea.html') } } },
  },
  controls: {
    /** `newer=1` offers a newer version; `gray=1` makes the app grey, for days of mourning. Omitted fields switch it off. */
    version({ fields }) {
      // Only the exact text "1" switches something on. Both flags are set on each call, so sending
      // just `gray=1` also withdraws an offered version.
      offered.newer = fields.newer === '1'
      offered.mourning = fields.gray === '1'
    },
  },
} satisfies Area
