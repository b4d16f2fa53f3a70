import { computed, ref, watch } from 'vue'
import { ifAnswered, ifAvailable } from '@/api/answers'
import type { BankCard } from '@/areas/wallet/records'
import { findWallet, getCardList, getWalletInfo } from '@/areas/wallet/wallet'
import { useManualLoad, useServer } from '@/composables/requests'
import { onResumed } from '@/platform/app'
import { onEvent } from '@/platform/events'
import { read } from '@/platform/storage'
import { cents, isNumber } from '@/shared/texts'
import { CARD, CREDIT_CARD, isPreselectable, waysOf, WECHAT, wechatFeeOf, type PayOffer } from './payWays'
import type { PayDeskOrder, PayMethods } from './records'

/** Payment methods of an order, and the chosen one. They are loaded by `load`. A new total of the order selects a method anew. */
export function useWays(order: () => PayDeskOrder) {
  const { get } = useServer()

  async function loadOffer(signal: AbortSignal): Promise<PayOffer> {
    const fields = { service_id: order().serviceId }
    const { ids, rate } = await get<PayMethods>('my/wallet/payMethod', fields, { needs: 'ids', signal })
    const methods = ids.map(Number)
    const asked = methods.includes(CARD) ? loadCards(methods.includes(CREDIT_CARD), signal) : Promise.resolve([])
    // Without the cards there is no method, or not the chosen one.
    const areNeeded = pickedKey.value.startsWith('card') || !waysOf({ methods }).length
    const cards = await (areNeeded ? ifAnswered : ifAvailable)(asked)
    lateCards.value = []
    if (!cards) asked.then(addLateCards, () => {})
    return { methods, rate: Number(rate) || 0, cards }
  }

  async function loadCards(withCreditCards: boolean, signal: AbortSignal) {
    // `type` 1 leaves out credit cards. A locked wallet can pay too, so this doesn't ask to unlock it.
    const cards = await getCardList(withCreditCards ? {} : { type: 1 }, { walletRequest: false, signal })
    return cards.filter(({ id }) => id)
  }

  /** Cards that have come after the other methods showed. */
  const lateCards = ref<BankCard[]>([])
  /** The user may be about to tap, so the chosen method stays, and the cards are listed last. */
  function addLateCards(cards: BankCard[]) {
    pickedKey.value = way.value?.key ?? ''
    lateCards.value = cards
  }

  /** If this fails, the stored balance is used. */
  const loadBalance = async (signal?: AbortSignal) =>
    read('jk_wallet') && getWalletInfo({ timeout: 5000, signal }).catch(() => {})

  async function loadWays(signal: AbortSignal) {
    // Right after sign-in the wallet may not be stored yet.
    if (!read('jk_wallet')) await findWallet({ timeout: 5000, signal })
    return (await Promise.all([loadOffer(signal), loadBalance(signal)]))[0]
  }

  const { record: offer, loading, reload } = useManualLoad(loadWays, false)

  const balance = ref(storedBalance())
  const total = computed(() => cents(order().totalMoney))
  const lacksMoney = computed(() => (isNumber(balance.value) ? cents(balance.value) < total.value : undefined))
  const offered = computed(() => (offer.value ? waysOf(offer.value, lacksMoney.value) : []))
  const ways = computed(() => [...offered.value, ...waysOf({ methods: [], cards: lateCards.value })])

  const pickedKey = ref('')
  const preselected = computed(() => offered.value.find(isPreselectable))
  const way = computed(
    () => ways.value.find(({ key, lacksMoney }) => key === pickedKey.value && !lacksMoney) ?? preselected.value,
  )
  watch(total, () => preselected.value && (pickedKey.value = ''))

  const wechatFee = computed(() => (offer.value ? wechatFeeOf(total.value, offer.value) : 0))

  onEvent('updateBalance', () => (balance.value = storedBalance()))
  // Another phone may have paid from the wallet meanwhile.
  onResumed(() => offer.value && loadBalance())
  onEvent('refreshCardList', newCard => {
    if (newCard?.cardId) pickedKey.value = `card ${newCard.cardId}`
    reload()
  })

  return {
    offer,
    loading,
    balance,
    total,
    ways,
    way,
    /** Fee of the chosen method. */
    fee: computed(() => (way.value?.type === WECHAT ? wechatFee.value : 0)),
    /** Fee of WeChat Pay as a share of the total; 0 if there is none. */
    rate: computed(() => wechatFee.value && offer.value!.rate),
    pick: (key: string) => (pickedKey.value = key),
    load: reload,
  }
}

/** "--" while the balance isn't known, as in a locked wallet. */
const storedBalance = () => read('jk_wallet_balance') || '--'
