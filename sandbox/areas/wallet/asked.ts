import { refused, signedIn, type Call, type Endpoint } from '../../city/frame'
import type { Resident } from '../../city/residents'
import type { Wallet } from './books'

/** Wrappers for endpoints about a wallet. */

/** Answers of the wallet have an `error_code` only. */
export const good = (data?: unknown) => ({ error_code: 0, error_msg: '', data })

type Asked<F extends string> = Call<F> & { resident: Resident; wallet: Wallet }

/** For the owner of the wallet only. */
export const ofWallet = <F extends string>(needs: F[], answer: (asked: Asked<F>) => object | Promise<object>): Endpoint =>
  signedIn(needs, call => {
    const { wallet } = call.resident
    const isOwn = wallet && (call.fields.wallet_id === undefined || Number(call.fields.wallet_id) === wallet.id)
    return isOwn ? answer({ ...call, wallet }) : refused('您还没有开通钱包')
  })

/** The same, and only with the token of the gesture lock, if that is on. */
export const unlocked = <F extends string>(needs: F[], answer: (asked: Asked<F>) => object | Promise<object>): Endpoint =>
  ofWallet(needs, asked => {
    const { gesture, token } = asked.wallet
    return gesture && asked.fields.gesture_token !== token ? refused('手势密码已过期，请重新解锁', 101) : answer(asked)
  })
