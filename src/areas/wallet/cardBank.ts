import { listOf, Refusal } from '@/api/answers'
import { hybrid } from '@/api/requests'
import { askServer } from '@/api/server'
import { cardLookup } from '@/settings'

export interface CardBank {
  code: string
  name: string
  /** DC: debit, CC: credit. */
  cardType: string
}

/** Supported banks by card type. */
type SupportedBanks = Partial<Record<string, { value: string; name: string }[]>>

/** The bank of a card number, or `false` if such cards can't be bound. Rejects if the lookup fails. */
export async function bankOf(cardNo: string, signal: AbortSignal): Promise<CardBank | false> {
  const [banks, { bank, cardType = '' }] = await Promise.all([
    hybrid.get<SupportedBanks>('my/wallet/getBanks', {}, { needs: true, walletRequest: true, signal }),
    lookUp(cardNo, signal),
  ])
  const found = bank && listOf(banks[cardType]).find(({ value }) => value === bank)
  return found ? { code: found.value, name: found.name, cardType } : false
}

/** Asks an outside service, which recognises a card by the first digits of its number. */
async function lookUp(cardNo: string, signal: AbortSignal) {
  const fields = { _input_charset: 'utf-8', cardNo, cardBinCheck: 'true' }
  const { status, body } = await askServer(cardLookup, { fields, timeout: 10_000, signal })
  if (status !== 200 || typeof body !== 'object') throw new Refusal('暂时无法核对银行卡，请稍后重试')
  return body as { bank?: string; cardType?: string }
}
