import type { Id } from '@/api/records'

/**
 * News of the city beside its channels: what the menus of earlier versions lead to, and what tourism topics tell. The two call
 * cover and time by different names.
 */
export interface OlderNews {
  id: Id
  title: string
  /** Cover, a path of the main server. */
  path?: string
  front_cover?: string
  views?: number
  /** To be shown as it comes. */
  update_time?: string
  create_time?: string
}

/** The same on a page of its own. */
export interface OlderArticle extends Omit<OlderNews, 'id'> {
  publisher?: string
  /** Markup. */
  content: string
}
