import { baseUrl, signatureText } from '@/mainServer'
import { prefetchReply, type Fields } from '@/platform/sending'
import { read } from '@/platform/storage'
import { mainToken } from '@/shared/signature'

/** A GET request that needs no session: its path and fields. */
export type PublicRequest = [path: string, fields: Fields]

/** The address and fields of the request as the client of the newer layer sends it. */
export const signed = ([path, fields]: PublicRequest): [address: string, fields: Fields] => [
  baseUrl + path,
  { ...fields, version: read('old_wgtVer') || undefined, api_token: mainToken(path, signatureText) },
]

/** Sends a request before its page opens. The page then sends the same request and gets this answer. */
export const prefetch = (request: PublicRequest) => prefetchReply(...signed(request))

/** Asks for the newest versions and the addresses of the city's streams. */
export const VERSIONS: PublicRequest = ['home/Version/index', {}]
