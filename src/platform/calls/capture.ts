import { grantOf, type Grant } from '../system/permissions'
import { openMedia } from '../system/questions'
import { shell } from '../system/shell'

export type Kind = 'audio' | 'video'

/** By the numbers that the call company gives to what goes wrong. */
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

/** Camera or microphone, running. Rejects with a `Fault`. */
export async function capture(kind: Kind, wish: MediaTrackConstraints): Promise<MediaStreamTrack> {
  try {
    const grant = await grantOf(permissions[kind])
    if (grant !== 'granted' && grant !== 'unasked') throw new DOMException('', 'NotAllowedError')
    return (await openMedia({ [kind]: wish }))!.getTracks()[0]
  } catch (fault) {
    throw faults[kind][(fault as Error).name] ?? faults[kind].other
  }
}

/** Has the user asked now rather than at the first use, for which it is opened for a moment. */
export async function askFor(kind: Kind): Promise<Grant> {
  const grant = await grantOf(permissions[kind])
  // A phone's web view doesn't know what has been asked.
  if (grant !== 'unasked' && !(shell && grant === 'granted')) return grant
  return capture(kind, {}).then(
    track => (track.stop(), 'granted'),
    () => 'denied',
  )
}
