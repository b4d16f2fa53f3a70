import { PhoneError } from './errors'
import { settings } from './settings'
import type { ShownView } from './stack'
import { open } from './views'

export type Service = 'weixin' | 'apple'

/** Apple tells no more than the id. */
export interface OutsideAccount {
  openid: string
  unionid?: string
  nickname?: string
  headimgurl?: string
  sex?: number
  province?: string
  city?: string
  language?: string
}

/** The outside companies whose accounts this phone can sign in with. */
export const list = async (): Promise<Service[]> => (settings.sandbox ? ['weixin', 'apple'] : [])

/** Nothing: the person has cancelled. Rejects with `account` when the company has signed in but tells no account. */
export async function signIn(service: Service): Promise<OutsideAccount | undefined> {
  if (!(await list()).includes(service)) throw new PhoneError('unavailable', service)
  const address = `${settings.sandbox}accounts/${service}`
  const view = (await open(address, { fresh: true, waiting: '' })) as ShownView
  const answer = await answerOf(view, new URL(address).origin)
  view.close()
  if (!answer || answer.cancelled) return
  if (answer.fault) throw new PhoneError(answer.fault)
  if (!answer.account?.openid || (service === 'weixin' && !answer.account.unionid)) throw new PhoneError('account')
  return answer.account
}

export const signOut = async (_service: Service) => {}

interface Answer {
  account?: OutsideAccount
  cancelled?: boolean
  fault?: string
}

/** What the company's page says; nothing when it is closed. Other windows and origins are not heard. */
const answerOf = (view: ShownView, origin: string) =>
  new Promise<Answer | undefined>(resolve => {
    const listen = ({ source, origin: from, data }: MessageEvent) => {
      const page = view.element.value?.querySelector('iframe')?.contentWindow
      if (page && source === page && from === origin && data) end(data)
    }
    const end = (answer?: Answer) => {
      removeEventListener('message', listen)
      resolve(answer)
    }
    addEventListener('message', listen)
    if (view.signal.aborted) end()
    view.signal.addEventListener('abort', () => end())
  })
