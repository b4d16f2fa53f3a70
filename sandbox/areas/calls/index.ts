import type { Area } from '../../city/areas'
import { channel } from './channel'
import { line } from './line'

/** The call service. The office that calls is a page: `/calls/` at the outside host. */
export default {
  lines: { 'phone/calls': line, 'phone/channel': channel },
} satisfies Area
