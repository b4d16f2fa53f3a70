import { fire } from '@/platform/events'
import { read } from '@/platform/storage'

/** The older shell, a second frame around the same city: what its pages and others tell one another. */

declare module '@/platform/events' {
  interface AppEvents {
    /** To its bar: as a tap on that tab. */
    tabClick: { index: number | string }
    /** To the shell: another tab shows. */
    tabchange: { index: number }
    /** To the shell: somebody wants to post, or no longer. */
    showForumPublish: undefined
    hideForumPublish: undefined
    /** To its bar: counts the unread messages at once. */
    refresHMessageCount: undefined
    /** To its first tab: greets who has coupons to spend. */
    showPrompt: { nickname: string }
    /** To the forum: its tab has been chosen. */
    showForum: undefined
    /** To the forum: starts a post with pictures (0) or a video (1). */
    publish: { type: number; isTopic: boolean }
    /** To the page of all services: scrolls to a group. */
    pageScroll: { name: string }
  }
}

/** The shell makes its tabs in advance: they load once they are shown, unless it has been told to load all anew. */
export const loadsAtOnce = ({ isPreload }: { isPreload?: number }) => isPreload !== 1 || read('page_reload') === '1'

export const FORUM = 1

/** Where it isn't open, nothing happens. */
export const showOlderTab = (index: number | string) => fire('index/bottom_tab', 'tabClick', { index })
