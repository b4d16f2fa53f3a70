import { fire } from '@/platform/events'
import { read } from '@/platform/storage'

/** Events of the older tab shell, which some menus and links still open. */

declare module '@/platform/events' {
  interface AppEvents {
    /** Switches to that tab, as a tap on its tab bar does. */
    tabClick: { index: number | string }
    /** Another tab has been selected. */
    tabchange: { index: number }
    /** Opens or closes the menu for a new post. */
    showForumPublish: undefined
    hideForumPublish: undefined
    /** Updates the number of unread messages on its tab bar. */
    refresHMessageCount: undefined
    /** Shows the greeting for new coupons on its first tab. */
    showPrompt: { nickname: string }
    /** Tells the forum that its tab has been selected. */
    showForum: undefined
    /** Starts a new post in the forum: 0 with pictures, 1 with a video. */
    publish: { type: number; isTopic: boolean }
    /** Scrolls the page of all services to a group. */
    pageScroll: { name: string }
  }
}

/** The shell creates its tabs in advance. They load when first shown, unless a full reload was requested. */
export const loadsAtOnce = ({ isPreload }: { isPreload?: number }) => isPreload !== 1 || read('page_reload') === '1'

export const FORUM = 1

/** Does nothing while the older shell isn't open. */
export const showOlderTab = (index: number | string) => fire('index/bottom_tab', 'tabClick', { index })
