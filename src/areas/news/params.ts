import type { Id } from '@/api/records'
import type { Article } from './records'
import type { GovernmentEntry, InterviewItem, InterviewLine } from './government'
import type { ArticleParams } from './useArticle'

declare module '@/platform/pages' {
  interface PageParams {
    '/pages/microvideo/imagesComment': { articleId: Id; isCollect: number | string }
    '/pages/microvideo/imagesDetail': ArticleParams
    '/pages/microvideo/videoDetail': ArticleParams & { summary?: string; isSub?: number | string }
    '/pages/publish/CommentDetail': { commentId: Id; articleId: Id; isCollect: number | string }
    '/pages/publish/InterviewDetail': { param?: InterviewItem | string }
    '/pages/publish/InterviewRecord': { param?: InterviewLine[] | string | null }
    '/pages/publish/NewsDetail': {
      param?:
        | {
            globalId: Article['globalId']
            channelId: Article['channal_id']
            articleType: Article['articleType']
            /** 1: opened from a column's list. The page then shows the column in place of the source. */
            isSub?: number | string
          }
        | string
    }
    '/pages/publish/OpinionDetail': Partial<GovernmentEntry>
    '/pages/publish/Topic': {
      param?:
        | {
            channelId: number
            channelName: string
            /** Missing if an article opened the topic. */
            frontCover?: string
          }
        | string
    }
    '/pages/subscribe/columnHome': { channal_id: number }
    'news_list/column_list': { channalId: string }
    'news_list/detail': { detail_id: Id }
    /** `isRecommend` "true" shows the front page of the news in place of a channel. */
    'news_list/news_list_template': { channelId?: string; channelType?: string; isRecommend?: string }
    /** `type`: 1 for the columns that the resident follows, 0 for all. */
    'news_list/subscribe_list': { type: string }
    'news_list/tea_company': { detail_id: Id }
    /** `nickname` is the page's title. */
    'news_list/tea_company_index': { topicId: string; nickname?: string }
    'news_list/tea_detail': { detail_id: Id }
    'news_list/tourist_news_index': { topicId: string }
    'news_list/video_detail': { detail_id: Id }
    'news_list/video_list': { channalId: string }
  }
  interface PagePicks {
    /** What the page hands back. `type` 1: a range of days, like "2024-03-05,2024-03-08"; 2: a month. */
    'news_list/dateChoose': { type: 1 | 2; time: string }
  }
}
