import type { Arrival } from './arrival'
import type { WebviewParam } from '@/api/records'

declare module '@/platform/pages' {
  interface PageParams {
    '/pages/RechargeWebviewTemplate': { param?: { title: string; link: string; showClose?: boolean } | string }
    '/pages/WebviewTemplate': { param?: WebviewParam | string; link?: string; extras?: object | string }
    '/pages/WebviewTemplateNoHeader': { link: string; extras?: object | string; pathId?: string }
    '/pages/index/IndexMenu': Arrival
    /** Pictures of the tabs, as they rest and as they show. */
    'index/bottom_tab': { navNormalMap?: string[]; navSelectedMap?: string[] }
    'index/index_menu': Arrival & { nickname?: string }
  }
}
