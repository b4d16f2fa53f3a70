import type { WalletInfo } from '@/areas/wallet/records'
import type { Area } from '../../city/areas'
import { done, refused, signedIn } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { publicKey } from './keys'

declare module '../../city/residents' {
  interface Resident {
    wallet?: WalletInfo
  }
}

const ownWallet = ({ wallet, profile }: Resident, id: string) =>
  wallet && Number(id) === profile.wallet ? done(wallet) : refused('您还没有开通钱包')

const opened = (): WalletInfo => ({
  balance: '1286.50',
  sub_acc: '8801002600005001',
  payment_code: '880100265001',
  is_bind: 1,
  name: '苏禾音',
  public_key: publicKey(),
  no_secret: 0,
  no_secret_limit: '200',
  open_gesture: 0,
})

export default {
  main: {
    'my/wallet/getWallet': signedIn(['wallet_id'], ({ resident, fields }) => ownWallet(resident, fields.wallet_id)),
    'my/wallet/withdrawDetail': signedIn(['wallet_id'], ({ resident, fields }) => ownWallet(resident, fields.wallet_id)),
  },
  resident: ({ like }) => ({ wallet: like === heyin ? opened() : undefined }),
} satisfies Area
