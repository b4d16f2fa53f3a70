/*
 * Joins the parts of the services area into one object: endpoints, pages, menus, generated files,
 * outside sites and openings. The endpoints written here read the services from the city's menus,
 * where the entries have ids. A resident's own list is state on the resident: `resident` fills it
 * at the start, `editCustom` replaces it and `customApplication` turns its ids back into entries.
 */
import type { MenuEntry } from '@/api/records'
import { outside } from '../../addresses'
import type { Area } from '../../city/areas'
import type { City } from '../../city/city'
import { done, openToGuests, signedIn } from '../../city/frame'
import { heyin, nuanzhou } from '../../city/residents'
import { government } from './government'
import { bannerPictures, banners } from './banners'
import { carShare } from './carShare'
import { companyEndpoints, directoryOpenings } from './companies'
import { grid as powerCompany } from './grid'
import { groupNames, icons, menus } from './groups'
import { partners } from './partners'
import { searchEndpoints, searchOpenings } from './search'
import { publicToilets, toiletPictures } from './toilets'
import { travel } from './travel'
import { cityArticle, guidePages, travelOpenings } from './visitors'

/**
 * Merges a field into the interface of another module, so that this area can keep its own data on
 * a resident. The function `resident` at the end supplies the value.
 */
declare module '../../city/residents' {
  interface Resident {
    /** Ids of the services in the resident's own list. */
    services: string[]
  }
}

/**
 * `menus` is the city's here, not the import of the same name, whose entries have no ids. The
 * filter drops menus that aren't groups, such as 首页, which would repeat services.
 */
const groupsOf = ({ menus }: City) => menus.filter(({ name }) => groupNames.includes(name))
const servicesOf = (city: City) => groupsOf(city).flatMap(({ application }) => application)

/** Converts a menu entry to one of the list of all services, where two fields have other names. */
const serviceFrom = ({ img, ...entry }: MenuEntry) => ({ ...entry, icon: img, title: entry.name })

/** The groups' `show_number`: how many services the page `index/main_1` shows. With 3 it shows all, the last one large. */
const showNumbers: Record<string, number> = { 便民缴费: 8, 政务办事: 6, 文化旅游: 3 }

/** Names of the services in the residents' own lists. */
const ownServices: Record<string, string[]> = {
  [heyin]: ['水费', '智慧停车', '城市书房', '消息免打扰'],
  [nuanzhou]: ['智慧养老', '实时公交'],
}

/**
 * The order of the spreads matters where two parts have the same key, because the later one wins.
 * In `getApplicationNew`, a group without an entry in `showNumbers` gets an undefined
 * `show_number`, which JSON leaves out.
 */
export default {
  main: {
    ...carShare,
    ...companyEndpoints,
    ...searchEndpoints,
    ...publicToilets,
    'base/banner/getbanner': openToGuests([], () => done(banners)),
    'base/home/getApplicationNew': openToGuests(['user_id'], ({ city }) =>
      done(groupsOf(city).map(group => ({ ...group, show_number: showNumbers[group.name] }))),
    ),
    'base/home/getAllApplication': openToGuests([], ({ city }) =>
      done(groupsOf(city).map(group => ({ ...group, application: group.application.map(serviceFrom) }))),
    ),
    'base/home/customApplication': signedIn([], ({ city, resident }) => {
      // Keyed by strings, because the ids in a resident's list are strings while those of entries
      // may be numbers; a Map would not match '7' with 7.
      const services = new Map(servicesOf(city).map(entry => [String(entry.id), serviceFrom(entry)]))
      // Going through the resident's ids, not through the services, keeps the order that the
      // resident chose. An unknown id would put undefined in the list, which is why `editCustom`
      // filters before it saves.
      return done(undefined, { list: resident.services.map(id => services.get(id)) })
    }),
    ...government.main,
    'base/home/editCustom': signedIn(['app_string'], ({ city, resident, fields }) => {
      const allIds = servicesOf(city).map(({ id }) => String(id))
      // Replaces the whole list. Unknown ids are dropped without an error, while the order and any
      // repeated ids stay as sent. An empty `app_string` splits into one empty string, which is no
      // id, so the list becomes empty.
      resident.services = fields.app_string.split(',').filter(id => allIds.includes(id))
      return done()
    }),
  },
  pages: {
    'static/h5/page/activity/lottery_draw.html': {
      title: '幸运大抽奖',
      text: `<p id="prize" role="status">每人每天可以抽一次。</p>
        <button style="font: inherit; padding: 10px 40px; color: #fff; background: #e22519; border: 0; border-radius: 22px" onclick="prize.textContent = '恭喜！您抽中了澄湾茶舍的一壶桂花红茶。'; this.disabled = true">抽奖</button>`,
    },
    ...guidePages,
    'static/h5/page/affairs.html': { title: '我的办件', text: '居住证签注：材料已收到，预计三个工作日内办结。' },
    'static/h5/page/open.html': { title: '政务公开', text: '关于延长老城区步行街夜间公交的通知，已征求市民意见三百二十一条。' },
    ...government.pages,
  },
  menus,
  generatedFiles: { ...icons, ...bannerPictures, ...toiletPictures },
  outside: { ...partners, ...cityArticle, ...powerCompany, ...travel },
  openings: {
    '/hybrid/html/pages/executive_housekeeper/vaccine_name_company': { given: { vaccineName: '' } },
    ...travelOpenings,
    '/hybrid/html/pages/executive_housekeeper/zone_detail': { given: { value: '2' } },
    ...directoryOpenings,
    ...searchOpenings,
    '/hybrid/html/pages/city/live': { given: { uid: '1' } },
    '/hybrid/html/pages/activity/activity_main': { given: { detail_id: '1' } },
    '/pages/cloud_services/Index': { within: '/pages/index/IndexMenu', tap: '政服务' },
    ...government.openings,
    '/hybrid/html/pages/index/entire': { given: { name: '交通出行' } },
    '/hybrid/html/pages/life_housekeeper/detail': {
      given: { title: '电费查询', link: outside('grid/index.html'), isStorage: 'pay_df' },
    },
    '/hybrid/html/pages/executive_housekeeper/map': { given: { address: '云杉路18号' } },
    '/hybrid/html/pages/executive_housekeeper/exposure': { given: { title: '青禾共享汽车', link: outside('car/') } },
    '/hybrid/html/pages/executive_housekeeper/jump_header': { given: { title: '幸运大抽奖', dataHref: outside('lottery/') } },
  },
  // Translates names to ids, which is possible only once the city's menus exist. A resident whose
  // `like` isn't in `ownServices` starts with an empty list. A name that no service has makes
  // `find` return undefined and throws here.
  resident: ({ like }, city) => ({
    services: (ownServices[like] ?? []).map(name => String(servicesOf(city).find(entry => entry.name === name)!.id)),
  }),
} satisfies Area
