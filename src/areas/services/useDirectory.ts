import { computed } from 'vue'
import { failQuietly, maybeList } from '@/api/answers'
import type { MenuGroup } from '@/api/records'
import { newer } from '@/api/requests'
import { useLoaded } from '@/composables/requests'
import type { Fields } from '@/platform/network'
import { read } from '@/platform/storage'
import { entriesOf, hasEntries, type Banner } from './records'

/** Sends a request that needs no session. */
const ask = <T>(path: string, fields: Fields, signal: AbortSignal) =>
  newer.get<T[]>(path, fields, { tokenRequest: false, signal })

/**
 * Loads the banners or the quick links. Failures are retried without a message. Until then, and after an empty answer, the previous
 * ones stay.
 */
const useRows = <T>(path: string, fields: Fields = {}) =>
  useLoaded(async signal => {
    const rows = maybeList(await ask<T>(path, fields, signal).catch(failQuietly))
    return rows?.length ? rows : undefined
  }, false)

const useGroups = () =>
  useLoaded(
    async signal => maybeList(await ask<MenuGroup>('base/home/getApplicationNew', { user_id: read('jk_user_id') }, signal)),
    false,
  )

/** Banners, quick links and groups of services. */
export function useDirectory() {
  const banners = useRows<Banner>('base/banner/getbanner')
  const groups = useGroups()
  const homeMenu = useRows<MenuGroup>('base/home/getApplicationByName', { applicationName: '首页' })
  return {
    banners: banners.record,
    links: computed(() => entriesOf(homeMenu.record.value?.findLast(({ name }) => name === '首页'))),
    groups: computed(() => groups.record.value?.filter(hasEntries)),
    loading: groups.loading,
    reload: () => Promise.all([banners, groups, homeMenu].map(({ reload }) => reload())),
  }
}
