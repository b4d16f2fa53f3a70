import { settings } from '../settings'
import { simulatedPhone, changeSimulatedPhone, type Grant, type Permission } from './phone'
import { inTurn } from './questions'
import { plugins, shell } from './shell'

export type { Grant, Permission } from './phone'

/** The browser's names of the permissions that it knows. */
const names: Partial<Record<Permission, PermissionName>> = {
  location: 'geolocation',
  camera: 'camera' as PermissionName,
  microphone: 'microphone' as PermissionName,
  notices: 'notifications',
}

/** Reads the permission without asking the user. Permissions that the browser doesn't know count as granted. */
export async function grantOf(permission: Permission): Promise<Grant> {
  const simulated = simulatedPhone.grants?.[permission]
  if (simulated) return simulated
  // A phone's web view reports "denied" for permissions that it hasn't asked for yet.
  if (shell) return (await plugins()).grantOf(permission)
  const name = names[permission]
  // A browser that has been refused doesn't ask again, so its "denied" is our `blocked`.
  const status = name && (await navigator.permissions?.query({ name }).catch(() => undefined))
  return status ? ({ granted: 'granted', prompt: 'unasked', denied: 'blocked' } as const)[status.state] : 'granted'
}

/**
 * Requests the permissions in advance where the platform requires it: on Android all of them, elsewhere only `notices`. All
 * others are requested at their first use, and count as granted until then.
 */
export const requestGrants = (...permissions: Permission[]): Promise<Grant[]> =>
  Promise.all(
    permissions.map(async permission => {
      const mustRequest = !simulatedPhone.grants?.[permission] && (shell === 'android' || permission === 'notices')
      const grant = await (mustRequest ? request(permission) : grantOf(permission))
      return grant === 'unasked' ? 'granted' : grant
    }),
  )

async function request(permission: Permission): Promise<Grant> {
  if (shell) return inTurn(async () => (await plugins()).grantOf(permission, { asks: true }))
  return (await globalThis.Notification?.requestPermission()) === 'granted' ? 'granted' : 'denied'
}

/**
 * Opens the phone's settings for this app, or for the location service. In the sandbox, this grants what was refused there.
 * Returns false if the app can't open them.
 */
export async function openSettings(page: 'app' | 'location') {
  if (shell) return shell === 'ios' && (await plugins()).openApp('app-settings:')
  if (!settings.sandbox) return false
  const grants = { ...simulatedPhone.grants }
  for (const [permission, grant] of Object.entries(grants))
    // `off`: the location service is switched off.
    if ((grant === 'off') === (page === 'location')) grants[permission as Permission] = 'granted'
  changeSimulatedPhone({ grants })
  window.open(`${settings.sandbox}settings`, '_blank', 'noopener')
  return true
}
