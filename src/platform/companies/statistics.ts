import { send, type Fields } from '../network'
import { settings } from '../settings'

/** Sends usage statistics. Never delays or fails its caller. */
function report(fields: Fields) {
  if (settings.sandbox) send(`${settings.sandbox}statistics`, { method: 'POST', fields })
}

/** Reports that something was used. */
export const countUse = (event: string, fields: Record<string, string> = {}) => report({ event, ...fields })

/** Reports that something was used, together with a number such as an amount. */
export const measure = (event: string, value: number, fields: Record<string, string> = {}) => report({ event, value, ...fields })
