import type { Area } from '../../city/areas'
import { done, refused, signedIn } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { cents } from '@/shared/texts'
import { agreements } from './agreements'
import { infoOf, openWallet, passwordFault, type Wallet } from './books'
import { cards } from './cards'
import { publicKey, unsealed } from './keys'

declare module '../../city/residents' {
  interface Resident {
    wallet?: Wallet
  }
}

/** What only the wallet's owner learns of it. */
const ofWallet = (answer: (wallet: Wallet, fields: Record<string, string | undefined>) => object) =>
  signedIn(['wallet_id'], ({ resident: { wallet }, fields }) =>
    wallet && Number(fields.wallet_id) === wallet.id ? answer(wallet, fields) : refused('您还没有开通钱包'),
  )

/** Why this resident can't open a wallet. */
const hindrance = ({ wallet, profile }: Resident) =>
  wallet ? refused('您已开通钱包') : profile.certification === 1 ? undefined : refused('请先完成实名认证')

const visitedByNewcomer = (...pages: string[]) =>
  Object.fromEntries(pages.map(page => [`/hybrid/html/pages/wallet/${page}`, { as: '13800000002' }]))

export default {
  main: {
    'my/wallet/getWallet': ofWallet(wallet => done(infoOf(wallet))),
    'my/wallet/getCardList': ofWallet(({ cards }, { type }) =>
      done(cards.filter(card => type !== '1' || card.card_type === 'DC')),
    ),
    'my/wallet/verifyPass': ofWallet((wallet, { password }) => passwordFault(wallet, password) ?? done()),
    'my/wallet/open': signedIn([], ({ resident }) => hindrance(resident) ?? done({ pub_key: publicKey() })),
    'my/wallet/setPass': signedIn(['password'], ({ resident, fields }) => {
      const password = unsealed(fields.password)
      const fault = hindrance(resident) ?? (/^\d{6}$/.test(password) ? undefined : refused('支付密码须为6位数字'))
      if (fault) return fault
      const { id, profile, application } = resident
      const wallet = (resident.wallet = openWallet(4000 + id, application?.true_name ?? profile.nickname, password))
      Object.assign(profile, { wallet: wallet.id, public_key: publicKey() })
      return done({ wallet_id: wallet.id })
    }),
  },
  pages: agreements,
  openings: {
    ...visitedByNewcomer('wallet_open', 'wallet_set_password', 'open_wallet_unreal'),
    '/hybrid/html/pages/wallet/protocol_index': { given: { title: '支付服务协议', url: 'wallet_protocol' } },
    '/hybrid/html/pages/wallet/common_question': { given: { index: 1 } },
  },
  controls: {
    /**
     * Shows the books of `username`, and changes them: `balance` and `free` in yuan (up to `free` no password is asked for),
     * `wrong` entries of the password so far, of which 5 lock it. The answer to the next payment can `wait` so many ms, and with
     * `lose=1` it never arrives, though the payment does.
     */
    wallet({ city, fields: { username, balance, free, wrong, wait, lose } }) {
      const wallet = city.residents.get(username)?.wallet
      if (!wallet) return
      if (balance) wallet.balance = cents(balance)
      if (free) wallet.free = cents(free)
      if (wrong) wallet.wrong = Number(wrong)
      if (wait || lose) wallet.next = { wait: Number(wait ?? 0), lose: lose === '1' }
      const { payments, cards } = wallet
      return { balance: wallet.balance / 100, wrong: wallet.wrong, payments, cards: cards.length }
    },
  },
  resident: ({ like }) => (like === heyin ? { wallet: { ...openWallet(5001, '苏禾音', '135790', 128650), cards: cards() } } : {}),
} satisfies Area
