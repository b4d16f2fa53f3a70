import { reactive, ref, watch } from 'vue'
import { ofResident } from '@/api/residents'
import { onEvent } from '@/platform/events'

/**
 * What is typed into a form, for `v-model`. If sign-in takes the form's place, it is there again when the form next opens for the
 * same resident. `name` says which form it is, and about what. With `always` it is there until the form is blank again, also after
 * a kill. Secrets don't belong here: the phone keeps it in the clear.
 */
export function useDraft<T extends object>(name: string, blank: T, always = false) {
  const kept = ofResident<Partial<T>>(`draft.${name}`, {})
  const typed = reactive({ ...blank, ...kept.read() })
  kept.forget()
  const untouched = JSON.stringify(blank)
  const isKept = ref(always)
  onEvent('signInOpens', () => (isKept.value = true))
  // Whoever closes sign-in again may go on typing.
  watch(
    () => isKept.value && JSON.stringify(typed),
    now => now && (now === untouched ? kept.forget() : kept.keep(typed as T)),
    // A form that is emptied as its page closes is emptied for good.
    { immediate: true, flush: 'sync' },
  )
  return typed
}
