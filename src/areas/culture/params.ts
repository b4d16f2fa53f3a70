import type { CultureActivity } from './records'

declare module '@/platform/pages' {
  interface PageParams {
    'literary/activity_detail': { detail_id: number | string }
    'literary/activity_forecast': { type_id?: number | string }
    'literary/activity_info': { tag_id: number | string }
    'literary/apply_index': {
      this_id: CultureActivity['id']
      name: string
      path?: string
    }
    'literary/detail': { detailId: number | string; detailType?: string }
    'literary/forecast_detail': { detail_id: number | string }
    'literary/news_detail': { detail_id: number | string }
    'literary/video_detail': { detail_id: number | string }
  }
}
