import type { Id } from '@/api/records'

/**
 * News outside the channels: from the menus of earlier versions, and from tourism topics. The two sources name cover and time
 * differently.
 */
export interface OlderNews {
  id: Id
  title: string
  /** Cover, a path of the main server. */
  path?: string
  front_cover?: string
  views?: number
  /** Already formatted for display. */
  update_time?: string
  create_time?: string
}

export interface OlderArticle extends Omit<OlderNews, 'id'> {
  publisher?: string
  /** Markup. */
  content: string
}
