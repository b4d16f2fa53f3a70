import { send } from '../network'
import { settings } from '../settings'

/** Counts a use of the app. Never delays or fails a caller. */
export function count(event: string, fields: Record<string, string> = {}) {
  if (settings.sandbox) send(`${settings.sandbox}statistics`, { method: 'POST', fields: { event, ...fields } })
}
