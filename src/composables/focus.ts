import { inject, onMounted, watch } from 'vue'
import { viewKey } from '@/platform/pages'

/** Focuses a field as its page opens. Waits until the page has slid in: focusing earlier fails or scrolls the page. */
export function useFirstFocus(field: () => HTMLElement | null) {
  const view = inject(viewKey, undefined)
  const raise = (stands: boolean) => stands && field()?.focus({ preventScroll: true })
  onMounted(() => watch(() => !view || view.stands, raise, { immediate: true, flush: 'post' }))
}
