import { prefetched } from './prefetch'

export type Fields = Record<string, string | number | string[] | undefined>

export interface Sending {
  method?: string
  /** Sent in the query of a GET, otherwise form-encoded in the body, in the given order. */
  fields?: Fields
  body?: string | FormData
  /** The content type of `body`. */
  type?: string
  /** In ms. By default it grows with the size of the request. */
  timeout?: number
  signal?: AbortSignal
}

export interface Reply {
  /** 0: no answer, for whatever reason. */
  status: number
  /** The content type. */
  type: string
  text: string
  /** The caller or `sendOnlyIf` has stopped the request. */
  aborted?: boolean
}

const noReply: Reply = { status: 0, type: '', text: '', aborted: true }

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

/** Sends a request. Never rejects: without an answer, the reply's status is 0. */
export async function send(
  address: string,
  { method = 'GET', fields = {}, body, type, timeout, signal }: Sending = {},
): Promise<Reply> {
  if (!maySend()) return noReply
  const inQuery = method.toUpperCase() === 'GET'
  const url = inQuery ? withQuery(address, fields) : address
  const prefetchedReply = inQuery && prefetchedReplies.get(url)
  if (prefetchedReply) {
    prefetchedReplies.delete(url)
    const reply = await prefetchedReply
    return signal?.aborted ? noReply : reply
  }
  const sent = inQuery ? undefined : (body ?? encode(fields))
  const limit = startTimeout(timeout ?? timeFor(sent), signal)
  try {
    limit.signal.throwIfAborted()
    const request = fetch(url, {
      method: method.toUpperCase(),
      body: sent,
      headers: inQuery || body instanceof FormData ? {} : { 'Content-Type': type ?? 'application/x-www-form-urlencoded' },
      signal: limit.signal,
      credentials: 'omit',
      // Answers hold private data, and some GET requests have effects, so nothing may be cached.
      cache: 'no-store',
    })
    const response = await Promise.race([request, rejectOnAbort(limit.signal)])
    const text = await response.text()
    return maySend() ? { status: response.status, type: response.headers.get('Content-Type') ?? '', text } : noReply
  } catch {
    return { ...noReply, aborted: signal?.aborted }
  } finally {
    limit.end()
  }
}

/** Rejects when the signal aborts. Needed because a phone's shell ignores the signal of POST requests. */
const rejectOnAbort = (signal: AbortSignal) => new Promise<never>((_, reject) => signal.addEventListener('abort', reject))

/** A timeout. Its signal aborts together with the caller's, or when `ms` have passed since the start or the last `restart`. */
export function startTimeout(ms: number, caller?: AbortSignal) {
  const ending = new AbortController()
  const abort = () => ending.abort()
  let timer = setTimeout(abort, ms)
  caller?.addEventListener('abort', abort)
  if (caller?.aborted) abort()
  return {
    signal: ending.signal,
    restart() {
      clearTimeout(timer)
      timer = setTimeout(abort, ms)
    },
    end() {
      clearTimeout(timer)
      caller?.removeEventListener('abort', abort)
    },
  }
}

/** In ms. After this time a prefetched reply is too old to be used. */
const MAX_AGE = 10_000
/** By the request's URL. */
const prefetchedReplies = prefetched('answers', () => new Map<string, Promise<Reply>>())

/**
 * Sends a GET request before the page that needs it has loaded. If `send` is called with the same request within ten seconds, it
 * uses this reply, but only once. A failed reply isn't kept.
 */
export function prefetchReply(address: string, fields: Fields) {
  const url = withQuery(address, fields)
  const prefetchedReply = prefetchedReplies.get(url)
  if (prefetchedReply) return prefetchedReply
  const reply = send(address, { fields })
  const forget = () => prefetchedReplies.get(url) === reply && prefetchedReplies.delete(url)
  prefetchedReplies.set(url, reply)
  reply.then(({ status }) => status === 200 || forget())
  setTimeout(forget, MAX_AGE)
  return reply
}
