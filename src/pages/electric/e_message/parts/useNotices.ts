import { showRefusal } from '@/api/answers'
import { charging } from '@/api/requests'
import { usePages } from '@/composables/paging'
import { announce } from '@/platform/events'
import { setBadge, clearNotices } from '@/platform/system/push'

/** Loads the notices at `path`. Marks all as read by a request to `readPath`, and clears the phone's notifications. */
export function useNotices<T>(path: string, readPath: string) {
  // Other pages then renew their counts of unread notices.
  charging.get(readPath).then(() => announce('refreshMessage'), showRefusal)
  clearNotices()
  setBadge(0)
  return usePages<T>(path, {}, charging)
}
