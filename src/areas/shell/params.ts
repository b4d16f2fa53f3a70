import type { AdvertTarget } from './arrival'
import type { WebviewParam } from '@/api/records'

declare module '@/platform/pages' {
  interface PageParams {
    '/pages/RechargeWebviewTemplate': { param?: { title: string; link: string; showClose?: boolean } | string }
    '/pages/WebviewTemplate': { param?: WebviewParam | string; link?: string; extras?: object | string }
    /** `pathId`: name of the service, if its page needs special treatment. */
    '/pages/WebviewTemplateNoHeader': { link: string; extras?: object | string; pathId?: string }
    /** What the splash advert opens, if it was tapped. */
    '/pages/index/IndexMenu': AdvertTarget
    /** Icons of the tabs: normal and selected. */
    'index/bottom_tab': { navNormalMap?: string[]; navSelectedMap?: string[] }
    /** With a `nickname` the page greets the resident, if they have unused coupons. */
    'index/index_menu': AdvertTarget & { nickname?: string }
  }
}
