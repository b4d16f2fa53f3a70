import { receiveLink } from '../app'
import { closeTopDialog } from '../dialogs'
import { startAt } from '../pages'
import { changeSimulatedPhone, simulatedPhone, type Grant, type NetworkState, type Permission, type System } from './phone'
import { notices, receive, receiveTap } from './push'
import { send, type Fields } from '../network'
import { settings } from '../settings'
import { topPage } from '../navigation/stack'

/** Makes `window.phone`, by which a person or a test simulates the phone's system. It exists only in the sandbox. */
export function windowPhone(backKey: () => void) {
  const city = async (control: string, fields: Fields = {}): Promise<unknown> =>
    JSON.parse((await send(`${settings.sandbox}control/${control}`, { fields })).text)
  const setVisibility = (state: DocumentVisibilityState) => {
    Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }
  return {
    /** This and `apps` take effect after a reload. */
    system: (system: System) => changeSimulatedPhone({ system }),
    apps: (...apps: string[]) => changeSimulatedPhone({ apps }),
    /** A push message arrives. */
    push: (payload: unknown) => receive(payload),
    /** The user taps a push message. */
    tap: (payload: unknown) => receiveTap(payload),
    /** The notifications that the phone shows. */
    notices,
    /** Another app opens a link to this one. */
    link: (address: string) => receiveLink(address),
    back: () => backKey(),
    /** Opens any route as the only page, even one that is closed to links. */
    open(route: string, params?: object) {
      while (closeTopDialog());
      return startAt(route, params)
    },
    /** The addresses of the page that shows and of the views in it. */
    shown: () => [topPage()?.route, ...(topPage()?.views ?? []).map(view => view.address)],
    /** The user switches to another app. */
    leave: () => setVisibility('hidden'),
    comeBack: () => setVisibility('visible'),
    /** From now on the sandbox offers a newer version. */
    update: () => city('version', { newer: 1 }),
    /** Calls a control of the sandbox, by which people and companies do their part. `README.md` lists the controls. */
    city,
    network(state: Partial<NetworkState>) {
      changeSimulatedPhone({ network: { ...simulatedPhone.network, ...state } })
      dispatchEvent(new Event('phone-network'))
    },
    permit: (permission: Permission, grant: Grant) =>
      changeSimulatedPhone({ grants: { ...simulatedPhone.grants, [permission]: grant } }),
    /** Sets the phone's position, and how many ms it takes to find that. Without a point, it can't find its position. */
    place: (point?: { lng: number; lat: number }, search?: number) => changeSimulatedPhone({ place: point ?? null, search }),
  }
}

declare global {
  interface Window {
    phone?: ReturnType<typeof windowPhone>
  }
}
