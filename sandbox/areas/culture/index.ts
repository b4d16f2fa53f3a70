/*
 * Assembles the culture area for the sandbox city: endpoints, a forum page, the library's outside
 * pages, a control and the arguments with which single pages can be opened. Requests go to the
 * merged endpoint map, while each new resident gets a list of sign-ups from `initialSignups`.
 */
import type { Area } from '../../city/areas'
import { library } from './library'
import { fillPlaces, initialSignups, signupEndpoints } from './signups'
import { storyEndpoints } from './stories'

/**
 * The ids under `openings` must exist in the data: 60 and 59 are the first two activities, 240 the
 * first notice, 360 the first news item, 180 the first video, 80 the first troupe and 9 the
 * forum's activity.
 */
export default {
  main: { ...storyEndpoints, ...signupEndpoints },
  // `rows` names the endpoint that the page reads.
  pages: { 'static/h5/page/forum/activity_apply.html': { title: '活动报名', rows: 'forum/activity/detail' } },
  outside: library,
  controls: { places: fillPlaces },
  openings: {
    '/hybrid/html/pages/literary/activity_forecast': { given: { type_id: 1 } },
    '/hybrid/html/pages/literary/activity_detail': { given: { detail_id: 60 } },
    '/hybrid/html/pages/literary/activity_info': { given: { tag_id: 60 } },
    '/hybrid/html/pages/literary/apply_index': { given: { this_id: 59, name: '跟着扎灯师傅做一盏灯', path: '' } },
    '/hybrid/html/pages/literary/forecast_detail': { given: { detail_id: 240 } },
    '/hybrid/html/pages/literary/news_detail': { given: { detail_id: 360 } },
    '/hybrid/html/pages/literary/video_detail': { given: { detail_id: 180 } },
    '/hybrid/html/pages/literary/detail': { given: { detailId: 80, detailType: 'venue' } },
    '/hybrid/html/pages/apply/my_activity': { given: { tab: 'activity' } },
    '/hybrid/html/pages/my/activity-1': {
      within: '/pages/WebviewTemplateNoHeader',
      given: { link: '/hybrid/html/pages/apply/my_activity', extras: { tab: 'activity' } },
    },
    '/hybrid/html/pages/my/server-activity-detail': { given: { detail_id: 9 } },
  },
  resident: ({ like }) => ({ signups: initialSignups(like) }),
} satisfies Area
