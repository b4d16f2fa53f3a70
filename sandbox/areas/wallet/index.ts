import type { Area } from '../../city/areas'
import { done, openToGuests, refused, signedIn } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { BANKS_QUESTION, GestureTask, Recovery } from '@/areas/wallet/records'
import { cents } from '@/shared/texts'
import { agreements } from './agreements'
import { ofWallet } from './asked'
import { bills, earlierBills } from './bills'
import { infoOf, openWallet, type Wallet } from './books'
import { cardCompanies, cardControls, cardNumber } from './cardNumbers'
import { cardEndpoints, cards } from './cards'
import { decrypt, publicKey } from './keys'
import { secrets } from './secrets'
import { transfers } from './transfers'

declare module '../../city/residents' {
  interface Resident {
    wallet?: Wallet
  }
}

/** The refusal for a resident who can't open a wallet. */
const refusalFor = ({ wallet, profile }: Resident) =>
  wallet ? refused('您已开通钱包') : profile.certification === 1 ? undefined : refused('请先完成实名认证')

const openedByNewcomer = (...pages: string[]) =>
  Object.fromEntries(pages.map(page => [`/hybrid/html/pages/wallet/${page}`, { as: '13800000002' }]))

const newCard = { cardNo: cardNumber('YSB', 'CC', '9900'), validDate: '07/29' }
/** Parameters of the pages that bind and unbind bank cards. */
const cardPages: [page: string, given: object][] = [
  ['card_detail', { cardId: 71 }],
  ['unbind_card', { cardId: 71 }],
  // `source` 2: a transfer into the wallet needs a card.
  ['card_unbind', { source: 2 }],
  ['card_bind_check', newCard],
  ['card_bind_verify_mobile', { ...newCard, cardType: 'CC', bankCode: 'YSB', bankName: '云杉银行' }],
]

export default {
  main: {
    ...bills,
    ...cardEndpoints,
    ...secrets,
    ...transfers,
    // This works with a locked wallet too: the answer tells that the gesture lock is on.
    'my/wallet/getWallet': ofWallet(['wallet_id'], ({ wallet }) => done(infoOf(wallet))),
    // The resident's coupons.
    'h5/label/getList': openToGuests(['page', 'pageSize'], () => done([])),
    'my/wallet/open': signedIn([], ({ resident }) => refusalFor(resident) ?? done({ pub_key: publicKey() })),
    'my/wallet/setPass': signedIn(['password'], ({ resident, fields }) => {
      const password = decrypt(fields.password)
      const fault = refusalFor(resident) ?? (/^\d{6}$/.test(password) ? undefined : refused('支付密码须为6位数字'))
      if (fault) return fault
      const { id, profile, application, proof } = resident
      // The name by which the resident was certified: by a company (`proof`), or by the office (`application`).
      const holder = (proof?.name ?? application?.true_name) || profile.nickname
      const wallet = (resident.wallet = openWallet(4000 + id, holder, password))
      Object.assign(profile, { wallet: wallet.id, public_key: publicKey() })
      return done({ wallet_id: wallet.id })
    }),
  },
  outside: cardCompanies,
  pages: agreements,
  openings: {
    '/hybrid/html/pages/wallet/card_bind_card': {},
    '/hybrid/html/pages/wallet/wallet': {},
    ...openedByNewcomer('wallet_open', 'wallet_set_password', 'open_wallet_unreal'),
    ...Object.fromEntries(cardPages.map(([page, given]) => [`/hybrid/html/pages/wallet/${page}`, { given }])),
    // `card_bind` opens `card_bind_card` at once, and closes.
    '/hybrid/html/pages/wallet/card_bind': { within: '/hybrid/html/pages/wallet/card_bind_card' },
    '/hybrid/html/pages/wallet/protocol_index': { given: { title: '支付服务协议', url: 'wallet_protocol' } },
    '/hybrid/html/pages/wallet/bill_detail': { given: { orderId: 90120 } },
    '/hybrid/html/pages/wallet/set_gesture_password': { given: { source: GestureTask.set } },
    '/hybrid/html/pages/wallet/verify_mobile': { given: { source: Recovery.passwordForgotten } },
    // `source` 1: before a new payment password.
    '/hybrid/html/pages/wallet/verify_id_card': { given: { source: 1, verifyCode: '202612' } },
    '/hybrid/html/pages/wallet/forget_password_reset_confirm': { given: { password: '246813' } },
    '/hybrid/html/pages/wallet/wallet_rechange_success': { given: { bank: '澄湾银行储蓄卡(6021)' } },
    '/hybrid/html/pages/wallet/withdraw_success': {
      given: { bankCode: 'QSB', bankName: '澄湾银行（6021）', money: '200', createTime: '2026-11-21 17:08:00' },
    },
    '/hybrid/html/pages/wallet/common_question': { given: { index: BANKS_QUESTION } },
  },
  controls: {
    ...cardControls,
    /**
     * Returns the wallet of `username`, and changes it: `balance` in yuan, `noPasswordLimit` (payments up to so many yuan need no
     * password), `wrongPasswords` (how many so far; 5 lock it), `gesture` (a new pattern, which also expires the token of the old
     * one), and `cards=0` (unbinds all). `wait` delays the answer to the next payment or transfer by so many ms. `loseAnswer=1`
     * loses that answer, though the money moves.
     */
    wallet({
      city,
      fields: { username, cards: cardCount, balance, noPasswordLimit, wrongPasswords, gesture, wait, loseAnswer },
    }) {
      const wallet = city.residents.get(username)?.wallet
      if (!wallet) return
      if (balance) wallet.balance = cents(balance)
      if (cardCount === '0') wallet.cards = []
      if (noPasswordLimit) wallet.noPasswordLimit = cents(noPasswordLimit)
      if (wrongPasswords) wallet.wrongPasswords = Number(wrongPasswords)
      if (gesture !== undefined) Object.assign(wallet, { gesture, wrongGestures: 0, token: '' })
      if (wait || loseAnswer) wallet.nextAnswer = { wait: Number(wait ?? 0), lose: loseAnswer === '1' }
      const { bills, cards } = wallet
      const payments = bills.filter(({ order }) => order)
      return {
        balance: wallet.balance / 100,
        wrongPasswords: wallet.wrongPasswords,
        gesture: wallet.gesture,
        bills,
        payments,
        cards: cards.length,
      }
    },
  },
  resident: ({ like }) =>
    like === heyin
      ? {
          wallet: {
            ...openWallet(5001, '苏禾音', '135790', 128650),
            cards: cards(),
            bills: earlierBills(),
            notTransferable: 320,
          },
        }
      : {},
} satisfies Area
