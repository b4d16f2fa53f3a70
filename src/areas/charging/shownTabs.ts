import { watch } from 'vue'
import { onResumed } from '@/platform/app'
import { onReturned, useInFront } from '@/platform/pages'
import { AppStore } from '@/store'

const isChosen = (name: string) => AppStore.chargeTabName === name

/** Calls `handler` when the tab `name` of the charging section is chosen. */
export const onTabChosen = (name: string, handler: () => unknown) =>
  watch(
    () => isChosen(name),
    chosen => chosen && handler(),
  )

/** Like `onTabChosen`, and also when the tab comes back to the front or the app resumes: data may have changed meanwhile. */
export function onTabShown(name: string, handler: () => unknown) {
  const inFront = useInFront()
  const handleIfShown = () => void (isChosen(name) && inFront() && handler())
  onTabChosen(name, handler)
  onReturned(handleIfShown)
  onResumed(handleIfShown)
}
