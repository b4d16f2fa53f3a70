import { computed, ref, watch } from 'vue'
import { dataOf, listOf } from '@/api/answers'
import { ajaxRequest } from '@/api/hybridClient'
import type { ApiResponse } from '@/api/records'
import type { BankCard } from '@/areas/wallet/records'
import { getWalletInfo } from '@/areas/wallet/wallet'
import { useEnding, useLoaded } from '@/composables/requests'
import { onEvent } from '@/platform/events'
import { read } from '@/platform/storage'
import { cents, isNumber } from '@/shared/texts'
import { feeOf, isUsual, waysOf, WECHAT, type Offer } from './payWays'
import type { PayDeskOrder, PayMethods } from './records'

/** The ways to pay an order, and the one that it will be paid by. They follow the order's total. */
export function useWays(order: () => PayDeskOrder) {
  const { record: offer, loading, failed, reload } = useLoaded(signal => loadOffer(order().serviceId, signal), false)
  const balance = ref(storedBalance())
  const total = computed(() => cents(order().totalMoney))
  const short = computed(() => (isNumber(balance.value) ? cents(balance.value) < total.value : undefined))
  const ways = computed(() => (offer.value ? waysOf(offer.value, short.value) : []))

  const picked = ref('')
  const usual = computed(() => ways.value.find(isUsual))
  const way = computed(() => ways.value.find(({ key, short }) => key === picked.value && !short) ?? usual.value)
  watch(total, () => usual.value && (picked.value = ''))

  const fee = computed(() => (offer.value ? feeOf(total.value, offer.value) : 0))

  const readBalance = () => (balance.value = storedBalance())
  onEvent('updateBalance', readBalance)
  // An earlier payment may have arrived without an answer.
  if (read('jk_wallet')) getWalletInfo({ quiet: true, signal: useEnding() }).catch(() => {})

  /** Once more what may have changed since the page opened. */
  function renew() {
    readBalance()
    if (failed.value) reload()
  }
  onEvent('refreshCardList', async bound => {
    await reload()
    picked.value = `card ${bound?.cardId}`
  })

  return {
    offer,
    loading: computed(() => loading.value && !offer.value),
    balance,
    total,
    ways,
    way,
    /** What the chosen way costs on top. */
    fee: computed(() => (way.value?.type === WECHAT ? fee.value : 0)),
    /** Of WeChat Pay, where it costs something. */
    rate: computed(() => fee.value && offer.value!.rate),
    pick: (key: string) => (picked.value = key),
    renew,
  }
}

/** A locked wallet may not have told it yet. */
const storedBalance = () => read('jk_wallet_balance') || '--'

async function loadOffer(service: number, signal: AbortSignal): Promise<Offer> {
  const asked = ajaxRequest<ApiResponse<PayMethods>>('my/wallet/payMethod', 'get', { service_id: service }, { signal })
  const { ids, rate } = dataOf(await asked, { by: 'error_code', needs: 'ids' })
  const methods = ids.map(String)
  const cards = methods.includes('2') ? await loadCards(methods.includes('20'), signal) : []
  return { methods, rate: Number(rate) || 0, cards }
}

/** Who is refused the list has no card to pay with. */
async function loadCards(creditToo: boolean, signal: AbortSignal) {
  const fields = { wallet_id: read('jk_wallet'), type: creditToo ? undefined : 1 }
  const { error_code, data } = await ajaxRequest<ApiResponse<BankCard[]>>('my/wallet/getCardList', 'get', fields, { signal })
  return error_code == 0 ? listOf(data).filter(({ id }) => id) : []
}
