import type { Sending } from '@/platform/network'
import { charging, newer } from './requests'
import { askServer } from './server'

/** A company recognises what is in a picture: a face, a bank card, a vehicle licence. */

/** Access token of the recognition service. Both servers issue it, the main server also without a session. */
export async function recognitionToken(from: 'main' | 'charging', signal?: AbortSignal) {
  if (from === 'charging') {
    const path = 'apply/getBaiduAccessToken'
    return (await charging.get<{ access_token?: { access_token?: string } }>(path, {}, { signal }))?.access_token?.access_token
  }
  const options = { whole: true, tokenRequest: false, signal } as const
  return (await newer.get<{ access_token?: string }>('baidu/BaiduToken/getBaiduAccessToken', {}, options)).access_token
}

/** Calls a recognition service by its address. Resolves with `undefined` if that fails, or if the build has no such service. */
export async function recognise<Answer>(service: string, token: string, request: Pick<Sending, 'fields' | 'body'>) {
  if (!service) return
  const { status, body } = await askServer(`${service}?access_token=${encodeURIComponent(token)}`, { method: 'POST', ...request })
  return status === 200 ? (body as Answer) : undefined
}
