import type { Area } from '../../city/areas'
import { heyin } from '../../city/residents'
import { account, accounts, type Account } from './accounts'
import { identity } from './identity'

declare module '../../city/residents' {
  interface Resident {
    /** What the charging operator knows of a resident. */
    charging: Account
  }
}

export default {
  charging: {
    ...identity,
    ...accounts,
  },
  openings: {
    '/pages/electric/e_my/passwordSetting': { given: { type: 2 } },
    '/pages/electric/e_my/secondPassword': { given: { password: '246813' } },
    '/pages/electric/e_my/paySetting': { given: { no_secret: 0 } },
    '/pages/electric/e_my/moreFill': { given: { max_charge_num: 1 } },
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
  resident: ({ like }) => ({ charging: account(like === heyin ? '135790' : '') }),
} satisfies Area
