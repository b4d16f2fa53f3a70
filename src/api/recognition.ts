import type { Sending } from '@/platform/network'
import { newer } from './requests'
import { askServer } from './server'

/** A company recognises what is in a picture: a face, a bank card, a vehicle licence. */

/** By it the company knows who asks. Both servers hand one out, and the main server does so without a session too. */
export async function recognitionToken(from: 'main' | 'charging', signal?: AbortSignal) {
  if (from === 'charging') {
    const options = { chargeRequest: true, signal } as const
    return (await newer.get<{ access_token?: { access_token?: string } }>('apply/getBaiduAccessToken', {}, options))?.access_token
      ?.access_token
  }
  const options = { whole: true, tokenRequest: false, signal } as const
  return (await newer.get<{ access_token?: string }>('baidu/BaiduToken/getBaiduAccessToken', {}, options)).access_token
}

/** Asks one of the company's services, as a form (`fields`) or with a text (`body`). Nothing without an answer, or a service. */
export async function recognise<Answer>(service: string, token: string, asked: Pick<Sending, 'fields' | 'body'>) {
  if (!service) return
  const { status, body } = await askServer(`${service}?access_token=${encodeURIComponent(token)}`, { method: 'POST', ...asked })
  return status === 200 ? (body as Answer) : undefined
}
