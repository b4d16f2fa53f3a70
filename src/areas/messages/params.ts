import type { NoticeCategory } from './records'

declare module '@/platform/pages' {
  interface PageParams {
    'message/index': { isPreload?: number }
    'message/msgset': { type: NoticeCategory }
    'my/message_list': { type?: string }
  }
}
