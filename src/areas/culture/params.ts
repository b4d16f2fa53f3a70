import type { Id } from '@/api/records'
import type { CultureActivity } from './records'

declare module '@/platform/pages' {
  interface PageParams {
    'literary/activity_detail': { detail_id: Id }
    'literary/activity_forecast': { type_id?: Id }
    /** `tag_id` is the activity's id. */
    'literary/activity_info': { tag_id: Id }
    'literary/apply_index': {
      this_id: CultureActivity['id']
      name: string
      /** The cover picture. */
      path?: string
    }
    /** `detailType`: "venue" for a troupe, "gym" for an association. */
    'literary/detail': { detailId: Id; detailType?: string }
    'literary/forecast_detail': { detail_id: Id }
    'literary/news_detail': { detail_id: Id }
    'literary/video_detail': { detail_id: Id }
  }
}
