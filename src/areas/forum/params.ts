import type { Id } from '@/api/records'

declare module '@/platform/pages' {
  interface PageParams {
    '/pages/publish/AudioNew': PageParams['forum/audio_new']
    '/pages/publish/VideoNew': PageParams['forum/small_video_new']
    /** `type`: the id of a topic. */
    'forum/audio_new': { type?: number | string }
    /** `publishType`: 1 for a video from the album, 2 from the camera. `type`: the id of a topic, which `isTopic` makes final. */
    'forum/small_video_new': { publishType?: number | string; type?: number | string; isTopic?: string }
    'my/post-detail': { postId: Id }
  }
}
