import { hybrid } from '@/api/requests'
import { onNetwork } from '@/platform/network'
import { read, remove, write } from '@/platform/storage'
import { registerForPush } from '@/platform/system/push'

/** Store key of the resident for whom this device isn't registered yet. Until it is, no push messages arrive. */
const UNKNOWN = 'jk_unregistered_device'

let underWay = false

async function register() {
  const userid = read(UNKNOWN)
  if (!userid || underWay) return
  underWay = true
  const { id, token } = await registerForPush()
  const asked = hybrid.get('login/front_user/sendClientId', { client_id: id, token, userid }, { tokenRequest: false })
  const isDone = await asked.then(
    () => true,
    () => false,
  )
  underWay = false
  if (isDone && read(UNKNOWN) === userid) remove(UNKNOWN)
}

/** Registers this device for the resident's push messages. */
export function sendClientId(user: string) {
  write(UNKNOWN, user)
  return register()
}

/** Retries a failed registration when the app starts, and when the network returns. */
export function useDeviceRegistration() {
  register()
  onNetwork(register)
}
