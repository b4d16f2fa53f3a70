import type { Id } from '@/api/records'
import type { BindingExtras, CardToBind, GestureTask, RecoveryReason } from './records'

declare module '@/platform/pages' {
  interface PageParams {
    'wallet/bill_detail': { orderId?: Id }
    /** `cardId`, `bankCard`: id and number of the card that is being replaced, if there is one. */
    'wallet/card_bind_card': Pick<CardToBind, 'cardId'> & { bankCard?: string }
    'wallet/card_bind_check': CardToBind
    /** Debit cards are "DC", credit cards "CC". */
    'wallet/card_bind_verify_mobile': CardToBind & { cardType: string; bankCode: string; bankName: string }
    'wallet/card_detail': { cardId: string }
    /** Offers to bind a card. `source` 2: for a transfer into the wallet, 3: for one out of it. */
    'wallet/card_unbind': { source?: number }
    /** `index`: the question whose answer is open at first. */
    'wallet/common_question': { index?: number }
    'wallet/forget_password_reset_confirm': { password: string }
    'wallet/protocol_index': { title: string; url: string }
    /** `isIntoWallet` 1: opens the wallet once it is unlocked. */
    'wallet/set_gesture_password': { source: (typeof GestureTask)[keyof typeof GestureTask]; isIntoWallet?: number }
    'wallet/unbind_card': { cardId: string }
    /** `source` 1: resets the payment password, 2 and 3: the gesture. `verifyCode`: the accepted code from the text message. */
    'wallet/verify_id_card': { source: number; verifyCode: string }
    /** Binds a bank card, or recovers the payment password or gesture. */
    'wallet/verify_mobile': BindingExtras | { source: RecoveryReason }
    /** `source` 1: goes on to binding a card, 4: comes from the gesture lock. */
    'wallet/wallet': { source?: number }
    'wallet/wallet_rechange_success': { bank: string }
    'wallet/withdraw_success': { bankCode: string; bankName: string; money: string; createTime?: string }
  }
}
