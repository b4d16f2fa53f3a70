/*
 * Derives a resident's notices from the charging sessions at each request, so no notice is stored.
 * Payments made without a password give trade notices, and the beginning and end of a session give
 * service notices. The only state of its own is the pair of reading times in `chargeBook.read`:
 * the counts compare notices with them, and the two read endpoints move them to the present.
 */
import type { ChargeMessageCount, ChargeServiceInfo, ChargeServiceMessage, ChargeTradeMessage } from '@/areas/charging/records'
import { done, pageOf, signedIn, type ChargingEndpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'
import { batteryOf, begunAt, costsOf, energyOf, sessionsOf, type ChargeBook, type Session } from './sessions'

/** Notices about charging sessions, the latest first. */

/** Values of a notice's `type`. */
const BEGUN = 1
const ENDED = 2

/** Values of `stop_reason`. */
const BY_DRIVER = 1
const BATTERY_FULL = 2

/**
 * Keeps the order of the sessions. Orders that the resident pays by hand lack `withoutPassword`
 * and give no notice. `accounts` names the general account first, so a payment split between both
 * accounts shows 1.
 */
const tradeNoticesOf = (resident: Resident): ChargeTradeMessage[] =>
  sessionsOf(resident).flatMap(session =>
    session.paid?.withoutPassword
      ? {
          pay_time: session.paid.time,
          pay_user_type: session.byCompany ? 2 : 1,
          wallet_type: session.paid.accounts[0],
          site_name: session.charger.site,
          pay_amount: costsOf(session).total.toFixed(2),
          record_id: session.id,
        }
      : [],
  )

/**
 * Gives the end before the beginning, and nothing while the charger is still starting or isn't
 * plugged in.
 */
function sessionNoticesOf(session: Session): ChargeServiceMessage[] {
  const { id, charger, end } = session
  if (begunAt(session) > Date.now() || charger.unplugged) return []
  const notice = (type: number, at: number, more?: ChargeServiceInfo) => ({
    type,
    create_time: timeText(new Date(at)),
    service_info: JSON.stringify({
      record_id: id,
      charge_seq: `CD${id}`,
      site_name: charger.site,
      eq_no: charger.eq_no,
      start_time: timeText(new Date(begunAt(session))),
      ...more,
    }),
  })
  const start = notice(BEGUN, begunAt(session))
  if (!end) return [start]
  // Energy and battery are computed up to `session.end`, so the figures no longer change. Half an
  // hour at a fast charger adds 29.2 kWh, or 48.7 percent; from 36.5 that makes 85.2, so the
  // driver counts as the one who stopped.
  const result = {
    end_time: timeText(new Date(end)),
    total_power: energyOf(session).toFixed(2),
    stop_reason: batteryOf(session) >= 100 ? BATTERY_FULL : BY_DRIVER,
  }
  return [notice(ENDED, end, result), start]
}

/**
 * Sorting is needed because sessions can overlap: an earlier one may end after a later one has
 * begun.
 */
const serviceNoticesOf = (resident: Resident) =>
  sessionsOf(resident)
    .flatMap(sessionNoticesOf)
    .sort((a, b) => b.create_time.localeCompare(a.create_time))

/**
 * Both sides are texts of the same format, so they compare like times. A notice from the very
 * second of reading counts as read.
 */
const unreadOf = (times: string[], since: number) => times.filter(time => time > timeText(new Date(since))).length

/**
 * The first entry of each list is its latest, which the app gets along with the counts. Without
 * notices the times are empty and the type falls back to `BEGUN`.
 */
function countOf(resident: Resident): ChargeMessageCount {
  const { read } = resident.chargeBook
  const [trades, services] = [tradeNoticesOf(resident), serviceNoticesOf(resident)]
  const trade = unreadOf(
    trades.map(({ pay_time }) => pay_time),
    read.trade,
  )
  const service = unreadOf(
    services.map(({ create_time }) => create_time),
    read.service,
  )
  return {
    index_count: trade + service,
    trade_msg: { will_read: trade, pay_time: trades[0]?.pay_time ?? '' },
    service_msg: { will_read: service, create_time: services[0]?.create_time ?? '', type: services[0]?.type ?? BEGUN },
  }
}

/**
 * Builds the endpoint for one kind of notice. Reading one kind leaves the count of the other as it
 * is.
 */
const readUpToNow = (kind: keyof ChargeBook['read']) =>
  signedIn([], ({ resident }) => {
    resident.chargeBook.read[kind] = Date.now()
    return done()
  })

export const notices: ChargingEndpoints = {
  'message/countMsg': signedIn([], ({ resident }) => done(countOf(resident))),
  'message/tradeMsg': signedIn(['page', 'pageSize'], ({ resident, fields }) =>
    done({ data: pageOf(tradeNoticesOf(resident), fields) }),
  ),
  'message/serviceMsg': signedIn(['page', 'pageSize'], ({ resident, fields }) =>
    done({ data: pageOf(serviceNoticesOf(resident), fields) }),
  ),
  'message/readTradeMsg': readUpToNow('trade'),
  'message/readServiceMsg': readUpToNow('service'),
}
