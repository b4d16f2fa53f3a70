import { PhoneError } from './errors'
import { send as post } from './network'
import { settings } from './settings'

export type Target = 'chat' | 'moments' | 'weibo'

export interface Shared {
  title?: string
  text?: string
  link?: string
  picture?: string
}

export const targets = async (): Promise<Target[]> => (settings.sandbox ? ['chat', 'moments', 'weibo'] : [])

/** True when the target reports it done, false when the person has cancelled. */
export async function send(target: Target, what: Shared) {
  if (!settings.sandbox) throw new PhoneError('client')
  const { status } = await post(`${settings.sandbox}share`, { method: 'POST', fields: { target, ...what } })
  if (status !== 200) throw new PhoneError('client')
  return true
}
