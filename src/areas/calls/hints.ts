import { ref, shallowRef } from 'vue'

/** Short messages about the office's calls, shown over any page. */

interface Hint {
  lines: string[]
  kind: 'info' | 'success' | 'warn' | 'error'
}

export const hint = shallowRef<Hint>()
/** Whether there is no network, so that the office can't call. */
export const offline = ref(false)

let timer: ReturnType<typeof setTimeout>

/** Replaces the hint that shows. */
export function tellHint(text: string | string[], kind: Hint['kind'] = 'info', time = 3000) {
  clearTimeout(timer)
  hint.value = { lines: [text].flat(), kind }
  timer = setTimeout(() => (hint.value = undefined), time)
}
