import { fire } from '@/platform/events'
import { read } from '@/platform/storage'

/** Events of the older tab shell (`index/index_menu`), which some menus and links still open. */

declare module '@/platform/events' {
  interface AppEvents {
    /** Switches the older shell to a tab, as a tap on its tab bar does. */
    tabClick: { index: number | string }
    /** Another tab of the older shell has been selected. */
    tabchange: { index: number }
    /** Opens the older shell's menu for a new post. */
    showForumPublish: undefined
    /** Closes the older shell's menu for a new post. */
    hideForumPublish: undefined
    /** Asks the older tab bar to reload the number of unread messages. */
    refresHMessageCount: undefined
    /** Greets the resident with their unused coupons, on the older shell's first tab. */
    showPrompt: { nickname: string }
    /** Tells the forum that its tab has been selected. */
    showForum: undefined
    /** Starts a new post in the forum: 0 with pictures, 1 with a video. Without `isTopic` the writer chooses its topic. */
    publish: { type: number; isTopic: boolean }
    /** Scrolls the page of all services to a group. */
    pageScroll: { name: string }
  }
}

/** Whether a tab of the older shell loads at once. Preloaded tabs wait until they are opened, unless all have to reload. */
export const loadsAtOnce = ({ isPreload }: { isPreload?: number }) => isPreload !== 1 || read('page_reload') === '1'

/** Index of the forum's tab in the older shell. */
export const FORUM_TAB = 1

/** Switches the older shell to a tab. Does nothing while that shell isn't open. */
export const showOlderTab = (index: number | string) => fire('index/bottom_tab', 'tabClick', { index })
