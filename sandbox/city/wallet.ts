/*
 * Both wallet endpoints answer with the resident's whole wallet object, and refuse if there is
 * none or if wallet_id differs from the one in the profile.
 */
import { done, refused, signedIn, type Family } from './frame'
import type { Resident } from './residents'

const ownWallet = ({ wallet, profile }: Resident, id: string) =>
  wallet && Number(id) === profile.wallet ? done(wallet) : refused('您还没有开通钱包')

export const wallet: Family = {
  'my/wallet/getWallet': signedIn(['wallet_id'], ({ resident, fields }) => ownWallet(resident, fields.wallet_id)),
  'my/wallet/withdrawDetail': signedIn(['wallet_id'], ({ resident, fields }) => ownWallet(resident, fields.wallet_id)),
}
