import type { Area } from '../../city/areas'
import { profile } from './profile'
import { accountOf } from './residents'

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

export default {
  main: profile,
  pages: { 'static/h5/grid/index.html': { title: '网格员', text: '今日没有待办事项。' } },
  visits: {
    '/pages/my/ApplyDetail': { given: { param: enrollment } },
    '/pages/my/My': { within: '/pages/index/IndexMenu', tap: '我的' },
  },
  resident: accountOf,
} satisfies Area
