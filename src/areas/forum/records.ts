import type { Id } from '@/api/records'

/** Most of the forum's pages belong to the main server. The app has only those for new posts and for the resident's own. */

/** One of the resident's posts or favourites. */
export interface ForumPost {
  article_id: Id
  /** The text of the post, possibly shortened. Emoji come as numeric HTML entities. */
  title?: string
  /** The picture of the post, a path of the main server. */
  path?: string
  /** 1: approved. */
  status?: number | string
  /** Already formatted for display. */
  update_time?: string
}

/** A comment that the resident has written, with the post or article that it belongs to. */
export interface UserComment extends ForumPost {
  content: string
}

declare module '@/platform/events' {
  interface AppEvents {
    /** A topic was picked in the forum's list of topics. */
    selectedTopic: { tagId: Id; tagName: string }
    /** Tells the forum to reload: a post was published or deleted. */
    pageRefresh: undefined
  }
}
