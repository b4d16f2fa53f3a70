import { getCurrentScope, onScopeDispose } from 'vue'
import { decoded } from '@/shared/addresses'
import { PhoneError } from './errors'
import { played, type NetworkState } from './system/phone'
import { limited } from './sending'

export type { NetworkState } from './system/phone'

export { send } from './sending'
export type { Fields, Reply, Sending } from './sending'

/**
 * Rejects with the HTTP status as its code unless that is 2xx. The time-out runs from the last byte. The browser keeps no copy
 * of its own, so what is private stays so.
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

/** A browser without a connection counts as a SIM without reception; what is not known counts as wifi. */
export async function state(): Promise<NetworkState> {
  const found: NetworkState = navigator.onLine
    ? { type: 'wifi', radio: 'none', sim: true, airplane: false }
    : { type: 'none', radio: 'none', sim: true, airplane: false }
  return { ...found, ...played.network }
}

export function onNetwork(handler: (state: NetworkState) => void) {
  const tell = async () => handler(await state())
  const events = ['online', 'offline', 'phone-network']
  events.forEach(event => addEventListener(event, tell))
  const end = () => events.forEach(event => removeEventListener(event, tell))
  if (getCurrentScope()) onScopeDispose(end)
  return end
}
