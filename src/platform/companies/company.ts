import { settings } from '../settings'
import type { ShownView } from '../navigation/stack'
import { open } from '../views'

/**
 * Opens another company's app, which the sandbox stands in for with a page in a web view. Returns the app's answer, or
 * `undefined` if the user has closed it.
 */
export async function askCompany<A>(path: string): Promise<A | undefined> {
  const address = `${settings.sandbox}${path}`
  // Each question gets a new view, and a waiting indicator without a text until the company's page shows.
  const view = (await open(address, { evenIfOpen: true, waiting: '' })) as ShownView
  const answer = await answerOf<A>(view, new URL(address).origin)
  view.close()
  return answer
}

/** The first message from the company's page. Messages from other windows and origins are ignored. */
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
