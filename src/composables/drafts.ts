import { reactive, watch } from 'vue'
import { ofResident } from '@/api/residents'

/**
 * A draft of a form, for `v-model`. It is stored for the resident and restored when the form with that `name` opens again, also
 * after a kill. An empty form deletes it. Not for secrets, because the store isn't encrypted.
 */
export function useDraft<T extends object>(name: string, blank: T) {
  const stored = ofResident<Partial<T>>(`draft.${name}`, {})
  const draft = reactive({ ...blank, ...stored.read() })
  const blankJson = JSON.stringify(blank)
  watch(
    () => JSON.stringify(draft),
    now => (now === blankJson ? stored.forget() : stored.keep(draft as T)),
    // Synchronous, so that emptying a form as its page closes also deletes the draft.
    { flush: 'sync' },
  )
  return draft
}
