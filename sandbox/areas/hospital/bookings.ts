/*
 * Lets residents book, pay for, cancel and refund hospital appointments, with all state held in
 * memory. An order is built from a freshly computed summary and put in `orders`, while `payments`
 * keeps the callback that completes it. The cashier page leads to `hospital/pay`, which runs that
 * callback, and only then does the order join the resident's own `bookings`. Cancelling, refunding
 * and hiding work on that list, so they need a paid booking. The same objects sit in `orders` and
 * in the list, so a changed status also shows up in `countBookings`, which the doctors' slots use
 * for their free places.
 */
import type { HospitalAppointment, HospitalOrder, RegistrationInfo } from '@/areas/hospital/records'
import { outside } from '../../addresses'
import type { Area, Control } from '../../city/areas'
import { done, openToGuests, pageOf, signedIn, type Endpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { payingPage } from '../../outside/page'
import { daysAgo, daysAhead, timeText } from '../../times'
import { doctorOf, slotsOf } from './doctors'

/** A booking. Until it is paid, it is only an order. */
interface Booking extends HospitalAppointment {
  /**
   * Key of the booked slot, in the form that `slotsOf` builds. `countBookings` matches on it.
   */
  cpbbh: string
  /**
   * Set by `pay` together with `cjylsh`. An order without it takes no place in a slot.
   */
  paid?: boolean
  /** How often the fee has been refunded. */
  refunded: number
  /** The resident has removed it from the older list, `orderList`. */
  hidden?: boolean
}

declare module '../../city/residents' {
  interface Resident {
    /** The latest first. */
    bookings: Booking[]
  }
}

/** All orders by appointment number. */
const orders = new Map<string, Booking>()
/**
 * Raised before use, so the first order gets 26001. The starting bookings draw from the same
 * counter.
 */
let lastNumber = 26000

/** States of a booking. */
const [BOOKED, CANCELLED] = [2, 3]

const refusal = (msg: string) => ({ code: 0, msg })

/** How often a slot is booked. */
export const countBookings = (cpbbh: string) =>
  [...orders.values()].filter(order => order.cpbbh === cpbbh && order.paid && order.status === BOOKED).length

/**
 * Finds a slot among those on offer today. The key contains date and position, so one issued
 * yesterday no longer matches and gives undefined, just as an unknown doctor does.
 */
const findSlot = (iysbm: string, cpbbh: string) => {
  const doctor = doctorOf(iysbm)
  const slot = doctor && slotsOf(doctor, countBookings).find(slot => slot.cpbbh === cpbbh)
  return slot && { doctor, slot }
}

/** What residents read before they book a slot. `proof` has the name that a check of the face or a bank card has proved. */
function summaryFor({ profile, proof }: Resident, iysbm: string, cpbbh: string): RegistrationInfo | undefined {
  const found = findSlot(iysbm, cpbbh)
  // Full slots still pass here, because `slotsOf` lists them too. The order endpoint has to check
  // the free places itself.
  if (!found) return
  const { doctor, slot } = found
  return {
    name: proof?.name ?? profile.nickname,
    id: '',
    card: profile.card ?? '',
    price: doctor.price,
    // 2: under review, which is 0 in the profile. 0: not certified.
    certification: { 0: 2, 1: 1 }[profile.certification as number] ?? 0,
    first: doctor.group,
    office: doctor.room,
    doctor: doctor.name,
    type: doctor.position ? '专家号(主任医师)' : '普通号',
    date: slot.date,
    time: slot.time,
    adress: '门诊楼三楼东侧',
  }
}

/**
 * Creates an unpaid order and registers it, but doesn't add it to a resident's list. Number 26001
 * gives `cyyh` "ZY26001" and `cddh` "D26001", and the bracketed part of the type is cut off, so
 * "专家号(主任医师)" becomes "专家号".
 */
function orderOf(info: RegistrationInfo, cpbbh: string, position?: string): Booking {
  const number = ++lastNumber
  const order: Booking = {
    id: number,
    status: BOOKED,
    date: info.date,
    time: info.time,
    create_time: timeText(new Date()),
    firstoffice: info.first,
    secondoffice: info.office,
    doctor: info.doctor,
    czc: position,
    type: info.type.replace(/\(.*\)/, ''),
    name: info.name,
    cylh: info.id,
    cost: info.price,
    address: info.adress ?? '',
    cyyh: `ZY${number}`,
    cjylsh: '',
    cddh: `D${number}`,
    mje: info.price,
    cpbbh,
    refunded: 0,
  }
  orders.set(order.cyyh, order)
  return order
}

function pay(resident: Resident, order: Booking) {
  // The callback stays in `payments` after use, so paying twice is possible. Without this check
  // the booking would be listed twice.
  if (order.paid) return
  Object.assign(order, { paid: true, cjylsh: `P${order.id}` })
  // Added at the front, because the list runs from the latest to the oldest.
  resident.bookings.unshift(order)
}

/** By appointment number: what happens when the order is paid. */
const payments = new Map<string, () => void>()

/**
 * Ids arrive as text, hence the conversion. Only the resident's own list is searched, so an unpaid
 * order or a neighbour's booking isn't found.
 */
const bookingOf = ({ bookings }: Resident, id: string) => bookings.find(booking => String(booking.id) === id)

export const bookings: Endpoints = {
  'home/Hospital_service/registration': signedIn(['iysbm', 'cpbbh'], ({ resident, fields: { iysbm, cpbbh } }) => {
    const data = summaryFor(resident, iysbm, cpbbh)
    return data ? { code: 1, data } : refusal('该时段已停诊')
  }),
  'home/Hospital_service/order': signedIn(
    [
      'patient',
      'id',
      'cost',
      'firstOffice',
      'secondOffice',
      'doctor',
      'type',
      'date',
      'time',
      'adress',
      'cpbbh',
      'iysbm',
      'card',
    ],
    ({ resident, fields: { iysbm, cpbbh, patient, card } }) => {
      // Price, doctor and time come from this new summary. The values the app sends for them are
      // required fields but aren't used.
      const info = summaryFor(resident, iysbm, cpbbh)
      if (!info || !findSlot(iysbm, cpbbh)?.slot.number) return refusal('该时段号源已满')
      // Only a certification of exactly 1 may book, and the patient's name and card must equal
      // those in the summary.
      if (info.certification !== 1 || info.name !== patient || info.card !== card) return refusal('就诊人信息有误')
      const order = orderOf(info, cpbbh, doctorOf(iysbm)?.position)
      // The callback holds on to the resident, because the paying page passes on nothing but the
      // order number.
      payments.set(order.cyyh, () => pay(resident, order))
      const data: HospitalOrder & { cddh: string } = { cyyh: order.cyyh, money: order.mje, cddh: order.cddh }
      return { code: 1, data }
    },
  ),
  'home/hospitalService/alipay': openToGuests(['cyyh', 'money', 'cddh'], ({ fields: { cyyh } }) =>
    payments.has(cyyh)
      ? { success: true, data: outside(`hospital/cashier?order=${cyyh}`) }
      : { success: false, error_msg: '订单不存在' },
  ),
  'home/hospitalService/orderIsPay': openToGuests(['cyyh'], ({ fields: { cyyh } }) => ({ code: orders.get(cyyh)?.paid ? 1 : 0 })),
  'home/hospitalService/refund': signedIn(['cjylsh', 'mje', 'cddh'], ({ resident, fields: { cjylsh, mje, cddh } }) => {
    const paid = resident.bookings.find(one => one.cddh === cddh && one.cjylsh === cjylsh && String(one.mje) === mje)
    // A booking must be cancelled before its fee can be refunded.
    if (!paid || paid.status === BOOKED) return { success: false, ...refusal('该订单不能退款') }
    // A repeated request succeeds as well but leaves the count at 1.
    paid.refunded ||= 1
    return { success: true, code: 1 }
  }),
  'my/Reservation/index': signedIn(['page', 'pageSize', 'type'], ({ resident, fields }) =>
    done({ list: pageOf(resident.bookings, fields) }),
  ),
  'home/Hospital_service/orderList': signedIn([], ({ resident }) => ({
    code: 1,
    data: resident.bookings.filter(({ hidden }) => !hidden),
  })),
  'home/Hospital_service/orderDetail': signedIn(['id'], ({ resident, fields: { id } }) => {
    const data = bookingOf(resident, id)
    return data ? { code: 1, data } : refusal('没有这条预约')
  }),
  'home/Hospital_service/cancel': signedIn(
    ['id', 'cyyh', 'cjylsh', 'cddh', 'mje'],
    ({ resident, fields: { id, cyyh, cjylsh, cddh } }) => {
      const booking = bookingOf(resident, id)
      // If no booking was found, the first comparison already differs, so the later ones can read
      // `booking` without a check.
      if (booking?.cyyh !== cyyh || booking.cjylsh !== cjylsh || booking.cddh !== cddh) return refusal('没有这条预约')
      if (booking.status !== BOOKED) return refusal('该预约已取消')
      // Dates are compared as text, which works because year, month and day stand in that order. A
      // booking for tomorrow can be cancelled, one for today or earlier can't.
      if (booking.date <= daysAhead(0)) return refusal('就诊当天不能取消预约')
      booking.status = CANCELLED
      return { code: 1 }
    },
  ),
  'home/Hospital_service/delete': signedIn(['id'], ({ resident, fields: { id } }) => {
    const booking = bookingOf(resident, id)
    if (!booking) return refusal('没有这条预约')
    // Only `orderList` leaves hidden bookings out. The booking keeps its status and its place in
    // the slot.
    booking.hidden = true
    return { code: 1 }
  }),
}

export const cashier: Area['outside'] = {
  'hospital/cashier'({ fields: { order = '' } }) {
    const due = orders.get(order)
    return payingPage('支付宝', !!due && !due.paid && `挂号费 ${due.mje} 元`, `/hospital/pay?order=${order}`)
  },
  'hospital/pay'({ fields: { order = '', wait } }) {
    // The answer goes out before the payment takes effect, so `orderIsPay` keeps answering 0 until
    // the timer has run. An unknown order number does nothing.
    setTimeout(() => payments.get(order)?.(), Number(wait))
    return {}
  },
}

/** Shows the paid bookings of `username`, and how often each was refunded. */
export const hospital: Control = ({ city, fields: { username } }) => ({
  bookings: city.residents.get(username)?.bookings.map(({ cyyh, mje, status, refunded }) => ({ cyyh, mje, status, refunded })),
})

/** The first resident starts with a future, a past and a cancelled booking. */
export function bookingsOf(like: string): Booking[] {
  if (like !== heyin) return []
  // Goes through `orderOf`, so these bookings are in `orders` too. `more` is applied last and may
  // replace the id, while `cyyh`, the key in the map, stays as it was.
  const earlierBooking = (iysbm: string, date: string, more: Partial<Booking> = {}): Booking => {
    // The codes used below must exist in the table of departments, or this fails.
    const { group, room, name, position, price } = doctorOf(iysbm)!
    const info = { name: '苏禾音', card: '', price, certification: 1, first: group, office: room, doctor: name, date }
    const order = orderOf({ ...info, type: '专家号', time: '上午', adress: '门诊楼三楼东侧' }, '', position)
    return Object.assign(order, { paid: true, cjylsh: `P${order.id}`, ...more })
  }
  return [
    earlierBooking('1011', daysAhead(3), { id: 1, create_time: daysAgo(1) }),
    earlierBooking('4012', daysAgo(20).slice(0, 10), { id: 2, create_time: daysAgo(24), cylh: '860118003271' }),
    earlierBooking('2021', daysAgo(41).slice(0, 10), { id: 3, create_time: daysAgo(45), status: CANCELLED, refunded: 1 }),
  ]
}
