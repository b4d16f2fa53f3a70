import { watch } from 'vue'
import { useLoaded } from '@/composables/requests'
import { useInFront } from '@/platform/pages'

/** Like `useLoaded`, but loads again whenever the page comes back to the front: others may have ordered or joined meanwhile. */
export function useRenewed<T>(load: (signal: AbortSignal) => Promise<T | undefined>) {
  const loaded = useLoaded<T>(load, false)
  watch(useInFront(), shows => shows && loaded.reload())
  return loaded
}
