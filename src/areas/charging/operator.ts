import { doubtOf } from '@/api/answers'
import { RequestFailure } from '@/api/server'

/** How the charging operator is asked, as whoever is signed in: `get(path, fields, { ...toChargingServer, signal })`. */
export const toChargingServer = { chargeRequest: true } as const

/** Says what can't be had, where no usable answer has come. */
export const withoutAnswer = (text: string) => (fault: unknown) => {
  throw doubtOf(fault) ? new RequestFailure(text) : fault
}
