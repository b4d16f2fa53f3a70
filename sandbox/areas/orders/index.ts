/*
 * Joins the endpoints, pages, openings and test controls of orders, refunds, fees, courses and
 * students into one area, and builds the data a resident starts with. `resident` creates the
 * orders, bills and refunds, and the openings point pages at such records by fixed ids, so the two
 * must agree. The controls find a resident by `username`, change one record through the order or
 * refund functions and list the result. Amounts for the openings are texts in yuan, whereas the
 * records hold cents.
 */
import type { Area } from '../../city/areas'
import { done, signedIn } from '../../city/frame'
import { heyin } from '../../city/residents'
import { duesOf, orderBills, paidDues, paidOrder, THIS_MONTHS_BILL, units, UNPAID_ORDER } from './bills'
import { advance, DUES, hurry, orderOf, ordersOf, payFor, redeem, TUITION } from './book'
import { centre as orderCentre } from './centre'
import { courseEndpoints, courseFields, earlierSignups, fillCourse } from './courses'
import { fees } from './fees'
import { formTeams, orders } from './orders'
import { paying } from './paying'
import { earlierRefunds, hurryRefund, refunds, refundsOf, setState } from './refunds'
import { billOfLastYear, billsOfStudent, students, xiaoman } from './students'

/**
 * Id of the first resident's unpaid order of tuition. `UNPAID_ORDER` is that of party dues. Paid orders have the ids before.
 */
const UNPAID_TUITION = 61300

const receipt = {
  serviceId: DUES,
  orderId: UNPAID_ORDER - 3,
  type: 2,
  pay_type: '澄湾银行储蓄卡6021',
  pay_name: '党费',
  pay_money: '90.00',
  shop_name: units[0],
}

/**
 * `resident` puts the first term into the unpaid order `UNPAID_TUITION`, so the payment page opens
 * with the second term, which is in no order at the start.
 */
const [, secondTerm] = billsOfStudent(xiaoman)
/**
 * The 680.00 is the 68000 cents of `billOfLastYear`, which `resident` puts into a paid order. The
 * class of the second term serves as payee because the bills of one student share it.
 */
const paidTuition = {
  ...receipt,
  serviceId: TUITION,
  orderId: UNPAID_TUITION - 1,
  pay_name: '学费',
  pay_money: '680.00',
  shop_name: secondTerm.unit,
}

const productInfo = { product_name: '桂花红茶礼盒', format_name: '两罐装', front_cover: 'goods/tea.svg', order_detail_id: 7105 }
const signup = {
  shopName: '城市少年宫',
  frontCover: 'goods/vase.svg',
  projectName: '暑期陶艺班',
  projectPrice: '260.00',
  productCount: 1,
  userName: '苏小满',
  idCard: '860181201609120024',
  mobile: '13800000001',
}
const entered = { ...signup, shopId: 308, projectId: 33, fields: [{ field_name: '年龄', field_type: 1, value: '67' }] }
const offer = {
  shopId: 307,
  classId: 31,
  left: 7,
  selectNumber: 0,
  // In spite of its name, 1 means that there is a fee.
  payFree: 1,
  projectPrice: '260.00',
  fields: courseFields(31),
}

/**
 * Returns a path and its parameters as a pair for `Object.fromEntries`: `opening('refund_detail',
 * { refundId: 811 })` becomes the key `/hybrid/html/pages/mall/refund_detail`.
 */
const opening = (page: string, given?: object) => [`/hybrid/html/pages/mall/${page}`, { given }] as const

const openings: Area['openings'] = {
  '/hybrid/html/pages/mall/order_list': { given: { type: 0 } },
  '/hybrid/html/pages/party/pay': { given: { ids: `${THIS_MONTHS_BILL},${THIS_MONTHS_BILL + 1}` } },
  '/hybrid/html/pages/party/unpay_detail': { given: { orderId: UNPAID_ORDER } },
  '/hybrid/html/pages/party/pay_success': { given: receipt },
  '/hybrid/html/pages/party/pay_detail': { given: { detailId: THIS_MONTHS_BILL + 6, source: 1 } },
  '/hybrid/html/pages/tuition/pay': { given: { ids: String(secondTerm.id) } },
  '/hybrid/html/pages/tuition/unpay_detail': { given: { orderId: UNPAID_TUITION } },
  '/hybrid/html/pages/tuition/pay_success': { given: paidTuition },
  '/hybrid/html/pages/tuition/pay_detail': { given: { detailId: UNPAID_TUITION - 1, source: 2 } },
  '/hybrid/html/pages/tuition/student_edit': {
    given: { source: 2, studentId: xiaoman.id, username: xiaoman.name, idNo: xiaoman.idCard },
  },
  '/hybrid/html/pages/apply/classlist': { given: { shopid: 307 } },
  '/hybrid/html/pages/apply/classdetail': { given: { classid: 31 } },
  '/hybrid/html/pages/apply/applyinfo': { given: offer },
  '/hybrid/html/pages/apply/applypaydetail': { given: { ...entered, projectId: 31, shopId: 307, paynumber: 260 } },
  '/hybrid/html/pages/apply/submitinfo': { given: entered },
  '/hybrid/html/pages/apply/applysuccess': { given: { recordId: 900 } },
  '/hybrid/html/pages/apply/pay_success': { given: { ...receipt, pay_name: '报名费', shop_name: '城市少年宫' } },
  '/hybrid/html/pages/apply/applydetail': { given: { ...signup, payFee: 1, amount: '260.00' } },
  '/hybrid/html/pages/apply/applyorderdetail': { given: { orderId: 61014 } },
  '/hybrid/html/pages/apply/myapply': {
    within: '/pages/WebviewTemplateNoHeader',
    given: { link: '/hybrid/html/pages/apply/my_activity' },
  },
  ...Object.fromEntries([
    opening('order_detail', { orderId: 61018, orderStatus: 3, serviceType: 7, shopId: 303 }),
    opening('order_coupon_detail', { orderId: 61023, orderStatus: 3, serviceType: 7, shopId: 301 }),
    opening('coupon_detail', { orderId: 61023, orderDetailId: 7107 }),
    opening('pay_success', { ...receipt, pay_name: '在线商城', shop_name: '澄湾茶舍' }),
    opening('delivery_detail', { logisticsId: 61018 }),
    opening('refund_type_select', { orderId: 61016, productInfo }),
    opening('refund_apply', { orderId: 61016, productInfo, refundType: 2 }),
    opening('refund_detail', { refundId: 811 }),
    opening('contact_history', { refundId: 811 }),
    opening('delivery_edit', { refundId: 811, productInfo, isEdit: '0' }),
    opening('delivery_com_select', { refundId: 811 }),
  ]),
}

/** Pages of the main server that open the app's own pages of the same names. */
const serverPages = Object.fromEntries(
  ['order_list', 'order_detail', 'refund_list', 'refund_detail'].map(page => [
    `static/h5/page/mall/${page}.html`,
    { title: '', text: '正在加载...', opensPage: `mall/${page}` },
  ]),
)

/**
 * `main` merges the handlers by spread, so if two modules used the same path, the later one would
 * replace the earlier without an error.
 */
export default {
  main: {
    ...orderCentre,
    ...refunds,
    ...fees,
    ...students,
    ...paying,
    ...courseEndpoints,
    'h5/Manage/imgUpload': signedIn(['type'], async ({ city, files }) => {
      // One field may hold several files, hence `flat`. `Promise.all` keeps their order, so of two
      // uploads the first gets id 0 and the second id 1, whichever is read first.
      const photos = await Promise.all(
        Object.values(files)
          .flat()
          .map(file => file.arrayBuffer()),
      )
      return done({ list: photos.map((photo, id) => ({ id, origin: city.keep(Buffer.from(photo), 'h5') })) })
    }),
  },
  pages: serverPages,
  openings,
  controls: {
    courses: fillCourse,
    /**
     * Lists the orders of `username`. Of one `order`, the shop sends the parcel at once, or neighbours fill the team. Or one of
     * these fields says what happens instead: `secondsLeft` sets the time until its deadline, `redeemed` is how many of its codes
     * a shop has scanned, and with `paid=1` another phone has paid it.
     */
    orders({ city, fields: { username, order: id, secondsLeft, redeemed, paid } }) {
      const resident = city.residents.get(username)
      if (!resident) return
      // One change is made per call: `redeemed` goes before `paid`, and `paid` before
      // `secondsLeft`. The fields are tested as text, so `secondsLeft=0` counts as given, and 90
      // becomes 90000 ms. `payFor` gets no wallet here, whereas `collect` takes the money first.
      const order = orderOf(resident, id)
      if (order && redeemed) redeem(order, Number(redeemed))
      else if (order && paid) payFor(order, '1', '我的钱包')
      else if (order && secondsLeft) hurry(order, Number(secondsLeft) * 1000)
      else if (order) advance(order)
      return { orders: ordersOf(resident).map(({ id, service, status, paid }) => ({ id, service, status, paid: !!paid })) }
    },
    /**
     * Lists the refunds of `username`. The shop gives one `refund` a `status`: 1 refuses it for a `reason`, 4 asks for the
     * goods, 8 pays back. Or `secondsLeft` sets the time until its deadline.
     */
    refunds({ city, fields: { username, refund: id, status, reason, secondsLeft } }) {
      const resident = city.residents.get(username)
      if (!resident) return
      const refund = refundsOf(resident).find(refund => String(refund.id) === id)
      // `secondsLeft` wins when both fields are given. `refundsOf` runs again below, so a refused
      // refund with `secondsLeft=0` is already listed as closed, status 2.
      if (refund && secondsLeft) hurryRefund(refund, Number(secondsLeft) * 1000)
      else if (refund && status) setState(refund, Number(status), reason)
      return { refunds: refundsOf(resident).map(({ id, order, status, amount }) => ({ id, order, status, amount })) }
    },
  },
  resident({ id, like }) {
    // Residents like `heyin` keep `lastYear` as a bill that is still to be paid. Others start
    // without it, and with paid orders for the remaining dues.
    const [lastYear, ...dues] = duesOf(id)
    if (like !== heyin) return { dues, students: [], orders: paidDues(dues), refunds: [], courseSignups: [] }
    const [firstTerm] = billsOfStudent(xiaoman)
    const all = [
      ...formTeams(orders(), { id, name: '禾音', picture: 'upload/portraits/heyin.svg' }),
      // 2: paid two quarters before the latest one.
      paidOrder(UNPAID_TUITION - 1, TUITION, billOfLastYear(xiaoman), 2),
      ...paidDues(dues),
    ]
    // Fixed ids replace those that `orderBills` gave, because the openings look for `UNPAID_ORDER`
    // and `UNPAID_TUITION`.
    orderBills({ orders: all }, DUES, [lastYear]).id = UNPAID_ORDER
    orderBills({ orders: all }, TUITION, [firstTerm]).id = UNPAID_TUITION
    // The student is copied because `editStu` writes into the stored object, while the openings
    // and bills here use the shared `xiaoman`. 61014 is the course order from `orders`.
    return {
      dues: [lastYear, ...dues],
      students: [{ ...xiaoman }],
      orders: all,
      refunds: earlierRefunds(),
      courseSignups: earlierSignups(61014),
    }
  },
} satisfies Area
