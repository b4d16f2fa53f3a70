import { openWindow } from '@/api/opening'
import type { ApiResponse } from '@/api/records'
import { hybrid } from '@/api/requests'
import type { ActivitySignup } from '@/areas/culture/records'
import { toast } from '@/platform/dialogs'
import type { OwnThings } from './ownThings'

/** What the resident has signed up for, reviewed and under review. */

const ask = (action: string, page_cnt: number, create_time: string, signal: AbortSignal) =>
  hybrid.get<ActivitySignup[]>(`personal/my_activity/${action}`, { page_cnt, create_time }, { signal })

/** A bare 1 says that it is done. */
const isOne = (answer: ApiResponse) => Number(answer) === 1

const removal = {
  button: '取消\n报名',
  title: '取消报名',
  question: '确认取消报名吗？',
  waiting: '取消报名中...',
  done: '取消报名成功！',
  send: ({ id, type }: ActivitySignup) => hybrid.post('personal/my_activity/getDel', { id, type }, { by: isOne }),
}

const FORUM = '1'
const isForum = ({ type }: ActivitySignup) => String(type) === FORUM
const shownOf = (signup: ActivitySignup) => ({ ...signup, mark: isForum(signup) ? signup.icon : undefined })
const isApproved = ({ status }: ActivitySignup) => status == 1

export const reviewed: OwnThings<ActivitySignup> = {
  // Only the latest eight are told.
  pageSize: [Infinity, Infinity],
  load: async (_page, _last, signal) => (await ask('getAudited', 8, '', signal)) ?? [],
  show: signup => ({ ...shownOf(signup), review: isApproved(signup) ? 'approved' : 'rejected' }),
  open(signup) {
    if (!isApproved(signup)) return toast('审核失败,不能查看活动详情')
    const page = isForum(signup) ? 'my/server-activity-detail' : 'literary/activity_detail'
    return openWindow(page, { name: String(signup.activity_id), extras: { detail_id: signup.activity_id } })
  },
  removal,
}

export const underReview: OwnThings<ActivitySignup> = {
  pageSize: [1, 3],
  load: async (page, last, signal) => (await ask('getAuditing', page === 1 ? 8 : 3, last?.create_time ?? '', signal)) ?? [],
  show: signup => ({ ...shownOf(signup), review: 'waiting' }),
  open: () => toast('报名审核后,才能查看活动详情'),
  removal,
}
