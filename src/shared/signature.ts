import { hex, md5 } from './md5'

/** Cached signatures, because pages often send requests to the same addresses. */
const tokens = new Map<string, string>()

/** The `api_token` that both servers ask for: two segments of the path, the day in UTC+8 and the settings' `signatureText`. */
function signature(first: string, second: string, secret: string, now = new Date()): string {
  const day = new Date(now.getTime() + 8 * 3600_000).toISOString().slice(0, 10).replaceAll('-', '/')
  const signed = first.toLowerCase() + second.toLowerCase() + day + secret
  if (!tokens.has(signed)) tokens.set(signed, md5(signed))
  return tokens.get(signed)!
}

/** Signs a path of the main server: model/controller/action. */
export function mainToken(path: string, secret: string, now?: Date): string {
  const [model, , action] = segments(path, 'model/controller/action')
  return signature(model, action, secret, now)
}

/** Signs a path of the charging server: model/controller. */
export function chargeToken(path: string, secret: string, now?: Date): string {
  const [model, controller] = segments(path, 'model/controller')
  return signature(model, controller, secret, now)
}

/** Signed query for the electricity bill. `code` is the secret key of the signature and isn't sent. */
export async function billQuery(user: string, code: string, now = Date.now()) {
  const nonce = md5(String(now))
  const signed = `noncestr=${nonce}&openid=${user}&special_field=${code}&timestamp=${now}`
  const sign = hex(await crypto.subtle.digest('SHA-1', new TextEncoder().encode(signed)))
  return `openid=${user}&noncestr=${nonce}&timestamp=${now}&sign=${sign}`
}

function segments(path: string, form: string): string[] {
  const parts = path.split('/')
  if (parts.length < form.split('/').length) throw new Error(`The path "${path}" can't be signed: it has to be ${form}`)
  return parts
}
