import { computed, shallowRef } from 'vue'

/** What a call and its line tell the worker in passing, over whatever page shows. */

interface Hint {
  lines: string[]
  kind: 'info' | 'success' | 'warn' | 'error'
}

const passing = shallowRef<Hint>()
/** Shows whenever there is nothing newer to tell. */
export const standing = shallowRef<Hint>()
export const hint = computed(() => passing.value ?? standing.value)

let timer: ReturnType<typeof setTimeout>

/** A newer hint takes the place of an older one. */
export function tellHint(text: string | string[], kind: Hint['kind'] = 'info', time = 3000) {
  clearTimeout(timer)
  passing.value = { lines: [text].flat(), kind }
  timer = setTimeout(() => (passing.value = undefined), time)
}
