import { listOf } from '@/api/answers'
import { selectChargeUser } from '@/api/chargeUser'
import { charging } from '@/api/requests'
import { read, write } from '@/platform/storage'
import { textOf } from '@/shared/texts'
import type { ChargeUserInfo } from './records'

/** The latest answer, and the charging account that it is about. It contains the identity number, so it isn't stored. */
let latest: { account: string; info: ChargeUserInfo } | undefined

/** Loads what the operator knows of the driver. Also stores what other pages of the charging section need. */
export async function getUserInfo(signal?: AbortSignal) {
  const info = await charging.get<ChargeUserInfo>('user/userInfo', {}, { signal, needs: 'user_info' })
  latest = { account: read('e_user_id'), info }
  write('e_mobile', textOf(info.user_info.mobile))
  write('charge_no_secret_config', JSON.stringify(listOf(info.charge_no_secret_config)))
  return info
}

/** What `getUserInfo` has last returned, if that is about the signed-in resident's charging account. */
export const latestUserInfo = () => (latest?.account === selectChargeUser()?.e_user_id ? latest?.info : undefined)
