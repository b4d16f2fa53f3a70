import { watch } from 'vue'
import { useLoaded } from '@/composables/requests'
import { useInFront } from '@/platform/pages'

/** Loads as the page opens, and whenever it comes back to the front: others may have ordered or joined meanwhile. */
export function useRenewed<T>(load: (signal: AbortSignal) => Promise<T | undefined>) {
  const read = useLoaded<T>(load, false)
  watch(useInFront(), shows => shows && read.reload())
  return read
}
