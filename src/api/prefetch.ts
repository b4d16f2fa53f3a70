import { baseUrl, signatureText } from '@/mainServer'
import { prefetchReply, type Fields } from '@/platform/sending'
import { read } from '@/platform/storage'
import { mainToken } from '@/shared/signature'

/** A GET request without a session: its path and its own fields. */
export type Question = [path: string, fields: Fields]

/** The complete address and fields of such a request. */
export const signed = ([path, fields]: Question): [address: string, fields: Fields] => [
  baseUrl + path,
  { ...fields, version: read('old_wgtVer') || undefined, api_token: mainToken(path, signatureText) },
]

/** Sends a request in advance. When the page asks the same by `$api.get`, it gets this answer. */
export const prefetch = (question: Question) => prefetchReply(...signed(question))

/** What the server publishes about versions, gray mode and streams. */
export const VERSIONS: Question = ['home/Version/index', {}]
