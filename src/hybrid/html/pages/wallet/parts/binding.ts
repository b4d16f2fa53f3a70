import { doubtOf, listOf } from '@/api/answers'
import { openWindow } from '@/api/opening'
import { storeOwn } from '@/areas/account/profile'
import type { BankCard, BindingExtras } from '@/areas/wallet/records'
import { useServer } from '@/composables/requests'
import { tell } from '@/platform/dialogs'
import { fire } from '@/platform/events'
import { read, remove } from '@/platform/storage'
import { find, useView } from '@/platform/views'

/** The last step of binding a bank card, or of replacing one. */
export function useBinding({ source, bank, cardNo, cardMobile: mobile, verifyId, cardId, validDate, cvn2 }: BindingExtras) {
  const { get, post } = useServer()
  const { close } = useView()
  const isNew = Number(source) === 1
  const wallet_id = read('jk_wallet')
  const options = { say: tell, walletRequest: true } as const
  const end = (...pages: string[]) => pages.forEach(page => find(`/wallet/${page}`)?.close())

  async function send() {
    const credit = validDate ? { validDate, cvn2 } : {}
    const card = { wallet_id, mobile, bank_code: bank, bank_card: cardNo, ...credit }
    const sent = isNew
      ? await post<{ id?: number } | undefined>('my/wallet/bindSendVerify', card, options)
      : await post<{ id?: number } | undefined>('my/wallet/changeSend', { ...card, card_id: cardId }, options)
    verifyId = sent?.id ?? verifyId
    return true
  }

  /** The card may stand already, and only the answer that told of it was lost. */
  let unsure = false
  async function stands() {
    const cards = listOf(await get<BankCard[]>('my/wallet/getCardList', { wallet_id }, options))
    return cards.some(({ id, bank_card }) => (isNew ? id == verifyId : cardNo.endsWith(bank_card)))
  }

  function tellOthers() {
    fire('/wallet/wallet_card', 'refreshCardList')
    fire('/wallet/wallet', 'updateCardBindFlag')
  }

  async function check(verify: string) {
    if (!unsure || !(await stands())) {
      try {
        if (isNew) await post('my/wallet/bindVerify', { wallet_id, verify, id: verifyId }, options)
        else await post('my/wallet/changeCard', { wallet_id, verify, card_id: cardId }, options)
      } catch (fault) {
        unsure = !!doubtOf(fault)
        // Who goes back now finds the card, if it stands.
        if (unsure) tellOthers()
        throw fault
      }
    }
    tellOthers()
    if (isNew) storeOwn({ jk_card_bind: 1 })
    return isNew ? showNew : showChanged
  }

  function showChanged() {
    end('card_detail', 'card_bind_verify_mobile', 'card_bind_card')
    close()
  }

  /** On the page that wanted it for a payment, or else in the list of cards. */
  async function showNew() {
    const name = read('pay_page_id')
    const payPage = name && find(name)
    remove('pay_page_id')
    if (payPage) fire(payPage, 'refreshCardList', { cardId: verifyId })
    else await openWindow('wallet/wallet_card')
    end('wallet_open_success', 'card_bind_verify_mobile', 'card_bind_card', 'card_unbind')
    close()
  }

  return { mobile, tip: '绑定银行卡需要短信验证', send, check }
}
