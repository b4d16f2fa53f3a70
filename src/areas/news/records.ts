/** 10: article, 20: link, 30: pictures, 40: video. */
export type ArticleType = 10 | 20 | 30 | 40

export interface FavouriteItem {
  id: number | string
  title: string
  update_time: string
  articleType: ArticleType
  globalId: string
  channal_id: number | string
  /** Address of a link. */
  href?: string
}
