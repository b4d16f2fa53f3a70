import { computed, ref, watch } from 'vue'
import { charging } from '@/api/requests'
import { useLoaded } from '@/composables/requests'

interface WalletInfo {
  /** The accounts that can pay: one or two of the resident's own, and those of a company. */
  wallet_count: { user?: unknown[]; company?: unknown }
}

const PERSONAL = 1
const personal = { value: PERSONAL, text: '个人支付' }
const company = { value: 2, text: '企业支付' }
const general = { value: 1, text: '一般账户' }
const special = { value: 2, text: '专用账户' }

/** Who pays for a charging session, and from which account. Preselects the resident, unless a company can pay too. */
export function usePayers() {
  const { get } = charging
  const {
    record: wallets,
    failed,
    reload,
  } = useLoaded(async signal => {
    const { wallet_count } = await get<WalletInfo>('user/walletInfo', {}, { needs: 'wallet_count', signal })
    // An answer without any payer counts as failed.
    return wallet_count.user || wallet_count.company ? wallet_count : undefined
  })
  const payers = computed(() => [...(wallets.value?.user ? [personal] : []), ...(wallets.value?.company ? [company] : [])])
  const accounts = computed(() => (wallets.value?.user?.length === 2 ? [general, special] : [general]))

  const payer = ref<number>()
  const account = ref<number>()
  watch(payers, ([first, other]) => (payer.value = first === personal && !other ? PERSONAL : undefined))
  watch(payer, chosen => chosen === PERSONAL && (account.value = accounts.value.at(-1)!.value))

  return {
    payers,
    accounts,
    payer,
    account,
    /** Whether the resident pays. Only then is there an account to choose. */
    isPersonal: computed(() => payer.value === PERSONAL),
    failed,
    reload,
  }
}
