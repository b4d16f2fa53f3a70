import type { Area } from '../../city/areas'
import { heyin } from '../../city/residents'
import { identity } from './identity'

declare module '../../city/residents' {
  interface Resident {
    /** What the charging operator knows of a resident. */
    charging: Driver
  }
}

export interface Driver {
  /** For payments; '' until it is set. */
  password: string
}

export default {
  charging: {
    ...identity,
  },
  controls: {
    /** What the charging operator knows of `username`; `expire=1` ends the identity that the app has for that resident. */
    charging({ city, fields: { username, expire } }) {
      const resident = city.residents.get(username)
      if (!resident) return
      if (expire) city.drivers.forEach(session => (session.over ||= session.resident === resident))
      return resident.charging
    },
  },
  resident: ({ like }) => ({ charging: { password: like === heyin ? '135790' : '' } }),
} satisfies Area
