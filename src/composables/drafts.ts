import { reactive, watch } from 'vue'
import { ofResident } from '@/api/residents'

/**
 * What is typed into a form, for `v-model`. It is there again whenever the form opens for the same resident, also after a kill, until
 * the form is blank. `name` says which form it is, and about what. Secrets don't belong here: the phone keeps it in the clear.
 */
export function useDraft<T extends object>(name: string, blank: T) {
  const kept = ofResident<Partial<T>>(`draft.${name}`, {})
  const typed = reactive({ ...blank, ...kept.read() })
  const untouched = JSON.stringify(blank)
  watch(
    () => JSON.stringify(typed),
    now => (now === untouched ? kept.forget() : kept.keep(typed as T)),
    // A form that is emptied as its page closes is emptied for good.
    { flush: 'sync' },
  )
  return typed
}
