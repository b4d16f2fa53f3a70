import { currentPrice } from '@/areas/charging/prices'
import type { ChargeOrder, ChargeParams, ChargeRecord } from '@/areas/charging/records'
import type { Control } from '../../city/areas'
import { done, pageOf, refused, signedIn, type Call, type ChargingEndpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { billOf, EXPENSE, oldBills, type Bill } from './bills'
import { chargers, periods, pileOf, terminalOf, type Charger } from './chargers'
import { everyCharger } from './stations'

/** Charging sessions and accounts of a resident. A session doesn't occupy its charger for other residents. */
export interface ChargeBook {
  /** The latest first. */
  sessions: Session[]
  /** Balance of the general account, in yuan. */
  general: number
  /** Balance of the special account, if there is one. */
  special?: number
  /** When the notices were last read, in ms. */
  read: { trade: number; service: number }
  bills: Bill[]
}

export interface Session {
  id: number
  charger: Charger
  /** In ms. */
  start: number
  end?: number
  /** The chosen account. 1: the general, 2: the special one. The general one pays what that lacks. */
  account: number
  byCompany: boolean
  /** The app has stopped the session, but hasn't created its order yet. */
  lacksOrder?: boolean
  paid?: { time: string; accounts: number[]; withoutPassword?: boolean }
}

declare module '../../city/residents' {
  interface Resident {
    chargeBook: ChargeBook
  }
}

let lastNumber = 480000

export const roundToCents = (amount: number) => Math.round(amount * 100) / 100
const priceAt = (at: number) => currentPrice({ price_info: periods, server_time: timeText(new Date(at)) })

/** In kW. */
const powerOf = ({ charger }: Session) => (charger.slow ? 6.8 : 58.4)
/** Of a car's battery, in kWh. */
const CAPACITY = 60

/** When charging has begun, in ms. */
export const begunAt = ({ start, charger }: Session) => start + (charger.startDelay ?? 1) * 1000
const hoursOf = (session: Session, at = session.end ?? Date.now()) => Math.max(0, at - begunAt(session)) / 3_600_000
/** In kWh. */
export const energyOf = (session: Session, at?: number) => powerOf(session) * hoursOf(session, at)
/** The battery's charge in percent. */
export const batteryOf = (session: Session, at?: number) =>
  Math.min(100, (session.charger.battery ?? 36.5) + (energyOf(session, at) / CAPACITY) * 100)

/** The `charging_status`: 1 starting, 2 charging, 4 ended, 6 just begun, 7 not plugged in. */
function stateOf(session: Session) {
  if (session.end) return 4
  const since = Date.now() - begunAt(session)
  if (since < 0) return 1
  if (session.charger.unplugged) return 7
  return since < 3000 ? 6 : 2
}
export const isRunning = (session: Session) => [1, 2, 6].includes(stateOf(session))

export function costsOf(session: Session) {
  const { current_electricity_price, current_service_price } = priceAt(session.start)
  const energy = energyOf(session)
  const electricity = roundToCents(energy * Number(current_electricity_price))
  const service = roundToCents(energy * Number(current_service_price))
  return { electricity, service, total: Math.max(0.01, roundToCents(electricity + service)) }
}

/** What each account pays of the price. */
function sharesOf(book: ChargeBook, session: Session) {
  const { total } = costsOf(session)
  const special = session.account === 2 && !session.byCompany ? Math.min(total, book.special ?? 0) : 0
  return { special, general: roundToCents(total - special) }
}

/** Marks a session as paid, and adds the payment to the bills. */
function recordPayment(
  book: ChargeBook,
  session: Session,
  { special, general }: ReturnType<typeof sharesOf>,
  { withoutPassword, time = Date.now() }: { withoutPassword?: boolean; time?: number } = {},
) {
  const amounts = [general, special]
  const paid = timeText(new Date(time))
  session.paid = { time: paid, accounts: amounts.flatMap((amount, index) => (amount ? [index + 1] : [])), withoutPassword }
  if (session.byCompany) return
  amounts.forEach((amount, index) => amount && book.bills.push(billOf(EXPENSE, index + 1, -amount, session.charger.site, paid)))
}

function pay(book: ChargeBook, session: Session, options?: { withoutPassword: boolean }) {
  const { special, general } = sharesOf(book, session)
  if (!session.byCompany && general > book.general) return false
  if (!session.byCompany) book.general = roundToCents(book.general - general)
  if (special) book.special = roundToCents(book.special! - special)
  recordPayment(book, session, { special, general }, options)
  return true
}

/** Ends a session. Small amounts are paid at once, without a password. */
function end({ chargeBook, charging }: Resident, session: Session, at = Date.now()) {
  session.end = at
  if (costsOf(session).total <= charging.noPasswordLimit) pay(chargeBook, session, { withoutPassword: true })
}

/** Ends the sessions at fast chargers whose battery is full, then returns all of the resident's. */
export function sessionsOf(resident: Resident) {
  for (const session of resident.chargeBook.sessions)
    if (stateOf(session) === 2 && !session.charger.slow && batteryOf(session) >= 100) end(resident, session)
  return resident.chargeBook.sessions
}

export function recordOf(session: Session): ChargeRecord {
  const { id, charger, start, end, paid } = session
  const { total } = costsOf(session)
  const state = stateOf(session)
  const voltage = charger.slow ? 228 : 388.5
  return {
    record_id: id,
    charging_status: state,
    // A session can't be paid before it has begun.
    pay_flag: paid ? 1 : [2, 4, 6].includes(state) ? 0 : undefined,
    pile_id: pileOf(charger),
    pile_type: charger.slow ? 2 : 1,
    site_name: charger.site,
    eq_no: charger.eq_no,
    start_time: timeText(new Date(start)),
    end_time: end ? timeText(new Date(end)) : '',
    total_power: energyOf(session).toFixed(2),
    order_amount_total: total.toFixed(2),
    total_amount: total.toFixed(2),
    discount: 0,
    pile_data: charger.slow
      ? { outputPower: powerOf(session), voltage }
      : {
          batterySOC: batteryOf(session).toFixed(1),
          batteryChargePower: powerOf(session),
          maxUnitTemp: 35,
          minUnitTemp: 30,
          directOutputVoltage: voltage,
        },
  }
}

function orderOf({ chargeBook }: Resident, session: Session): ChargeOrder {
  const { electricity, service } = costsOf(session)
  const { special, general } = sharesOf(chargeBook, session)
  return {
    order_info: {
      ...recordOf(session),
      electricity_amout: electricity.toFixed(2),
      service_amount: service.toFixed(2),
      discount_amount_total: '0.00',
      order_no: `CD${session.id}`,
      pay_time: session.paid?.time ?? '',
    },
    pay_info: session.paid?.accounts.map(pay_channel => ({ pay_channel })) ?? [],
    pay_fee: { wallet_user: session.byCompany ? 2 : 1, general_account: general.toFixed(2), special_account: special.toFixed(2) },
  }
}

/** One reading a minute; for sessions under two minutes, one a second. */
function paramsOf(session: Session): ChargeParams {
  const [from, to] = [begunAt(session), session.end ?? Date.now()]
  const step = to - from < 120_000 ? 1000 : 60_000
  const times = Array.from({ length: Math.max(1, Math.floor((to - from) / step)) }, (_, index) => from + index * step)
  const wave = (base: number, height: number) => times.map((_, index) => roundToCents(base + height * Math.sin(index / 4)))
  return {
    time: times.map(time => timeText(new Date(time)).slice(step < 60_000 ? 14 : 11, step < 60_000 ? 19 : 16)),
    series: {
      soc: times.map(time => roundToCents(batteryOf(session, time))),
      chargePower: wave(powerOf(session), 2),
      temp: wave(32, 1.5),
      current: wave(150, 5),
      voltage: wave(388, 3),
    },
  }
}

type SessionCall = Call<'record_id'> & { resident: Resident; session: Session }
const forSession = (answer: (call: SessionCall) => object) =>
  signedIn(['record_id'], call => {
    const session = sessionsOf(call.resident).find(({ id }) => id === Number(call.fields.record_id))
    return session ? answer({ ...call, session }) : refused('没有这条充电记录')
  })

/** A company with `source` 3 only grants a discount. */
const companyPays = ({ charging: { company } }: Resident) => !!company && company.source !== 3

/** An error code that the app reacts to. */
const INSUFFICIENT_BALANCE = 2012

const ownSessionAt = (resident: Resident, charger?: Charger) =>
  sessionsOf(resident).find(session => session.charger === charger && isRunning(session))
const chargerOf = (pile?: string) => everyCharger.find(charger => pileOf(charger) === Number(pile))

export const sessions: ChargingEndpoints = {
  // Also accepts the text of a QR code, which contains the number.
  'pile/terminal': signedIn(['eq_no'], ({ resident, fields }) => {
    const charger = everyCharger.find(({ eq_no }) => fields.eq_no.includes(eq_no))
    if (!charger) return refused('未找到该充电桩，请核对编号')
    const ownFields = ownSessionAt(resident, charger) && { status: 3, is_self_charging: 1 }
    return done({ ...terminalOf(charger, timeText(new Date())), ...ownFields })
  }),
  'user/walletInfo': signedIn([], ({ resident }) => {
    const { chargeBook } = resident
    const user = [{ balance: chargeBook.general }, ...(chargeBook.special === undefined ? [] : [{ balance: chargeBook.special }])]
    return done({ wallet_count: { user, company: companyPays(resident) ? [{}] : undefined } })
  }),

  'pile/startUp': signedIn(['pile_id', 'pay_user_type', 'wallet_type'], ({ resident, fields }) => {
    const charger = chargerOf(fields.pile_id)
    const { chargeBook } = resident
    const byCompany = fields.pay_user_type === '2'
    if (!charger) return refused('未找到该充电桩，请核对编号')
    if (ownSessionAt(resident, charger)) return refused('该终端正在充电')
    const isReady = [1, 2].includes(charger.status) && !charger.isUnderRepair
    if (charger.refusal || !isReady) return refused(charger.refusal ?? '该终端暂不可用')
    if (byCompany && !companyPays(resident)) return refused('您没有企业授权')
    if (!byCompany && chargeBook.general + (chargeBook.special ?? 0) < 5)
      return refused('账户余额不足5元，请先充值', INSUFFICIENT_BALANCE)
    const session = { id: ++lastNumber, charger, start: Date.now(), account: Number(fields.wallet_type), byCompany }
    chargeBook.sessions.unshift(session)
    return done({ record_id: session.id })
  }),
  'pile/stopCharge': signedIn(['pile_id'], ({ resident, fields }) => {
    const session = ownSessionAt(resident, chargerOf(fields.pile_id))
    if (!session) return refused('该终端没有您的充电')
    session.lacksOrder = true
    setTimeout(() => session.end || end(resident, session), 1500)
    return done({ record_id: session.id })
  }),

  'record/recordDetail': forSession(({ session }) => done(recordOf(session))),
  'record/chargeParams': forSession(({ session }) => done(paramsOf(session))),
  'record/getUserRecord': signedIn([], ({ resident }) =>
    done(
      sessionsOf(resident)
        .filter(session => isRunning(session) || (session.end && !session.paid))
        .map(recordOf),
    ),
  ),

  'order/newChargeOrder': forSession(({ session }) => {
    if (!session.end) return refused('充电尚未结束')
    session.lacksOrder = false
    return done()
  }),
  'order/chargeOrder': signedIn(['page', 'pageSize'], ({ resident, fields }) => {
    const { charging_status: state, pay_flag: paid } = fields
    const rows = sessionsOf(resident)
      .filter(session => session.end || isRunning(session))
      .map(recordOf)
      .filter(row => (!state || row.charging_status === Number(state)) && (!paid || row.pay_flag === Number(paid)))
    return done({ count: rows.length, data: pageOf(rows, fields) })
  }),
  'order/detail': forSession(({ resident, session }) => done(orderOf(resident, session))),
  'order/chargePay': forSession(({ resident, session }) => {
    if (!session.end) return refused('充电尚未结束')
    if (session.lacksOrder) return refused('订单尚未生成，请稍后重试')
    if (session.paid) return refused('该订单已支付')
    return pay(resident.chargeBook, session) ? done() : refused('账户余额不足，请先充值')
  }),
}

/**
 * Returns the accounts and charging sessions of `username`. `balance` sets the general account, and removes the special one.
 * Payments up to `noPasswordLimit` need no password. `end=1` ends the running sessions, `pay=1` pays the ended ones, as another
 * phone would. `expire=1` makes the operator refuse the resident's token. `answer` is the operator's reply to the latest
 * feedback, `company` the name of a company that pays from now on.
 */
export const chargeControl: Control = ({ city, fields }) => {
  const { username, balance, end: endsSessions, pay: paysSessions, expire, answer, company: name } = fields
  const resident = city.residents.get(username)
  if (!resident) return
  if (expire) city.chargingSignIns.forEach(signIn => (signIn.over ||= signIn.resident === resident))
  if (balance) Object.assign(resident.chargeBook, { general: Number(balance), special: undefined })
  if (name) resident.charging.company = { user_car_id: 1202, company_name: name, source: 1 }
  if (fields.noPasswordLimit) resident.charging.noPasswordLimit = Number(fields.noPasswordLimit)
  if (endsSessions) sessionsOf(resident).forEach(session => isRunning(session) && end(resident, session))
  if (paysSessions) sessionsOf(resident).forEach(session => session.end && !session.paid && pay(resident.chargeBook, session))
  const { general, special } = resident.chargeBook
  const { password, noPasswordLimit, feedback, repairs, company } = resident.charging
  if (answer) feedback[0] = { ...feedback[0], status: 1, replay: answer, update_time: timeText(new Date()) }
  return { general, special, password, noPasswordLimit, feedback, repairs, company, sessions: sessionsOf(resident).map(recordOf) }
}

/** At the start some residents have a running session, an unpaid one, and many paid ones. */
export function bookOf(like: string): ChargeBook {
  const read = Date.parse(daysAgo(3, '23:00'))
  if (like !== heyin) return { sessions: [], general: 80, bills: [], read: { trade: read, service: read } }
  const book: ChargeBook = { sessions: [], general: 126.4, special: 30, bills: oldBills(), read: { trade: read, service: read } }
  const newSession = (id: number, charger: Charger, start: number, minutes?: number): Session => ({
    id,
    charger,
    start,
    end: minutes && start + minutes * 60_000,
    account: 1,
    byCompany: false,
  })
  const [fast] = chargers
  const slow = chargers.find(charger => charger.slow)!
  const paid = Array.from({ length: 12 }, (_, index) => {
    const day = 2 + (index * (index + 1)) / 2
    const session = newSession(100 - index, index % 3 ? fast : slow, Date.parse(daysAgo(day, '18:40')), 35 + index * 6)
    const { total } = costsOf(session)
    const special = index % 4 ? 0 : roundToCents(total / 2)
    recordPayment(
      book,
      session,
      { special, general: roundToCents(total - special) },
      { withoutPassword: true, time: session.end },
    )
    return session
  })
  book.sessions = [
    newSession(102, fast, Date.now() - 25 * 60_000),
    newSession(101, slow, Date.parse(daysAgo(1, '08:10')), 90),
    ...paid,
  ]
  return book
}
