import { reportRefusal } from '@/api/answers'
import { toChargingServer } from '@/areas/charging/operator'
import { usePages } from '@/composables/paging'
import { useServer } from '@/composables/requests'
import { announce } from '@/platform/events'
import { badge, clear } from '@/platform/system/push'

/** The notices at `path`. Who opens their list has read them all: `read` tells the operator, and the phone shows none any more. */
export function useNotices<T>(path: string, read: string) {
  useServer()
    .get(read, {}, toChargingServer)
    .then(() => announce('refreshMessage'), reportRefusal)
  clear()
  badge(0)
  return usePages<T>(path, toChargingServer)
}
