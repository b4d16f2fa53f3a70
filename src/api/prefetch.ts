import { baseUrl, signatureText } from '@/mainServer'
import { prefetchReply, type Fields } from '@/platform/sending'
import { read } from '@/platform/storage'
import { mainToken } from '@/shared/signature'

/** A GET that needs no session: its path and its own fields. */
export type Question = [path: string, fields: Fields]

/** Where it goes, and all that is sent with it. */
export const signed = ([path, fields]: Question): [address: string, fields: Fields] => [
  baseUrl + path,
  { ...fields, version: read('old_wgtVer') || undefined, api_token: mainToken(path, signatureText) },
]

/** For a page that is still on its way: once it asks the same by `$api.get`, the answer may be there. */
export const prefetch = (question: Question) => prefetchReply(...signed(question))

/** What the server publishes about versions, gray mode and streams. */
export const VERSIONS: Question = ['home/Version/index', {}]
