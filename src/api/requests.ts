import type { Fields } from '@/platform/network'
import { accepted, refusalOf, type Field, type Judging } from './answers'
import { ajaxRequest, myAjax } from './hybridClient'
import { $api, type ApiRequestOptions } from './http'
import type { ApiResponse } from './records'
import type { RequestOptions } from './server'

/** How a request is sent, and how its answer is judged. */
export interface Options extends Judging, RequestOptions {}

/** Only `newer` can ask servers outside the city, by `thirdRequest`. */
export interface NewerOptions extends Options, Pick<ApiRequestOptions, 'thirdRequest'> {}

/** The fields that an answer must have. Servers may send an empty record in place of a deleted one. */
type Needs<T> = keyof T | (keyof T)[]

interface Ask<O> {
  /** `whole` resolves with the whole answer, where other fields than `data` matter. */
  <A extends object>(path: string, fields: Fields | undefined, options: O & { whole: true; needs?: Needs<A> }): Promise<A>
  /** `needs` makes an answer without data a refusal. */
  <T>(path: string, fields: Fields | undefined, options: O & { needs: true | Needs<T> }): Promise<T>
  <T>(path: string, fields?: Fields, options?: O): Promise<T | undefined>
}

/** For pages that judge the answer themselves. */
export const acceptAny = { whole: true, by: () => true } as const

type Wanted = Options & { whole?: boolean; needs?: true | string | string[] }
type Send = (path: string, method: 'get' | 'post', fields: Fields, options: RequestOptions) => Promise<ApiResponse>

const hasFields = (record: unknown, fields: string[]) =>
  record !== undefined && fields.every(field => (record as Record<string, unknown>)[field])

/** The success field, by the first part of an endpoint's path. Answers of all other endpoints have `success`. */
const successFields: Partial<Record<string, Field>> = {
  h5: 'error_code',
  my: 'error_code',
  search: 'error_code',
  zhyl: 'error_code',
  physical: 'code',
}
const successFieldOf = (path: string) => successFields[path.split('/').find(Boolean)!] ?? 'success'

/** `get` and `post` of a client. They throw a refusal with the server's reason, which `useLoaded`, `useTask` and lists show. */
function clientOf<O = Options>(send: Send, fieldOf: (path: string) => Field = successFieldOf) {
  const requestBy = (method: 'get' | 'post') => {
    const ask = async (path: string, fields: Fields = {}, wanted: Wanted = {}) => {
      const { by = fieldOf(path), otherwise, instead, say, needs, whole, ...options } = wanted
      const judging = { by, otherwise, instead, say }
      const answer = accepted(await send(path, method, fields, options), judging)
      const record = whole ? answer : (answer.data ?? undefined)
      if (needs && !hasFields(record, needs === true ? [] : [needs].flat())) throw refusalOf(undefined, judging)
      return record
    }
    return ask as Ask<O>
  }
  return { get: requestBy('get'), post: requestBy('post') }
}

/** The main server, as pages of the newer layer ask it. */
export const newer = clientOf<NewerOptions>((path, method, fields, options) => $api.request(path, fields, { ...options, method }))

/** The main server, as pages of the hybrid layer ask it. */
export const hybrid = clientOf((path, method, fields, { tokenRequest = true, ...options }) =>
  (tokenRequest ? ajaxRequest : myAjax)(path, method, fields, options),
)

/** The server of the charging operator. */
export const charging = clientOf(
  (path, method, fields, options) => $api.request(path, fields, { ...options, method, chargeRequest: true }),
  () => 'error_code',
)
