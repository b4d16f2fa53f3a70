import { receiveLink } from '../app'
import { closeTopDialog } from '../dialogs'
import { startAt } from '../pages'
import { play, played, type Grant, type NetworkState, type Permission, type System } from './phone'
import { notices, receive, receiveTap } from './push'
import { send, type Fields } from '../network'
import { settings } from '../settings'
import { topPage } from '../navigation/stack'

/** By `window.phone` a person or a test is the phone's system, when the app runs against the sandbox. */
export function windowPhone(backKey: () => void) {
  const city = async (control: string, fields: Fields = {}): Promise<unknown> =>
    JSON.parse((await send(`${settings.sandbox}control/${control}`, { fields })).text)
  const visible = (state: DocumentVisibilityState) => {
    Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }
  return {
    /** Takes effect after a reload, as `apps` does. */
    system: (system: System) => play({ system }),
    apps: (...apps: string[]) => play({ apps }),
    /** A message arrives, or is tapped. `notices` are those that the system shows. */
    push: (payload: unknown) => receive(payload),
    tap: (payload: unknown) => receiveTap(payload),
    notices,
    link: (address: string) => receiveLink(address),
    back: () => backKey(),
    /** Opens any route as the only page, even one that is closed to links. */
    open(route: string, params?: object) {
      while (closeTopDialog());
      return startAt(route, params)
    },
    /** The addresses of the page that shows and of the views in it. */
    shown: () => [topPage()?.route, ...(topPage()?.views ?? []).map(view => view.address)],
    leave: () => visible('hidden'),
    comeBack: () => visible('visible'),
    /** From now on the sandbox offers a newer version. */
    update: () => city('version', { newer: 1 }),
    /** Calls one of the sandbox's controls: see README.md. */
    city,
    network(state: Partial<NetworkState>) {
      play({ network: { ...played.network, ...state } })
      dispatchEvent(new Event('phone-network'))
    },
    permit: (permission: Permission, grant: Grant) => play({ grants: { ...played.grants, [permission]: grant } }),
    /** Where it is, and how long it looks for that; without a point it doesn't know. */
    place: (point?: { lng: number; lat: number }, search?: number) => play({ place: point ?? null, search }),
  }
}

declare global {
  interface Window {
    phone?: ReturnType<typeof windowPhone>
  }
}
