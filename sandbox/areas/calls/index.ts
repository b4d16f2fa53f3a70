import type { Area } from '../../city/areas'
import { channel } from './channel'
import { line } from './line'

/** The company that carries the office's calls. The office itself is a page: `/calls/` of the outside host. */
export default {
  lines: { 'phone/calls': line, 'phone/channel': channel },
} satisfies Area
