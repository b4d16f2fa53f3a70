import { refused, signedIn, type Call, type Endpoint } from '../../city/frame'
import type { Resident } from '../../city/residents'
import type { Wallet } from './books'

/** Wrappers for endpoints about a wallet. */

type WalletCall<F extends string> = Call<F> & { resident: Resident; wallet: Wallet }

/** An endpoint that answers only the owner of the wallet. */
export const ofWallet = <F extends string>(needs: F[], answer: (call: WalletCall<F>) => object | Promise<object>): Endpoint =>
  signedIn(needs, call => {
    const { wallet } = call.resident
    const isOwn = wallet && (call.fields.wallet_id === undefined || Number(call.fields.wallet_id) === wallet.id)
    return isOwn ? answer({ ...call, wallet }) : refused('您还没有开通钱包')
  })

/** This error code makes the app open the gesture lock. */
const LOCKED = 101

/** Like `ofWallet`. If the gesture lock is on, the request also needs its token. */
export const ofUnlockedWallet = <F extends string>(
  needs: F[],
  answer: (call: WalletCall<F>) => object | Promise<object>,
): Endpoint =>
  ofWallet(needs, call => {
    const { gesture, token } = call.wallet
    return gesture && call.fields.gesture_token !== token ? refused('手势密码已过期，请重新解锁', LOCKED) : answer(call)
  })
