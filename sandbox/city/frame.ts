import type { ApiResponse } from '@/api/records'
import type { City } from './city'
import type { Resident } from './residents'

/** The fields and files of a request, in any encoding. */
export interface Sent {
  /** The raw body. */
  text: string
  fields: Record<string, string>
  /** Repeated fields like "name[]", by name. */
  lists: Record<string, string[]>
  /** Files of a multipart request, by field name. */
  files: Record<string, File[]>
}

/** A checked request: the required fields and files are present. */
export interface Call<F extends string = never> {
  city: City
  lists: Sent['lists']
  files: Sent['files']
  fields: Record<F, string> & Record<string, string | undefined>
}

type Answer = object | Promise<object>

export interface Endpoint {
  /** Required fields and files. */
  needs: string[]
  /** Unsigned requests are answered too. */
  withoutSignature?: boolean
  /** Only residents who are signed in get an answer. */
  session?: boolean
  answer(call: Call & { resident: Resident }): Answer
}

/** Endpoints of the main server, by their path: model/controller/action. */
export type Endpoints = Record<`${string}/${string}/${string}`, Endpoint>
/** Endpoints of the charging server, by their path: model/controller. */
export type ChargingEndpoints = Record<`${string}/${string}`, Endpoint>

/** An endpoint for everybody. `resident` is set if somebody is signed in. */
export const openToGuests = <F extends string>(
  needs: F[],
  answer: (call: Call<F> & { resident?: Resident }) => Answer,
): Endpoint => ({
  needs,
  answer: answer as Endpoint['answer'],
})

/** An endpoint for residents who are signed in. */
export const signedIn = <F extends string>(needs: F[], answer: (call: Call<F> & { resident: Resident }) => Answer): Endpoint => ({
  needs,
  session: true,
  answer: answer as Endpoint['answer'],
})

/**
 * A successful answer. Here answers contain the outcome in both formats that the servers use. Which of them is sent depends on
 * the endpoint's path.
 */
export const done = (data?: unknown, otherFields: object = {}): ApiResponse => ({
  success: true,
  error_code: 0,
  error_msg: '',
  ...otherFields,
  data,
})

export const refused = (text: string, code = 40000): ApiResponse => ({ success: false, error_code: code, error_msg: text })

/** Answer with this to break the connection. */
export const LOST = {}

/** One page of a list, as the request's fields name it. */
export const pageOf = <T>(rows: T[], { page = '1', pageSize = '10' }: Record<string, string | undefined>): T[] =>
  rows.slice((Number(page) - 1) * Number(pageSize), Number(page) * Number(pageSize))

export interface Server {
  endpoints: Map<string, Endpoint>
  sign(path: string, now: Date): string
  /** Finds the resident who sends the request, or the answer to an invalid session. */
  caller(fields: Sent['fields'], city: City): { resident?: Resident; fault?: ApiResponse }
}

/** Finds the caller of the main server. */
export function mainCaller({ user_token, user_id, uid }: Sent['fields'], { sessions }: City) {
  const session = sessions.get(user_token)
  const resident = session?.over ? undefined : session?.resident
  if (!user_token) return { fault: refused('请先登录', 201) }
  return { resident, fault: Number(user_id ?? uid) === resident?.id ? undefined : refused('登录已过期，请重新登录', 30001) }
}

/** Finds the caller of the charging server, which has its own user ids and tokens. */
export function chargingCaller({ e_user_token, e_user_id }: Sent['fields'], { chargingSignIns }: City) {
  const session = chargingSignIns.get(e_user_token)
  const isKnown = session && !session.over && e_user_id === driverId(session.resident)
  return isKnown ? { resident: session.resident } : { fault: refused('授权已失效，请重新授权', 2003) }
}

/** The resident's user id on the charging server. */
export const driverId = ({ id }: Resident) => String(880000 + id)

/** These endpoints report success by `error_code`, older ones by `success`. */
const NEWER_ENDPOINTS =
  /^(h5|my|zhyl|search|home\/Vaccine|personal\/user_union_certification)\/|^personal\/user\/get(AppName|GrantCode)$/
/** Error codes that the app reacts to. Older endpoints send these as well. */
const isSpecial = (code: unknown) => ![0, 40000, undefined].includes(code as number)

function formatted(answer: ApiResponse, isNewer: boolean): object {
  const { success, error_code, ...rest } = answer
  if (success === undefined || error_code === undefined) return answer
  return isNewer ? { error_code, ...rest } : { success, ...(isSpecial(error_code) && { error_code }), ...rest }
}

/** Checks signature, session and fields, then answers. `undefined`: no such endpoint. */
export async function answerTo(server: Server, path: string, sent: Sent, city: City): Promise<object | undefined> {
  const answer = await checkAndAnswer(server, path, sent, city)
  return answer && formatted(answer, server.caller === chargingCaller || NEWER_ENDPOINTS.test(path))
}

function checkAndAnswer(server: Server, path: string, { fields, lists, files }: Sent, city: City): Answer | undefined {
  const endpoint = server.endpoints.get(path.replace(/^\/+/, ''))
  if (!endpoint) return
  if (!endpoint.withoutSignature && !isSigned(server, path, fields.api_token))
    return refused('请求签名无效，请检查手机的日期和时间', 10001)

  const { resident, fault } = server.caller(fields, city)
  if (endpoint.session && fault) return fault
  const missing = endpoint.needs.filter(name => fields[name] === undefined && !files[name])
  if (missing.length) return refused(`请求缺少参数：${missing.join('、')}`, 10002)
  return endpoint.answer({ city, fields, lists, files, resident: resident as Resident })
}

/** Signatures contain the date. They may be from before midnight, or from a clock that is up to an hour fast. */
const isSigned = (server: Server, path: string, token: string) =>
  [0, 10, -60].some(minutes => token === server.sign(path, new Date(Date.now() - minutes * 60_000)))
