import { ifAnswered, listOf, Refusal } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { hybrid } from '@/api/requests'
import { ofResident } from '@/api/residents'
import { isNumber, textOf } from '@/shared/texts'
import { isBooked } from './bookings'
import type { HospitalAppointment, HospitalOrder } from './records'

interface PlacedOrder extends HospitalOrder {
  /** The slot's code. */
  slot: string
  placedAt: number
  /** The hospital's complete answer, which the payment request needs. */
  whole: HospitalOrder
}

/**
 * The resident's latest orders, which survive a restart and a sign-out. A payment may arrive after its page was closed, so these
 * orders are checked before the same slot is ordered again.
 */
const stored = ofResident<PlacedOrder[]>('jk_hospital_orders', [])
const storedOrders = stored.read

export const keepOrder = (slot: string, order: HospitalOrder) =>
  stored.keep([{ cyyh: order.cyyh, money: order.money, slot, placedAt: Date.now(), whole: order }, ...storedOrders()].slice(0, 5))

export const forgetOrder = ({ cyyh }: Pick<HospitalOrder, 'cyyh'>) =>
  stored.keep(storedOrders().filter(order => order.cyyh !== cyyh))

/** Asks the hospital. Throws if the answer is unclear. */
export async function isPaid({ cyyh }: HospitalOrder) {
  const isClear = ({ code }: ApiResponse) => isNumber(code)
  const options = { by: isClear, whole: true, instead: '网络错误！', tokenRequest: false } as const
  const { code } = await hybrid.post<ApiResponse>('/home/hospitalService/orderIsPay', { cyyh }, options)
  return Number(code) === 1
}

/** What identifies a slot in the list of bookings. */
export type Visit = Pick<HospitalAppointment, 'doctor' | 'date' | 'time'>
const isSameVisit = (one: Visit, other: Visit) =>
  (['doctor', 'date', 'time'] as const).every(key => textOf(one[key]) === textOf(other[key]))

async function listBookings() {
  const HOSPITAL = 2
  const fields = { page: 1, pageSize: 50, type: HOSPITAL }
  return listOf((await hybrid.get<{ list?: HospitalAppointment[] }>('my/Reservation/index', fields))?.list)
}

/**
 * Finds a paid order of the slot. Another phone may have placed it. `null` if nobody can tell whether an earlier, unanswered try has
 * succeeded.
 */
export async function paidOrder(slot: string, visit: Visit, isUnanswered: boolean): Promise<HospitalOrder | null | undefined> {
  const known = await ifAnswered(listBookings())
  const bookings = known ?? []
  // `isPaid` stays true after a cancellation, which may have happened on another phone.
  for (const booking of bookings) if (!isBooked(booking)) forgetOrder(booking)
  const ownBookings = bookings.filter(booking => isBooked(booking) && isSameVisit(booking, visit))
  const slotOrders = [
    ...storedOrders().filter(order => order.slot === slot),
    ...ownBookings.map(({ cyyh, mje }): HospitalOrder => ({ cyyh, money: mje })),
  ]
  const paid = await Promise.all(slotOrders.map(isPaid))
  const found = slotOrders.find((_, index) => paid[index])
  // It may have been cancelled since.
  if (found && !known) throw new Refusal('此前的预约可能已经成功，请先核对“我的预约”')
  return known || !isUnanswered ? found : null
}

const HALF_AN_HOUR = 30 * 60_000

/** An order of the slot that can still be paid. */
export const waitingOrder = (wantedSlot: string) =>
  storedOrders().find(({ slot, placedAt }) => slot === wantedSlot && Date.now() < placedAt + HALF_AN_HOUR)?.whole
