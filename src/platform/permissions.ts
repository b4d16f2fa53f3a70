import { played, play, type Grant, type Permission } from './phone'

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

/** Asks the user where the system wants to; the first use asks in a browser. */
export async function request(...permissions: Permission[]): Promise<Grant[]> {
  return Promise.all(
    permissions.map(async permission => {
      const grant = await check(permission)
      return grant === 'unasked' ? 'granted' : grant
    }),
  )
}

/** The phone's settings for this app, or for its location service. In the sandbox that grants what was refused. */
export function openSettings(page: 'app' | 'location') {
  const grants = { ...played.grants }
  for (const [permission, grant] of Object.entries(grants))
    if (page === 'location' ? grant === 'off' : grant !== 'off') grants[permission as Permission] = 'granted'
  if (played.grants) play({ grants })
}
