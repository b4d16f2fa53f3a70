import { watch } from 'vue'
import { onResumed } from '@/platform/app'
import { onReturned, useInFront } from '@/platform/pages'
import { AppStore } from '@/store'

const isChosen = (name: string) => AppStore.chargeTabName === name

/** Runs when that tab of the charging section is chosen. */
export const onTabChosen = (name: string, handler: () => unknown) =>
  watch(
    () => isChosen(name),
    chosen => chosen && handler(),
  )

/** Runs when the tab is chosen, comes back to the front, or the app resumes: sessions may have changed meanwhile. */
export function onTabShown(name: string, handler: () => unknown) {
  const inFront = useInFront()
  const renew = () => void (isChosen(name) && inFront() && handler())
  onTabChosen(name, handler)
  onReturned(renew)
  onResumed(renew)
}
