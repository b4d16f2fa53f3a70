import type { Id } from '@/api/records'

declare module '@/platform/pages' {
  interface PageParams {
    '/pages/publish/AudioNew': PageParams['forum/audio_new']
    '/pages/publish/VideoNew': PageParams['forum/small_video_new']
    'forum/audio_new': { type?: number | string }
    'forum/small_video_new': { publishType?: number | string; type?: number | string; isTopic?: string }
    'my/post-detail': { postId: Id }
  }
}
