import type { Id } from '@/api/records'
import type { BindingExtras, CardInHand } from './records'

/** Why a resident recovers a password. 2: payment password forgotten, 3: gesture forgotten, 4: gesture locked, 6: payment password locked. */
export type RecoveryReason = 2 | 3 | 4 | 6

declare module '@/platform/pages' {
  interface PageParams {
    'wallet/bill_detail': { orderId?: Id }
    'wallet/card_bind_card': Pick<CardInHand, 'cardId'> & { bankCard?: string }
    'wallet/card_bind_check': CardInHand
    /** Debit cards are "DC", credit cards "CC". */
    'wallet/card_bind_verify_mobile': CardInHand & { cardType: string; bankCode: string; bankName: string }
    'wallet/card_detail': { cardId: string }
    'wallet/card_unbind': { source?: number }
    'wallet/common_question': { index?: number }
    'wallet/forget_password_reset_confirm': { password: string }
    'wallet/protocol_index': { title: string; url: string }
    'wallet/set_gesture_password': { source: 1 | 2 | 3 | 4 | 5; isIntoWallet?: number }
    'wallet/unbind_card': { cardId: string }
    'wallet/verify_id_card': { source: number; verifyCode: string }
    /** Binds a bank card, or recovers the payment password or gesture. */
    'wallet/verify_mobile': BindingExtras | { source: RecoveryReason }
    'wallet/wallet': { source?: number }
    'wallet/wallet_rechange_success': { bank: string }
    'wallet/withdraw_success': { bankCode: string; bankName: string; money: string; createTime?: string }
  }
}
