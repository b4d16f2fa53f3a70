import { grantOf, type Grant } from '../system/permissions'
import { openMedia } from '../system/questions'
import { shell } from '../system/shell'

export type Kind = 'audio' | 'video'

/** With the call company's error code. */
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
export async function capture(kind: Kind, wish: MediaTrackConstraints): Promise<MediaStreamTrack> {
  try {
    const grant = await grantOf(permissions[kind])
    if (grant !== 'granted' && grant !== 'unasked') throw new DOMException('', 'NotAllowedError')
    return (await openMedia({ [kind]: wish }))!.getTracks()[0]
  } catch (fault) {
    throw faults[kind][(fault as Error).name] ?? faults[kind].other
  }
}

/** Requests the permission before the first use, by opening the device for a moment. */
export async function askFor(kind: Kind): Promise<Grant> {
  const grant = await grantOf(permissions[kind])
  // In a phone's shell, "granted" may also mean that the permission can't be read.
  if (grant !== 'unasked' && !(shell && grant === 'granted')) return grant
  return capture(kind, {}).then(
    track => (track.stop(), 'granted'),
    () => 'denied',
  )
}
