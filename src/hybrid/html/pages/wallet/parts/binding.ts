import { unansweredText } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import type { BindingExtras } from '@/areas/wallet/records'
import { getCardList, storeWallet, wallet } from '@/areas/wallet/wallet'
import { showAlert } from '@/platform/dialogs'
import { announce } from '@/platform/events'
import { read, remove } from '@/platform/storage'
import { find, useView } from '@/platform/views'

/** The last step of binding a bank card, or of replacing one. */
export function useBinding({ source, bank, cardNo, cardMobile: mobile, verifyId, cardId, validDate, cvn2 }: BindingExtras) {
  const { close } = useView()
  const isNew = Number(source) === 1
  const options = { say: showAlert } as const
  const end = (...pages: string[]) => pages.forEach(page => find(`/wallet/${page}`)?.close())

  async function send() {
    const card = { mobile, bank_code: bank, bank_card: cardNo, ...(validDate ? { validDate, cvn2 } : {}) }
    const sent = await (isNew
      ? wallet.post<{ id?: number }>('bindSendVerify', card, options)
      : wallet.post<{ id?: number }>('changeSend', { ...card, card_id: cardId }, options))
    verifyId = String(sent?.id ?? verifyId)
    return true
  }

  /** The card may be bound already, after a lost answer. */
  let unsure = false
  const isBound = async () =>
    (await getCardList({}, options)).some(({ id, bank_card }) => (isNew ? id === String(verifyId) : cardNo.endsWith(bank_card)))

  /** Pages that show cards reload them. A pay desk selects the new one. */
  function tellOthers(isSure = true) {
    announce('refreshCardList', isSure && isNew ? { cardId: String(verifyId) } : undefined)
    announce('updateCardBindFlag')
  }

  async function check(verify: string) {
    if (!unsure || !(await isBound())) {
      try {
        if (isNew) await wallet.post('bindVerify', { verify, id: verifyId }, options)
        else await wallet.post('changeCard', { verify, card_id: cardId }, options)
      } catch (fault) {
        unsure = !!unansweredText(fault)
        // If the card is bound, the user sees it after going back.
        if (unsure) tellOthers(false)
        throw fault
      }
    }
    tellOthers()
    if (isNew) storeWallet({ jk_card_bind: 1 })
    return isNew ? showNew : showChanged
  }

  function showChanged() {
    end('card_detail', 'card_bind_verify_mobile', 'card_bind_card')
    close()
  }

  /** Ends on the page that asked for a card, or else on the list of cards. */
  async function showNew() {
    const wanting = read('pay_page_id')
    remove('pay_page_id')
    if (!wanting || !find(wanting)) await openWindow('wallet/wallet_card')
    end('wallet_open_success', 'card_bind_verify_mobile', 'card_bind_card', 'card_unbind')
    close()
  }

  return { tip: '绑定银行卡需要短信验证', send, check }
}
