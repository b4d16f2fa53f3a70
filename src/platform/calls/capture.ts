import { grantOf, type Grant } from '../system/permissions'
import { openMedia } from '../system/questions'
import { shell } from '../system/shell'

export type Kind = 'audio' | 'video'

/** Why the camera or microphone can't be used. `code` is the call company's number for this problem. */
export interface Fault {
  what: 'warning' | 'error'
  code: number
}

const permissions = { audio: 'microphone', video: 'camera' } as const

const faults: Record<Kind, Record<string, Fault | undefined> & { other: Fault }> = {
  audio: {
    NotAllowedError: { what: 'error', code: 9 },
    NotFoundError: { what: 'error', code: 1359 },
    other: { what: 'warning', code: 1033 },
  },
  video: {
    NotAllowedError: { what: 'error', code: 1501 },
    other: { what: 'warning', code: 16 },
  },
}

/** Opens camera or microphone. Rejects with a `Fault`. */
export async function capture(kind: Kind, constraints: MediaTrackConstraints): Promise<MediaStreamTrack> {
  try {
    const grant = await grantOf(permissions[kind])
    if (grant !== 'granted' && grant !== 'unasked') throw new DOMException('', 'NotAllowedError')
    return (await openMedia({ [kind]: constraints }))!.getTracks()[0]
  } catch (fault) {
    throw faults[kind][(fault as Error).name] ?? faults[kind].other
  }
}

/** Requests the permission in advance, by opening the camera or microphone for a moment. */
export async function requestAccess(kind: Kind): Promise<Grant> {
  const grant = await grantOf(permissions[kind])
  // In a phone's shell, "granted" may also mean that no plugin can read the permission.
  if (grant !== 'unasked' && !(shell && grant === 'granted')) return grant
  return capture(kind, {}).then(
    track => (track.stop(), 'granted'),
    () => 'denied',
  )
}
