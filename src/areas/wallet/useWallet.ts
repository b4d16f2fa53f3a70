import { computed, shallowRef, watch } from 'vue'
import { failQuietly } from '@/api/answers'
import { useManualLoad } from '@/composables/requests'
import { onResumed } from '@/platform/app'
import { onEvent } from '@/platform/events'
import { useInFront } from '@/platform/pages'
import { has, read } from '@/platform/storage'
import { isNumber, yuan } from '@/shared/texts'
import { getWalletInfo } from './wallet'

/**
 * The stored data of the wallet, as `readStored` reads it. It is loaded again whenever the page or the app comes to the front,
 * because another phone may have changed it. A failure shows a message only while nothing is stored.
 */
export function useWallet<T>(readStored: () => T) {
  const data = shallowRef(readStored())
  onEvent('updateBalance', () => (data.value = readStored()))

  const isStored = () => isNumber(read('jk_wallet_balance')) && has('jk_gesture')
  const { reload } = useManualLoad(async signal => {
    await getWalletInfo({ signal }).catch(fault => {
      if (isStored()) failQuietly(fault)
      throw fault
    })
    return true
  }, false)
  onResumed(reload)
  watch(useInFront(), shows => shows && reload(), { immediate: true })
  return data
}

/** The balance with its two decimals. */
export function useBalance() {
  const stored = useWallet(() => read('jk_wallet_balance'))
  return computed(() => (isNumber(stored.value) ? yuan(stored.value) : '--'))
}
