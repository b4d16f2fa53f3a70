import type { Id } from '@/api/records'

/**
 * A row in a list of news outside the news tab. Rows of `news_list/index` have `path` and `update_time`, others `front_cover` and
 * mostly `create_time`. Times are already formatted for display.
 */
export interface PlainNews {
  id: Id
  title: string
  /** The cover, a path of the main server. */
  path?: string
  /** The cover, a path of the main server. */
  front_cover?: string
  views?: number
  update_time?: string
  create_time?: string
}

/** An article of such a list, as its own page shows it. */
export interface PlainArticle extends Omit<PlainNews, 'id'> {
  publisher?: string
  /** Markup. */
  content: string
}
