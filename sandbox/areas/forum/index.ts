/*
 * Assembles the forum area: endpoints for the app and for the web pages, the pages themselves, a
 * video control and the arguments for opening single pages. `initialPosts` supplies a new
 * resident's part of the state, while the posts live in one list that residents share.
 */
import { main } from '../../addresses'
import type { Area } from '../../city/areas'
import { ownEndpoints } from './own'
import { forumEndpoints, forumPages } from './pages'
import { initialPosts } from './posts'
import { publishing, refuseVideos, videoCompany } from './publishing'

/**
 * Extends the city's `Resident` by declaration merging, so endpoints can read the favourites
 * without a cast. A Set keeps collecting twice from counting twice.
 */
declare module '../../city/residents' {
  interface Resident {
    /** Ids of the forum's posts that the resident has collected. */
    collectedPosts: Set<number>
  }
}

/**
 * In `main`, a later spread replaces an earlier one where paths coincide.
 */
export default {
  main: { ...publishing, ...ownEndpoints, ...forumEndpoints },
  pages: forumPages,
  outside: videoCompany,
  controls: { videos: refuseVideos },
  openings: {
    // `type`: the id of a topic. `publishType` 1: a video from the album.
    '/pages/publish/AudioNew': { given: { type: 3 } },
    '/pages/publish/VideoNew': { given: { publishType: 1 } },
    '/hybrid/html/pages/forum/audio_new': { within: '/pages/publish/AudioNew', given: { type: 3 } },
    '/hybrid/html/pages/forum/small_video_new': { within: '/pages/publish/VideoNew', given: { publishType: 1 } },
    '/hybrid/html/pages/my/post-detail': { given: { postId: 2 } },
    '/hybrid/html/pages/index/main_search_detail': {
      given: { link: main('static/h5/page/forum/hot_detail.html'), urlId: 'hot_detail.html', postId: 2 },
    },
  },
  resident: initialPosts,
} satisfies Area
