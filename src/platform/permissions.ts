import { played, play, type Grant, type Permission } from './phone'
import { settings } from './settings'

export type { Grant, Permission } from './phone'

/** What a browser asks for by itself at the first use. */
const names: Partial<Record<Permission, PermissionName>> = {
  location: 'geolocation',
  camera: 'camera' as PermissionName,
  microphone: 'microphone' as PermissionName,
  notices: 'notifications',
}

/** Asks nobody. What a browser doesn't know is granted. */
export async function check(permission: Permission): Promise<Grant> {
  const set = played.grants?.[permission]
  if (set) return set
  const name = names[permission]
  const status = name && (await navigator.permissions?.query({ name }).catch(() => undefined))
  return status ? ({ granted: 'granted', prompt: 'unasked', denied: 'blocked' } as const)[status.state] : 'granted'
}

/** Asks the user where the system wants to. */
export const request = (...permissions: Permission[]): Promise<Grant[]> =>
  Promise.all(
    permissions.map(async permission => {
      const grant = await check(permission)
      return grant === 'unasked' ? ask(permission) : grant
    }),
  )

/** A browser asks by itself at the first use, but for notices. */
async function ask(permission: Permission): Promise<Grant> {
  if (permission !== 'notices' || played.grants?.notices) return 'granted'
  return (await globalThis.Notification?.requestPermission()) === 'granted' ? 'granted' : 'denied'
}

/** The phone's settings for this app, or for its location service. In the sandbox that grants what was refused. */
export function openSettings(page: 'app' | 'location') {
  if (!settings.sandbox) return
  const grants = { ...played.grants }
  for (const [permission, grant] of Object.entries(grants))
    if ((grant === 'off') === (page === 'location')) grants[permission as Permission] = 'granted'
  play({ grants })
  window.open(`${settings.sandbox}settings`, '_blank', 'noopener')
}
