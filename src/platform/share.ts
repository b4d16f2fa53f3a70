/*
 * Hands shared content and mini programs to the sandbox address in the settings. Without that
 * address no targets are offered, and both actions throw a `PhoneError` with the code `client`.
 */
import { PhoneError } from './errors'
import { send as post } from './network'
import { played } from './phone'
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

/** Needs WeChat on the phone. */
export async function openMiniProgram(id: string) {
  // An unset `apps` counts as having the app: `undefined` isn't `false`, so only a list without
  // `weixin` throws.
  if (!settings.sandbox || played.apps?.includes('weixin') === false) throw new PhoneError('client')
  window.open(`${settings.sandbox}app?address=${encodeURIComponent(`weixin://${id}`)}`, '_blank', 'noopener')
}
