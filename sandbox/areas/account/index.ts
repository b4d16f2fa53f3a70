import type { Area } from '../../city/areas'
import { profile } from './profile'
import { accountOf } from './residents'

export default {
  main: profile,
  pages: { 'static/h5/grid/index.html': { title: '网格员', text: '今日没有待办事项。' } },
  resident: accountOf,
} satisfies Area
