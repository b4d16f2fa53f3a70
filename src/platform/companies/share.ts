import { PhoneError } from '../errors'
import { send as request } from '../network'
import { simulatedPhone } from '../system/phone'
import { settings } from '../settings'

/** The app that each target needs on the phone. */
const clients = { chat: 'weixin', moments: 'weixin', weibo: 'sinaweibo' }
export type Target = keyof typeof clients

export interface SharedContent {
  title?: string
  text?: string
  /** Without a link the picture itself is shared. */
  link?: string
  picture?: string
}

const isInstalled = (client: string) => simulatedPhone.apps?.includes(client) !== false

/** The targets whose app is installed. Rejects with `unreadable` where the phone can't tell. */
export async function targets() {
  if (!settings.sandbox) return []
  const { status, text } = await request(`${settings.sandbox}targets`)
  if (status !== 200) throw new PhoneError('unreadable', text)
  return (Object.keys(clients) as Target[]).filter(target => isInstalled(clients[target]))
}

/**
 * Returns true if the target reports success, and false if the user has cancelled or it has failed. Rejects with `client` if the
 * target's app isn't installed, with `unavailable` if this build can't share, and with 403 if the company refuses this app.
 */
export async function send(target: Target, what: SharedContent) {
  if (!settings.sandbox) throw new PhoneError('unavailable')
  if (!isInstalled(clients[target])) throw new PhoneError('client')
  const { status, text } = await request(`${settings.sandbox}share`, { method: 'POST', fields: { target, ...what } })
  if (status === 403) throw new PhoneError('403', text)
  return status === 200
}

/** Opens a mini program of WeChat. Rejects with `client` if WeChat isn't installed, or if this build can't open any. */
export async function openMiniProgram(id: string) {
  if (!settings.sandbox || !isInstalled('weixin')) throw new PhoneError('client')
  window.open(`${settings.sandbox}app?address=${encodeURIComponent(`weixin://${id}`)}`, '_blank', 'noopener')
}
