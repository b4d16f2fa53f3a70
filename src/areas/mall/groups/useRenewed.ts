import { watch } from 'vue'
import { useLoaded } from '@/composables/requests'
import { useInFront } from '@/platform/pages'

/** Read as the page opens and whenever it is uncovered: meanwhile somebody may have ordered, joined or used a voucher. */
export function useRenewed<T>(load: (signal: AbortSignal) => Promise<T | undefined>) {
  const read = useLoaded<T>(load, false)
  watch(useInFront(), shows => shows && read.reload())
  return read
}
