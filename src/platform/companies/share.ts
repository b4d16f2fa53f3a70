import { PhoneError } from '../errors'
import { send as post } from '../network'
import { played } from '../system/phone'
import { settings } from '../settings'

/** The app on the phone that takes what is shared. */
const clients = { chat: 'weixin', moments: 'weixin', weibo: 'sinaweibo' }
export type Target = keyof typeof clients

export interface Shared {
  title?: string
  text?: string
  /** Without a link the picture itself is shared. */
  link?: string
  picture?: string
}

const isInstalled = (client: string) => played.apps?.includes(client) !== false

/** The targets whose app is installed. */
export const targets = async () =>
  settings.sandbox ? (Object.keys(clients) as Target[]).filter(target => isInstalled(clients[target])) : []

/**
 * True when the target reports it done, false when the person has cancelled. Rejects with `client` where its app isn't
 * installed, with `unavailable` where nothing can be shared.
 */
export async function send(target: Target, what: Shared) {
  if (!settings.sandbox) throw new PhoneError('unavailable')
  if (!isInstalled(clients[target])) throw new PhoneError('client')
  const { status } = await post(`${settings.sandbox}share`, { method: 'POST', fields: { target, ...what } })
  if (status !== 200) throw new PhoneError('unavailable')
  return true
}

/** Needs WeChat on the phone. */
export async function openMiniProgram(id: string) {
  if (!settings.sandbox || !isInstalled('weixin')) throw new PhoneError('client')
  window.open(`${settings.sandbox}app?address=${encodeURIComponent(`weixin://${id}`)}`, '_blank', 'noopener')
}
