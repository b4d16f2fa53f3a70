import { listOf } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import type { ApiResponse } from '@/api/records'
import { hybrid } from '@/api/requests'
import type { ActivitySignup } from './records'

/** The resident's sign-ups, either reviewed or waiting for review. `create_time` is the cursor. */
export const getSignups = async (
  action: 'getAudited' | 'getAuditing',
  { page_cnt = 8, create_time = '', signal }: { page_cnt?: number; create_time?: string; signal?: AbortSignal } = {},
) => listOf(await hybrid.get<ActivitySignup[]>(`personal/my_activity/${action}`, { page_cnt, create_time }, { signal }))

const FORUM = '1'
/** Activities of the forum open on pages of the main server. */
export const isForumActivity = ({ type }: ActivitySignup) => String(type) === FORUM

/** This endpoint answers 1 for success, without any fields. */
const isSuccess = (answer: ApiResponse) => Number(answer) === 1

export const cancelSignup = ({ id, type }: ActivitySignup) =>
  hybrid.post('personal/my_activity/getDel', { id, type }, { by: isSuccess })

export const showSignups = () => openWindow('apply/my_activity', { extras: { tab: 'activity' }, evenIfOpen: true })
