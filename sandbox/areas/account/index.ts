import type { Area } from '../../city/areas'
import { heyin, mubai, nuanzhou } from '../../city/residents'
import { certification } from './certification'
import { phones } from './phones'
import { profile } from './profile'
import { accountOf } from './residents'
import { review } from './review'

const enrollment = {
  shopName: '城市少年宫',
  frontCover: 'goods/vase.svg',
  projectName: '暑期陶艺班',
  projectPrice: '260.00',
  productCount: 1,
  userName: '苏小满',
  idCard: '860181201607140025',
  mobile: '13800000001',
  payFee: 1,
}

const visitedBy = (as: string, pages: string[], given = {}) =>
  Object.fromEntries(pages.map(page => [`/hybrid/html/pages/${page}`, { as, given }]))

export default {
  main: { ...profile, ...phones, ...certification },
  controls: { review },
  pages: { 'static/h5/grid/index.html': { title: '网格员', text: '今日没有待办事项。' } },
  visits: {
    ...visitedBy(mubai, ['my/user-4-1']),
    ...visitedBy('13800000002', ['my/user-4', 'realname_certification/certification']),
    ...visitedBy(nuanzhou, ['my/user-9', 'my/user-9-1']),
    ...visitedBy(heyin, ['my/modify-mobile-index', 'my/modify-mobile-1'], { mobile: heyin }),
    ...visitedBy(nuanzhou, ['my/modify-mobile-result', 'my/modify-mobile-detail'], {
      mobile: nuanzhou,
      status: -1,
      type: 'error',
    }),
    '/pages/my/ApplyDetail': { given: { param: enrollment } },
    '/pages/my/My': { within: '/pages/index/IndexMenu', tap: '我的' },
  },
  resident: accountOf,
} satisfies Area
