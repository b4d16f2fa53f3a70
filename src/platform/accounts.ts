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
  if (answer?.fault) throw new PhoneError(answer.fault)
  const account = answer?.account
  if (account && !account[service === 'weixin' ? 'unionid' : 'openid']) throw new PhoneError('account', service)
  return account
}

/** A browser keeps nobody signed in at the company. */
export async function signOut(service: Service) {
  if (!(await list()).includes(service)) throw new PhoneError('unavailable', service)
}

interface Answer {
  account?: OutsideAccount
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
