import { prefetched } from './prefetch'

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

/** Status 0: no answer, for whatever reason. */
export interface Reply {
  status: number
  type: string
  text: string
  /** The caller has aborted the request. */
  aborted?: boolean
}

const unsent: Reply = { status: 0, type: '', text: '', aborted: true }

const encode = (fields: Fields) =>
  new URLSearchParams(
    Object.entries(fields).flatMap(([name, value]) =>
      Array.isArray(value) ? value.map(one => [`${name}[]`, one]) : value === undefined ? [] : [[name, String(value)]],
    ),
  ).toString()

function withQuery(address: string, fields: Fields) {
  const query = encode(fields)
  return query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address
}

/** The default timeout in ms: 30 seconds, and one more for every 8 KB to be sent, since the network may be weak. */
function timeFor(sent: string | FormData = '') {
  const parts = typeof sent === 'string' ? [sent] : [...sent.values()]
  const size = parts.reduce((sum, part) => sum + (typeof part === 'string' ? part.length : part.size), 0)
  return 30_000 + Math.floor(size / 8192) * 1000
}

let maySend = () => true

/** While `test` returns false, nothing is sent, and requests under way end as aborted. */
export const sendOnlyIf = (test: () => boolean) => void (maySend = test)

/** Never rejects. The default timeout grows with the size of the request. */
export async function send(
  address: string,
  { method = 'GET', fields = {}, body, type, timeout, signal }: Sending = {},
): Promise<Reply> {
  if (!maySend()) return unsent
  const inQuery = method.toUpperCase() === 'GET'
  const question = inQuery ? withQuery(address, fields) : address
  const known = inQuery && earlier.get(question)
  if (known) {
    earlier.delete(question)
    const reply = await known
    return signal?.aborted ? unsent : reply
  }
  const sent = inQuery ? undefined : (body ?? encode(fields))
  const limit = limited(timeout ?? timeFor(sent), signal)
  try {
    limit.signal.throwIfAborted()
    const asked = fetch(question, {
      method: method.toUpperCase(),
      body: sent,
      headers: inQuery || body instanceof FormData ? {} : { 'Content-Type': type ?? 'application/x-www-form-urlencoded' },
      signal: limit.signal,
      credentials: 'omit',
      // Answers hold private data, and some GET requests have effects, so nothing may be cached.
      cache: 'no-store',
    })
    const answer = await Promise.race([asked, aborted(limit.signal)])
    const text = await answer.text()
    return maySend() ? { status: answer.status, type: answer.headers.get('Content-Type') ?? '', text } : unsent
  } catch {
    return { ...unsent, aborted: signal?.aborted }
  } finally {
    limit.end()
  }
}

/** A phone's shell ignores the signal of POST requests. */
const aborted = (signal: AbortSignal) => new Promise<never>((_, reject) => signal.addEventListener('abort', reject))

/** Its signal aborts together with the caller's, or once so many ms have passed since the last `startAnew`. */
export function limited(time: number, caller?: AbortSignal) {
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

/** In ms. */
const KEPT = 10_000
const earlier = prefetched('answers', () => new Map<string, Promise<Reply>>())

/**
 * Sends a request before the page that needs it has loaded. The same request within ten seconds gets this answer, once. If it
 * has failed, it is sent again.
 */
export function prefetchReply(address: string, fields: Fields) {
  const question = withQuery(address, fields)
  const known = earlier.get(question)
  if (known) return known
  const reply = send(address, { fields })
  const forget = () => earlier.get(question) === reply && earlier.delete(question)
  earlier.set(question, reply)
  reply.then(({ status }) => status === 200 || forget())
  setTimeout(forget, KEPT)
  return reply
}
