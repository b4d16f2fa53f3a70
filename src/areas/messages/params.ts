import type { NoticeCategory } from './records'

declare module '@/platform/pages' {
  interface PageParams {
    /** `isPreload` 1: the page is created before its tab is selected, and waits with its data until then. */
    'message/index': { isPreload?: number }
    'message/msgset': { type: NoticeCategory }
    /** `type`: any text if another page embeds this one. That page then shows the title. */
    'my/message_list': { type?: string }
  }
}
