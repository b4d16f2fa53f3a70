import { getCurrentScope, onScopeDispose } from 'vue'
import { decoded } from '@/shared/addresses'
import { PhoneError } from './errors'
import { played, type NetworkState } from './system/phone'
import { limited } from './sending'
import { plugins, shell } from './system/shell'

export type { NetworkState } from './system/phone'

export { send } from './sending'
export type { Fields, Reply, Sending } from './sending'

/**
 * Rejects with the HTTP status as the error's code unless that is 2xx, and 30 seconds after the last byte. The file may be
 * private, so the browser doesn't cache it.
 */
export async function download(
  address: string,
  options: { progress?: (share: number) => void; signal?: AbortSignal; most?: number /* bytes */ } = {},
): Promise<File> {
  const limit = limited(30000, options.signal)
  try {
    const answer = await fetch(address, { signal: limit.signal, credentials: 'omit', cache: 'no-store' })
    if (!answer.ok) throw new PhoneError(String(answer.status))
    const length = Number(answer.headers.get('Content-Length'))
    const parts: BlobPart[] = []
    let had = 0
    options.progress?.(0)
    for (const reader = answer.body!.getReader(); ;) {
      const { done, value } = await reader.read()
      if (done) break
      limit.startAnew()
      parts.push(value)
      had += value.length
      if (had > (options.most ?? Infinity)) throw new PhoneError('size')
      if (length) options.progress?.(Math.min(1, had / length))
    }
    const type = answer.headers.get('Content-Type') ?? ''
    return new File(parts, decoded(new URL(address, location.href).pathname.split('/').at(-1)!), { type })
  } catch (fault) {
    throw fault instanceof PhoneError ? fault : new PhoneError('0')
  } finally {
    limit.end()
  }
}

/** The browser's network information. iPhones have none; computers only have the speed. */
interface Connection extends EventTarget {
  type?: string
  effectiveType?: keyof typeof mobile
}

const connection = () => (navigator as { connection?: Connection }).connection

/** The kind of mobile network, by its measured speed. */
const mobile = {
  'slow-2g': { type: '2g', radio: 'gprs' },
  '2g': { type: '2g', radio: 'edge' },
  '3g': { type: '3g', radio: '3g' },
  '4g': { type: '4g', radio: '4g' },
} as const

/** An unknown connection counts as wifi. Without one, the phone counts as having a SIM but no reception. */
export async function state(): Promise<NetworkState> {
  const { type, effectiveType = '4g' } = connection() ?? {}
  const isOnline = navigator.onLine
  const kind = type ?? (shell && (await (await plugins()).connectionType()))
  const found =
    !isOnline || kind === 'none'
      ? ({ type: 'none', radio: 'none' } as const)
      : kind === 'cellular'
        ? mobile[effectiveType]
        : ({ type: 'wifi', radio: 'none' } as const)
  return { ...found, sim: true, airplane: false, ...played.network }
}

export function onNetwork(handler: (state: NetworkState) => void) {
  let last = state()
  const tell = async () => handler(await (last = state()))
  /** Browsers report each newly measured speed, even if the kind of network stays the same. */
  const compare = async () => {
    const [before, now] = await Promise.all([last, state()])
    if (before.type !== now.type || before.radio !== now.radio) tell()
  }
  const measured = connection()
  const events = ['online', 'offline', 'phone-network']
  events.forEach(event => addEventListener(event, tell))
  measured?.addEventListener('change', compare)
  const end = () => {
    events.forEach(event => removeEventListener(event, tell))
    measured?.removeEventListener('change', compare)
  }
  if (getCurrentScope()) onScopeDispose(end)
  return end
}
