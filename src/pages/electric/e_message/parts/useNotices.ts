import { reportRefusal } from '@/api/answers'
import { charging } from '@/api/requests'
import { usePages } from '@/composables/paging'
import { announce } from '@/platform/events'
import { badge, clear } from '@/platform/system/push'

/** The notices at `path`. Who opens their list has read them all: `read` tells the operator, and the phone shows none any more. */
export function useNotices<T>(path: string, read: string) {
  charging.get(read).then(() => announce('refreshMessage'), reportRefusal)
  clear()
  badge(0)
  return usePages<T>(path, {}, charging)
}
