import { showRefusal } from '@/api/answers'
import { charging } from '@/api/requests'
import { usePages } from '@/composables/paging'
import { announce } from '@/platform/events'
import { badge, clear } from '@/platform/system/push'

/** Loads the notices at `path`, and marks all as read: at the operator's endpoint `read`, and among the phone's notifications. */
export function useNotices<T>(path: string, read: string) {
  charging.get(read).then(() => announce('refreshMessage'), showRefusal)
  clear()
  badge(0)
  return usePages<T>(path, {}, charging)
}
