import { getCurrentScope, onScopeDispose } from 'vue'
import { decoded } from '@/shared/addresses'
import { PhoneError } from './errors'
import { simulatedPhone, type NetworkState } from './system/phone'
import { startTimeout } from './sending'
import { plugins, shell } from './system/shell'

export type { NetworkState } from './system/phone'

export { send } from './sending'
export type { Fields, Reply, Sending } from './sending'

/**
 * Downloads a file. Rejects with the HTTP status as the error's code if that isn't 2xx, with `size` if the file has more than
 * `maxBytes`, and with "0" if the connection fails or no byte arrives for 30 seconds. The file may be private, so the browser
 * doesn't cache it.
 */
export async function download(
  address: string,
  options: { progress?: (share: number) => void; signal?: AbortSignal; maxBytes?: number } = {},
): Promise<File> {
  const limit = startTimeout(30000, options.signal)
  try {
    const answer = await fetch(address, { signal: limit.signal, credentials: 'omit', cache: 'no-store' })
    if (!answer.ok) throw new PhoneError(String(answer.status))
    const length = Number(answer.headers.get('Content-Length'))
    const parts: BlobPart[] = []
    let received = 0
    options.progress?.(0)
    for (const reader = answer.body!.getReader(); ;) {
      const { done, value } = await reader.read()
      if (done) break
      limit.restart()
      parts.push(value)
      received += value.length
      if (received > (options.maxBytes ?? Infinity)) throw new PhoneError('size')
      if (length) options.progress?.(Math.min(1, received / length))
    }
    const type = answer.headers.get('Content-Type') ?? ''
    return new File(parts, decoded(new URL(address, location.href).pathname.split('/').at(-1)!), { type })
  } catch (fault) {
    throw fault instanceof PhoneError ? fault : new PhoneError('0')
  } finally {
    limit.end()
  }
}

/** What the browser knows about the network. iPhones know nothing, and computers only the speed. */
interface Connection extends EventTarget {
  type?: string
  effectiveType?: keyof typeof mobileNetworks
}

const connection = () => (navigator as { connection?: Connection }).connection

/** The kind of mobile network for each speed that the browser measures. */
const mobileNetworks = {
  'slow-2g': { type: '2g', radio: 'gprs' },
  '2g': { type: '2g', radio: 'edge' },
  '3g': { type: '3g', radio: '3g' },
  '4g': { type: '4g', radio: '4g' },
} as const

/**
 * The state of the network. A connection of unknown kind counts as wifi. Without a connection, the phone counts as having a SIM
 * card but no reception.
 */
export async function networkState(): Promise<NetworkState> {
  const { type, effectiveType = '4g' } = connection() ?? {}
  const isOnline = navigator.onLine
  const kind = type ?? (shell && (await (await plugins()).connectionType()))
  const found =
    !isOnline || kind === 'none'
      ? ({ type: 'none', radio: 'none' } as const)
      : kind === 'cellular'
        ? mobileNetworks[effectiveType]
        : ({ type: 'wifi', radio: 'none' } as const)
  return { ...found, sim: true, airplane: false, ...simulatedPhone.network }
}

/** The handler runs when the kind of network changes, or the phone goes online or offline. */
export function onNetwork(handler: (state: NetworkState) => void) {
  let lastState = networkState()
  const report = async () => handler(await (lastState = networkState()))
  /** Browsers fire "change" for each newly measured speed, even if the kind of network stays the same. */
  const reportChange = async () => {
    const [before, now] = await Promise.all([lastState, networkState()])
    if (before.type !== now.type || before.radio !== now.radio) report()
  }
  const measured = connection()
  // `window.phone` fires "phone-network".
  const events = ['online', 'offline', 'phone-network']
  events.forEach(event => addEventListener(event, report))
  measured?.addEventListener('change', reportChange)
  const end = () => {
    events.forEach(event => removeEventListener(event, report))
    measured?.removeEventListener('change', reportChange)
  }
  if (getCurrentScope()) onScopeDispose(end)
  return end
}
