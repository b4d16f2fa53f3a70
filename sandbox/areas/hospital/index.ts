/*
 * Joins the hospital's parts into one area: endpoints, cashier pages, a control, a page of
 * broadcasts, sample openings and the bookings a resident starts with. `countBookings` is handed
 * to `doctors` here, which links the free places to the orders.
 */
import { outside } from '../../addresses'
import type { Area } from '../../city/areas'
import { daysAhead } from '../../times'
import { bookings, bookingsOf, cashier, countBookings, hospital } from './bookings'
import { doctors } from './doctors'

/**
 * Returns a pair of path and settings for `Object.fromEntries`. The codes given below must exist,
 * and `pbbh` must have the form that `slotsOf` builds.
 */
const opening = (page: string, given: object) => [`/hybrid/html/pages/chineseHospital/${page}`, { given }] as const

export default {
  main: { ...doctors(countBookings), ...bookings },
  outside: cashier,
  controls: { hospital },
  pages: {
    // Live broadcasts that the resident has booked. They share a page with the hospital appointments.
    'static/h5/page/forum/broadcast_list.html': {
      title: '直播',
      text: `<ul><li><div><h2>名医开讲：秋天怎么养脾胃</h2><p>${daysAhead(2)} 19:30 开播</p></div><div>已预约</div></li>
        <li><div><h2>澄湾湖灯会现场</h2><p>${daysAhead(6)} 20:00 开播</p></div><div>已预约</div></li></ul>`,
    },
  },
  openings: Object.fromEntries([
    ['/hybrid/html/pages/my/appointment_list', {}],
    opening('section', { ksbm: '101', ksmc: '脾胃病科' }),
    opening('doctor', { ysbm: '1011', ksmc: '脾胃病科' }),
    opening('doctor_detail', { ysbm: '1011' }),
    opening('registration', { ysbm: '1011', pbbh: `1011-${daysAhead(1)}-0` }),
    opening('alipay_detail', { link: outside('hospital/cashier?order=0'), data: { cyyh: '0', money: '18.00' } }),
    opening('appointment_detail', { appointmentId: 1 }),
  ]),
  resident: ({ like }) => ({ bookings: bookingsOf(like) }),
} satisfies Area
