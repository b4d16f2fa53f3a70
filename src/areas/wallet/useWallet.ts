import { computed, shallowRef, watch } from 'vue'
import { useTask } from '@/composables/requests'
import { onResumed } from '@/platform/app'
import { onEvent } from '@/platform/events'
import { useInFront } from '@/platform/pages'
import { read } from '@/platform/storage'
import { isNumber, yuan } from '@/shared/texts'
import { getWalletInfo } from './wallet'

/**
 * What the store holds of the wallet, as `readStored` takes it from there. The bank is asked whenever the page comes to the front
 * or the phone wakes: another phone may have changed it.
 */
export function useWallet<T>(readStored: () => T) {
  const known = shallowRef(readStored())
  onEvent('updateBalance', () => (known.value = readStored()))

  const inFront = useInFront()
  const refresh = useTask(() => getWalletInfo({ quiet: !inFront() }), false)
  onResumed(refresh.run)
  // Who has just opened the page sees what is stored: only if nothing is, a failure has to be told.
  const renew = () => (isNumber(read('jk_wallet_balance')) ? getWalletInfo({ quiet: true }).catch(() => {}) : refresh.run())
  watch(inFront, shows => shows && renew(), { immediate: true })
  return known
}

/** The balance with its two decimals. */
export function useBalance() {
  const stored = useWallet(() => read('jk_wallet_balance'))
  return computed(() => (isNumber(stored.value) ? yuan(stored.value) : '--'))
}
