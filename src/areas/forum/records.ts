import type { Id } from '@/api/records'

/** The forum's pages are the main server's own. These are the app's: for starting a post, and for one's own. */

/** One of the resident's own posts, or of those that they keep. */
export interface ForumPost {
  article_id: Id
  /** What it says, or how it begins; an emoji comes as its number. */
  title?: string
  /** Its picture, a path of the main server. */
  path?: string
  /** 1: approved. */
  status?: number | string
  /** To be shown as it comes. */
  update_time?: string
}

/** What the resident has said about a post or a piece of news, with what that shows of itself. */
export interface UserComment extends ForumPost {
  content: string
}

declare module '@/platform/events' {
  interface AppEvents {
    /** From the forum's list of topics, to the page that has opened it. */
    selectedTopic: { tagId: Id; tagName: string }
    /** To the forum: a post has come or gone. */
    pageRefresh: undefined
  }
}
