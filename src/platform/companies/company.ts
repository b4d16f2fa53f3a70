import { settings } from '../settings'
import type { ShownView } from '../navigation/stack'
import { open } from '../views'

/**
 * Asks the person something in another company's app, which the sandbox plays in a page over this one. Nothing when that
 * was closed.
 */
export async function askInCompany<A>(path: string): Promise<A | undefined> {
  const address = `${settings.sandbox}${path}`
  const view = (await open(address, { fresh: true, waiting: '' })) as ShownView
  const answer = await answerOf<A>(view, new URL(address).origin)
  view.close()
  return answer
}

/** What the company's page says. Other windows and origins are not heard. */
const answerOf = <A>(view: ShownView, origin: string) =>
  new Promise<A | undefined>(resolve => {
    const listen = ({ source, origin: from, data }: MessageEvent) => {
      const page = view.element.value?.querySelector('iframe')?.contentWindow
      if (page && source === page && from === origin && data) end(data)
    }
    const end = (answer?: A) => {
      removeEventListener('message', listen)
      resolve(answer)
    }
    addEventListener('message', listen)
    if (view.signal.aborted) end()
    view.signal.addEventListener('abort', () => end())
  })
