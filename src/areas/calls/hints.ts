import { ref, shallowRef } from 'vue'

/** What a call and its line tell the worker in passing, over whatever page shows. */

interface Hint {
  lines: string[]
  kind: 'info' | 'success' | 'warn' | 'error'
}

export const hint = shallowRef<Hint>()
/** The worker cannot be called for want of a network. */
export const offline = ref(false)

let timer: ReturnType<typeof setTimeout>

/** A newer hint takes the place of an older one. */
export function tellHint(text: string | string[], kind: Hint['kind'] = 'info', time = 3000) {
  clearTimeout(timer)
  hint.value = { lines: [text].flat(), kind }
  timer = setTimeout(() => (hint.value = undefined), time)
}
