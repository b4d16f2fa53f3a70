import type { ApiResponse, Id } from '@/api/records'

/** 0: articles, 1: topics, its child channels; 2: an outside page; 3: what the government and citizens say to each other. */
type ChannelType = 0 | 1 | 2 | 3

/** One node of the tree in which the city's news lives. */
export interface Channel {
  /** By it the news tab tells channels apart. */
  id: number
  /** What requests and pages call the channel by. */
  channal_id: number
  channal_name: string
  channal_type: ChannelType
  /** Address of the outside page. */
  channal_url?: string
  /** A path of the main server. */
  front_cover?: string
  create_time?: string
  articleFrom?: string
  /** On the columns that residents follow, 1: this one does. */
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
  /** Of a topic, the topic's own channel. */
  channal_id: number
  channal_name?: string
  /** Cover of the column that it stands in. */
  front_cover?: string
  articleType: ArticleType
  /** How a list draws it: see `shapeOf`. */
  showType?: number
  title: string
  articleFrom?: string
  publishTime?: string
  /** Complete addresses. */
  thumbnailsJson?: string[] | null
  extraJson?: Video | null
  /** The video, in the lists of columns. */
  content?: Video | null
  /** Where a link leads: an address, a page or a route. */
  href?: string
  summary?: string
}

/** A page of articles with the cursor of the next one. */
export interface ArticlePage extends ApiResponse<Article[]> {
  orderIndex?: number | string
}

/** An article as its own page shows it. */
export interface ArticleDetail {
  /** What all further requests call the article by. */
  article_id: Id
  title: string
  articleFrom?: string
  publish_time?: string
  read_num?: number
  likes: number
  /** 1: by who is signed in. */
  is_like: number
  is_collect: number
  /** Of a text its markup; of a video and of pictures a record or a list as JSON text. */
  content: string
  /** Address of the text read aloud. */
  audio?: string
  shareImg?: string
  summary?: string
  comment_list?: { count?: number }
}

/** What a reader says below an article. */
export interface Remark {
  headimgurl?: string
  nickname: string
  content: string
  update_time?: string
}

/** A comment on an article, or a reply below one. */
export interface Comment extends Remark {
  id: Id
  /** 1: written, or liked, by who is signed in. */
  is_me?: number
  is_liked?: number
  like: number
  update_time_text?: string
  /** How many replies there are. */
  comments?: number
  /** The replies that come with it, and how many there are in all. */
  sec_comments?: { count?: number; data?: Comment[] }
  /** The reply that this one answers; none for an answer to the comment itself. */
  rid?: Id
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
