import { inject, onMounted, watch } from 'vue'
import { viewKey } from '@/platform/pages'

/** Focuses a field as its page opens. Waits until the page has been drawn: focusing earlier may fail. */
export function useFirstFocus(field: () => HTMLElement | null) {
  const view = inject(viewKey, undefined)
  const focusIfReady = (isReady: boolean) => isReady && field()?.focus({ preventScroll: true })
  onMounted(() => watch(() => !view || view.isReady, focusIfReady, { immediate: true, flush: 'post' }))
}
