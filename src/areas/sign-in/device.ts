import { hybrid } from '@/api/requests'
import { onNetwork } from '@/platform/network'
import { read, remove, write } from '@/platform/storage'
import { client } from '@/platform/system/push'

/** Whose device the server doesn't know yet. Until it does, no message reaches them here. */
const UNKNOWN = 'jk_unregistered_device'

let underWay = false

async function register() {
  const userid = read(UNKNOWN)
  if (!userid || underWay) return
  underWay = true
  const { id, token } = await client()
  const asked = hybrid.get('login/front_user/sendClientId', { client_id: id, token, userid }, { tokenRequest: false })
  const isDone = await asked.then(
    () => true,
    () => false,
  )
  underWay = false
  if (isDone && read(UNKNOWN) === userid) remove(UNKNOWN)
}

/** Tells the server on which device that resident has signed in. */
export function sendClientId(user: string) {
  write(UNKNOWN, user)
  return register()
}

/** Tries again what got lost: as the app starts, and when the network returns. */
export function useDeviceRegistration() {
  register()
  onNetwork(register)
}
