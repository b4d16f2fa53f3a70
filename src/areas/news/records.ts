import type { ApiResponse, Id } from '@/api/records'

/** 0: articles, 1: child channels as topics, 2: an outside page, 3: interviews and consultations of the government. */
type ChannelType = 0 | 1 | 2 | 3

/** A node in the tree of news channels. Those that residents can follow are called columns. */
export interface Channel {
  /** Only tells the channels of a list apart. */
  id: number
  /** The id for requests and page parameters. */
  channal_id: number
  channal_name: string
  channal_type: ChannelType
  /** Address of the outside page. */
  channal_url?: string
  /** A path of the main server. */
  front_cover?: string
  create_time?: string
  articleFrom?: string
  /** 1: the resident follows this column. */
  subscriber_flag?: number | string
}

/** 10: text, 20: link, 30: pictures, 40: video, 60: topic, 70: live. */
export type ArticleType = 10 | 20 | 30 | 40 | 60 | 70

export interface Video {
  url?: string
  imageUrl?: string
}

/** An article as lists show it. */
export interface Article {
  globalId: Id
  /** For a topic, the topic's own channel. */
  channal_id: number
  channal_name?: string
  /** Cover of the article's column. */
  front_cover?: string
  articleType: ArticleType
  /** Layout in lists. 0: no picture; 40, 50, 110: a large one; 80, 90: a row of them; others: one at the side. */
  showType?: number
  title: string
  articleFrom?: string
  publishTime?: string
  /** Complete addresses. */
  thumbnailsJson?: string[] | null
  extraJson?: Video | null
  /** The article's video in lists of columns. Other lists have it in `extraJson`. */
  content?: Video | null
  /** Target of a link: a web address, a hybrid page or a route. */
  href?: string
  summary?: string
}

export interface ArticlePage extends ApiResponse<Article[]> {
  /** Cursor of the next page. */
  orderIndex?: number | string
}

/** An article as its own page shows it. */
export interface ArticleDetail {
  /** The id for all further requests about the article. */
  article_id: Id
  title: string
  articleFrom?: string
  publish_time?: string
  read_num?: number
  likes: number
  /** 1: liked by the resident. */
  is_like: number
  /** 1: one of the resident's favourites. */
  is_collect: number
  /** HTML of a text article; JSON of a video or of pictures. */
  content: string
  /** Address of a recording of the text. */
  audio?: string
  shareImg?: string
  summary?: string
  comment_list?: { count?: number }
}

/** A reader's comment without likes and replies. */
export interface PlainComment {
  headimgurl?: string
  nickname: string
  content: string
  update_time?: string
}

/** A comment on an article, or a reply below one. */
export interface Comment extends PlainComment {
  id: Id
  /** 1: written by the resident. */
  is_me?: number
  /** 1: liked by the resident. */
  is_liked?: number
  like: number
  update_time_text?: string
  /** Number of replies. */
  comments?: number
  /** The first replies, and the number of all. */
  sec_comments?: { count?: number; data?: Comment[] }
  /** Id of the reply that this reply answers. Missing if it answers the comment itself. */
  rid?: Id
  /** Author of that reply. */
  reply?: { nickname?: string }
}

export interface FavouriteItem {
  id: Id
  title: string
  update_time: string
  articleType: ArticleType
  globalId: string
  channal_id: Id
  /** Address of a link. */
  href?: string
}
