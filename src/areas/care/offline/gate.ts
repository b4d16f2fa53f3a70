import { getNetwork } from '@/api/usableNetwork'
import { during, tell } from '@/platform/dialogs'

/** Only where there is no network may a visit be made without one; elsewhere the worker is told so. */
export async function isWithoutNetwork() {
  const online = await during(getNetwork())
  if (online) await tell('不符合离线服务条件', { title: '提示' })
  return !online
}
