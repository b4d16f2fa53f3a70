import { getCurrentScope, onScopeDispose } from 'vue'
import { decoded } from '@/shared/addresses'
import { PhoneError } from './errors'
import { played, type NetworkState } from './phone'

export type { NetworkState } from './phone'

export type Fields = Record<string, string | number | string[] | undefined>

export interface Sending {
  method?: string
  /** In the query of a GET, else form-encoded in the body; in their order. */
  fields?: Fields
  body?: string | FormData
  type?: string
  timeout?: number
  signal?: AbortSignal
}

/** Status 0 is every way to get no answer. */
export interface Reply {
  status: number
  type: string
  text: string
  /** Ended by its own signal: nobody waits for it any more. */
  aborted?: boolean
}

const encode = (fields: Fields) =>
  new URLSearchParams(
    Object.entries(fields).flatMap(([name, value]) =>
      Array.isArray(value) ? value.map(one => [`${name}[]`, one]) : value === undefined ? [] : [[name, String(value)]],
    ),
  ).toString()

/** Never rejects. */
export async function send(
  address: string,
  { method = 'GET', fields = {}, body, type, timeout = 30000, signal }: Sending = {},
): Promise<Reply> {
  const inQuery = method.toUpperCase() === 'GET'
  const query = inQuery && encode(fields)
  const limit = limited(timeout, signal)
  try {
    limit.signal.throwIfAborted()
    const asked = fetch(query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address, {
      method: method.toUpperCase(),
      body: inQuery ? undefined : (body ?? encode(fields)),
      headers: inQuery || body instanceof FormData ? {} : { 'Content-Type': type ?? 'application/x-www-form-urlencoded' },
      signal: limit.signal,
      credentials: 'omit',
      // Answers hold what is private, and some addresses that are only asked make an order.
      cache: 'no-store',
    })
    const answer = await Promise.race([asked, aborted(limit.signal)])
    return { status: answer.status, type: answer.headers.get('Content-Type') ?? '', text: await answer.text() }
  } catch {
    return { status: 0, type: '', text: '', aborted: signal?.aborted }
  } finally {
    limit.end()
  }
}

/** A phone's shell goes on waiting for the answer to a POST, whatever the signal says. */
const aborted = (signal: AbortSignal) => new Promise<never>((_, reject) => signal.addEventListener('abort', reject))

/** Breaks a request off when its caller ends it, or once nothing has come for so many ms. */
function limited(time: number, caller?: AbortSignal) {
  const ending = new AbortController()
  const breakOff = () => ending.abort()
  let timer = setTimeout(breakOff, time)
  caller?.addEventListener('abort', breakOff)
  if (caller?.aborted) breakOff()
  return {
    signal: ending.signal,
    startAnew() {
      clearTimeout(timer)
      timer = setTimeout(breakOff, time)
    },
    end() {
      clearTimeout(timer)
      caller?.removeEventListener('abort', breakOff)
    },
  }
}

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
