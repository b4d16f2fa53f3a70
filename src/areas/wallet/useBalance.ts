import { computed, ref, watch } from 'vue'
import { useTask } from '@/composables/requests'
import { onResumed } from '@/platform/app'
import { onEvent } from '@/platform/events'
import { useInFront } from '@/platform/pages'
import { read } from '@/platform/storage'
import { isNumber, yuan } from '@/shared/texts'
import { getWalletInfo } from './wallet'

/** The balance as the store knows it, with its two decimals. Money may have moved while the user was away. */
export function useBalance() {
  const stored = ref(read('jk_wallet_balance'))
  onEvent('updateBalance', () => (stored.value = read('jk_wallet_balance')))

  const inFront = useInFront()
  const refresh = useTask(() => getWalletInfo({ quiet: !inFront() }), false)
  onResumed(refresh.run)
  if (!isNumber(stored.value)) refresh.run()
  // A transfer may have told no balance.
  watch(inFront, shows => shows && getWalletInfo({ quiet: true }).catch(() => {}))

  return computed(() => (isNumber(stored.value) ? yuan(stored.value) : '--'))
}
