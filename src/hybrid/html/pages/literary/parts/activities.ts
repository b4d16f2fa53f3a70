import { Refusal } from '@/api/answers'
import { hybrid } from '@/api/requests'
import { stored } from '@/api/server'
import type { CultureActivity } from '@/areas/culture/records'
import { isNumber, textOf } from '@/shared/texts'

/** An activity, and whether the resident has signed up for it. */
export interface ShownActivity extends CultureActivity {
  isSignedUp: boolean
}

const isEmpty = (enroll: unknown) => !enroll || (enroll instanceof Object && !Object.keys(enroll).length)

export async function getActivity(id: CultureActivity['id'], signal?: AbortSignal): Promise<ShownActivity> {
  const fields = { id, userId: stored('jk_user_id') }
  const options = { whole: true, needs: 'data', signal } as const
  const { data, enroll } = await hybrid.get<{ data: CultureActivity; enroll?: unknown }>(
    'physical/activities/getDetail/',
    fields,
    options,
  )
  // The page would claim that the activity is deleted or full. One without any `status` is deleted.
  if (data.status === null || ![data.number, data.enroll_number].every(isNumber)) throw new Refusal('加载失败')
  return { ...data, isSignedUp: !isEmpty(enroll) }
}

export const SIGN_UP = '活动报名'
const OPEN = '2'
const states: Record<string, string> = { 4: '活动结束', 3: '报名结束', 1: '报名暂未开始', 0: '活动暂未开始' }

/** Text of the button on the activity's page. The button is enabled only for `SIGN_UP`. */
export function stateOf({ status, isSignedUp, number, enroll_number }: ShownActivity) {
  if (textOf(status) !== OPEN) return states[textOf(status)] ?? '活动已删除'
  if (isSignedUp) return '已报名'
  return Number(number) > Number(enroll_number) ? SIGN_UP : '人数已满'
}
