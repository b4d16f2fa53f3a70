import { send, type Fields } from '../network'
import { settings } from '../settings'

/** Usage statistics. Never delays or fails its caller. */
function note(fields: Fields) {
  if (settings.sandbox) send(`${settings.sandbox}statistics`, { method: 'POST', fields })
}

export const count = (event: string, fields: Record<string, string> = {}) => note({ event, ...fields })

/** Reports a use together with a number, such as an amount. */
export const measure = (event: string, value: number, fields: Record<string, string> = {}) => note({ event, value, ...fields })
