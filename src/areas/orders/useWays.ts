import { computed, ref, watch } from 'vue'
import { useLoaded } from '@/components/requests'
import { onEvent } from '@/platform/events'
import { read } from '@/platform/storage'
import { cents } from '@/shared/texts'
import { feeOf, isUsual, loadOffer, waysOf, WECHAT } from './payWays'
import type { PayDeskOrder } from './records'

/** The ways to pay an order, and the one that it will be paid by. They follow the order's total. */
export function useWays(order: () => PayDeskOrder) {
  const { record: offer, failed, reload } = useLoaded(signal => loadOffer(order().serviceId, signal), false)
  const balance = ref(read('jk_wallet_balance'))
  const total = computed(() => cents(order().totalMoney))
  const ways = computed(() => (offer.value ? waysOf(offer.value, cents(balance.value) >= total.value) : []))

  const picked = ref('')
  const usual = computed(() => ways.value.find(isUsual))
  const way = computed(() => ways.value.find(({ key, short }) => key === picked.value && !short) ?? usual.value)
  watch(total, () => usual.value && (picked.value = ''))

  const fee = computed(() => (offer.value ? feeOf(total.value, offer.value) : 0))

  function renew() {
    balance.value = read('jk_wallet_balance')
    if (failed.value) reload()
  }
  onEvent('updateBalance', renew)
  onEvent('refreshCardList', async bound => {
    await reload()
    picked.value = `card ${bound?.cardId}`
  })

  return {
    offer,
    balance,
    total,
    ways,
    way,
    /** What is paid on top, by the way that is chosen. */
    fee: computed(() => (way.value?.type === WECHAT ? fee.value : 0)),
    /** Of WeChat Pay, where it costs something. */
    rate: computed(() => fee.value && offer.value!.rate),
    pick: (key: string) => (picked.value = key),
    renew,
  }
}
