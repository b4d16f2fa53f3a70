import { unansweredText } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import type { BindingExtras } from '@/areas/wallet/records'
import { getCardList, storeWallet, wallet } from '@/areas/wallet/wallet'
import { showAlert } from '@/platform/dialogs'
import { announce } from '@/platform/events'
import { read, remove } from '@/platform/storage'
import { find, useView } from '@/platform/views'

/** The last step of binding a bank card, or of replacing the card `cardId`: a code is sent to the phone and checked. */
export function useBinding({ source, bank, cardNo, cardMobile: mobile, verifyId, cardId, validDate, cvn2 }: BindingExtras) {
  const { close } = useView()
  const isNew = Number(source) === 1
  const options = { say: showAlert } as const
  const closePages = (...pages: string[]) => pages.forEach(page => find(`/wallet/${page}`)?.close())

  async function sendCode() {
    const card = { mobile, bank_code: bank, bank_card: cardNo, ...(validDate ? { validDate, cvn2 } : {}) }
    const answer = await (isNew
      ? wallet.post<{ id?: number }>('bindSendVerify', card, options)
      : wallet.post<{ id?: number }>('changeSend', { ...card, card_id: cardId }, options))
    verifyId = String(answer?.id ?? verifyId)
    return true
  }

  /** Whether an earlier try got no answer, so that the card may be bound already. */
  let maybeBound = false
  /** A new card has the id of the request that sent its code. */
  const isBound = async () =>
    (await getCardList({}, options)).some(({ id, bank_card }) => (isNew ? id === String(verifyId) : cardNo.endsWith(bank_card)))

  /** Makes all pages that show cards reload them. An order that is being paid selects the new card. */
  function tellPages(isCertain = true) {
    announce('refreshCardList', isCertain && isNew ? { cardId: String(verifyId) } : undefined)
    announce('updateCardBindFlag')
  }

  async function checkCode(verify: string) {
    if (!maybeBound || !(await isBound())) {
      try {
        if (isNew) await wallet.post('bindVerify', { verify, id: verifyId }, options)
        else await wallet.post('changeCard', { verify, card_id: cardId }, options)
      } catch (fault) {
        maybeBound = !!unansweredText(fault)
        // If the card is bound, the user sees it after going back.
        if (maybeBound) tellPages(false)
        throw fault
      }
    }
    tellPages()
    if (isNew) storeWallet({ jk_card_bind: 1 })
    return isNew ? showNew : showReplaced
  }

  function showReplaced() {
    closePages('card_detail', 'card_bind_verify_mobile', 'card_bind_card')
    close()
  }

  /** Goes back to the page that asked for a card, or else shows the list of cards. */
  async function showNew() {
    const askingPage = read('pay_page_id')
    remove('pay_page_id')
    if (!askingPage || !find(askingPage)) await openWindow('wallet/wallet_card')
    closePages('wallet_open_success', 'card_bind_verify_mobile', 'card_bind_card', 'card_unbind')
    close()
  }

  return { tip: '绑定银行卡需要短信验证', sendCode, checkCode }
}
