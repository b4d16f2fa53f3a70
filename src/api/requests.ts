import type { Fields } from '@/platform/network'
import { accepted, Refusal, type Judging } from './answers'
import { ajaxRequest, myAjax } from './hybridClient'
import { $api, type ApiRequestOptions } from './http'
import type { ApiResponse } from './records'

/** How a request is sent, and how its answer is judged. */
export interface Options extends Judging, Omit<ApiRequestOptions, 'method' | 'thirdRequest'> {}

interface Ask {
  /** The whole answer, where it tells more than its `data`. */
  <A extends object>(path: string, fields: Fields | undefined, options: Options & { whole: true }): Promise<A>
  /** The data. One without what it `needs` is no good answer: what is gone may come as an empty record. */
  <T>(path: string, fields: Fields | undefined, options: Options & { needs: true | keyof T }): Promise<T>
  <T>(path: string, fields?: Fields, options?: Options): Promise<T | undefined>
}

type Wanted = Options & { whole?: boolean; needs?: true | string }
type Send = (path: string, method: 'get' | 'post', fields: Fields, options: ApiRequestOptions) => Promise<ApiResponse>

/** What a layer's client brings, judged: a refusal throws the server's reason, which `useLoaded`, `useTask` and lists tell. */
function judged(send: Send) {
  const by = (method: 'get' | 'post') => {
    const ask = async (path: string, fields: Fields = {}, wanted: Wanted = {}) => {
      const { by, otherwise = '接口请求异常', say, needs, whole, ...options } = wanted
      const answer = accepted(await send(path, method, fields, options), { by, otherwise, say })
      if (whole) return answer
      const data = answer.data ?? undefined
      if (needs && (data === undefined || (needs !== true && !(data as Record<string, unknown>)[needs])))
        throw new Refusal(otherwise, say)
      return data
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
