import type { Area } from '../../city/areas'
import { channel } from './channel'
import { line } from './line'

/**
 * The call service, over WebSockets: `line` passes on invitations to calls, `channel` connects the two sides of a call. The
 * office that calls is a page: `/calls/` at the outside host.
 */
export default {
  lines: { 'phone/calls': line, 'phone/channel': channel },
} satisfies Area
