import { hybrid } from '@/api/requests'
import { onNetwork } from '@/platform/network'
import { read, remove, write } from '@/platform/storage'
import { registerForPush } from '@/platform/system/push'

/** Store key for the id of a resident who gets no push messages yet, because this device isn't registered for them. */
const UNREGISTERED = 'jk_unregistered_device'

let isRegistering = false

async function register() {
  const userid = read(UNREGISTERED)
  if (!userid || isRegistering) return
  isRegistering = true
  const { id, token } = await registerForPush()
  const request = hybrid.get('login/front_user/sendClientId', { client_id: id, token, userid }, { tokenRequest: false })
  const isDone = await request.then(
    () => true,
    () => false,
  )
  isRegistering = false
  if (isDone && read(UNREGISTERED) === userid) remove(UNREGISTERED)
}

/** Registers this device for the resident's push messages. */
export function sendClientId(userId: string) {
  write(UNREGISTERED, userId)
  return register()
}

/** Retries a failed registration when the app starts, and when the network returns. */
export function useDeviceRegistration() {
  register()
  onNetwork(register)
}
