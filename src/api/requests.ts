import type { Fields } from '@/platform/network'
import { accepted, refusalOf, type Field, type Judging } from './answers'
import { ajaxRequest, myAjax } from './hybridClient'
import { $api, type ApiRequestOptions } from './http'
import type { ApiResponse } from './records'

/** How a request is sent, and how its answer is judged. */
export interface Options extends Judging, Omit<ApiRequestOptions, 'method'> {}

/** Fields without which a record is worth nothing: what is gone may come as an empty one. */
type Needs<T> = keyof T | (keyof T)[]

interface Ask {
  /** The whole answer, where it tells more than its `data`. */
  <A extends object>(path: string, fields: Fields | undefined, options: Options & { whole: true; needs?: Needs<A> }): Promise<A>
  /** The data, which must be there. */
  <T>(path: string, fields: Fields | undefined, options: Options & { needs: true | Needs<T> }): Promise<T>
  <T>(path: string, fields?: Fields, options?: Options): Promise<T | undefined>
}

/** The answer as it came, where it is the page that judges. */
export const unjudged = { whole: true, by: () => true } as const

type Wanted = Options & { whole?: boolean; needs?: true | string | string[] }
type Send = (path: string, method: 'get' | 'post', fields: Fields, options: ApiRequestOptions) => Promise<ApiResponse>

const holds = (record: unknown, fields: string[]) =>
  record !== undefined && fields.every(field => (record as Record<string, unknown>)[field])

/** By which field endpoints tell success, as their path begins; all others have `success`. `by` is for those that differ. */
const families: Partial<Record<string, Field>> = {
  h5: 'error_code',
  my: 'error_code',
  search: 'error_code',
  zhyl: 'error_code',
  physical: 'code',
}
const fieldOf = (path: string, { chargeRequest }: ApiRequestOptions) =>
  chargeRequest ? 'error_code' : (families[path.split('/').find(Boolean)!] ?? 'success')

/** What a layer's client brings, judged: a refusal throws the server's reason, which `useLoaded`, `useTask` and lists tell. */
function judged(send: Send) {
  const by = (method: 'get' | 'post') => {
    const ask = async (path: string, fields: Fields = {}, wanted: Wanted = {}) => {
      const { by = fieldOf(path, wanted), otherwise, instead, say, needs, whole, ...options } = wanted
      const judging = { by, otherwise, instead, say }
      const answer = accepted(await send(path, method, fields, options), judging)
      const record = whole ? answer : (answer.data ?? undefined)
      if (needs && !holds(record, needs === true ? [] : [needs].flat())) throw refusalOf(undefined, judging)
      return record
    }
    return ask as Ask
  }
  return { get: by('get'), post: by('post') }
}

/** Asks as newer pages do. */
export const newer = judged((path, method, fields, options) => $api.request(path, fields, { ...options, method }))

/** Asks as hybrid pages do. */
export const hybrid = judged((path, method, fields, { tokenRequest = true, ...options }) =>
  (tokenRequest ? ajaxRequest : myAjax)(path, method, fields, options),
)
