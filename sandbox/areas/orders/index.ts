import type { Area } from '../../city/areas'
import { done, signedIn } from '../../city/frame'
import { heyin } from '../../city/residents'
import { duesOf, FIRST_BILL, FIRST_ORDER, orderBills, paidBefore, paidDues, units } from './bills'
import { DUES, goOn, hurry, orderOf, ordersOf, payFor, redeem, TUITION } from './book'
import { centre } from './centre'
import { courseEndpoints, courseFields, earlierPupils, fillCourse } from './courses'
import { fees } from './fees'
import { formTeams, orders } from './orders'
import { paying } from './paying'
import { earlierRefunds, hurryRefund, refunds, refundsOf, turn } from './refunds'
import { billOfLastYear, billsOfStudent, students, xiaoman } from './students'

const receipt = {
  serviceId: DUES,
  orderId: FIRST_ORDER - 3,
  type: 2,
  pay_type: '澄湾银行储蓄卡6021',
  pay_name: '党费',
  pay_money: '90.00',
  shop_name: units[0],
}

const FIRST_TUITION = 61300
const [, term] = billsOfStudent(xiaoman)
const paidTuition = {
  ...receipt,
  serviceId: TUITION,
  orderId: FIRST_TUITION - 1,
  pay_name: '学费',
  pay_money: '680.00',
  shop_name: term.unit,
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
  payFree: 1,
  projectPrice: '260.00',
  fields: courseFields(31),
}

const mall = (page: string, given?: object) => [`/hybrid/html/pages/mall/${page}`, { given }] as const

const openings: Area['openings'] = {
  '/hybrid/html/pages/mall/order_list': { given: { type: 0 } },
  '/hybrid/html/pages/party/pay': { given: { ids: `${FIRST_BILL},${FIRST_BILL + 1}` } },
  '/hybrid/html/pages/party/unpay_detail': { given: { orderId: FIRST_ORDER } },
  '/hybrid/html/pages/party/pay_success': { given: receipt },
  '/hybrid/html/pages/party/pay_detail': { given: { detailId: FIRST_BILL + 6, source: 1 } },
  '/hybrid/html/pages/tuition/pay': { given: { ids: String(term.id) } },
  '/hybrid/html/pages/tuition/unpay_detail': { given: { orderId: FIRST_TUITION } },
  '/hybrid/html/pages/tuition/pay_success': { given: paidTuition },
  '/hybrid/html/pages/tuition/pay_detail': { given: { detailId: FIRST_TUITION - 1, source: 2 } },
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
    mall('order_detail', { orderId: 61018, orderStatus: 3, serviceType: 7, shopId: 303 }),
    mall('order_coupon_detail', { orderId: 61023, orderStatus: 3, serviceType: 7, shopId: 301 }),
    mall('coupon_detail', { orderId: 61023, orderDetailId: 7107 }),
    mall('pay_success', { ...receipt, pay_name: '在线商城', shop_name: '澄湾茶舍' }),
    mall('delivery_detail', { logisticsId: 61018 }),
    mall('refund_type_select', { orderId: 61016, productInfo }),
    mall('refund_apply', { orderId: 61016, productInfo, refundType: 2 }),
    mall('refund_detail', { refundId: 811 }),
    mall('contact_history', { refundId: 811 }),
    mall('delivery_edit', { refundId: 811, productInfo, isEdit: '0' }),
    mall('delivery_com_select', { refundId: 811 }),
  ]),
}

/** The main server's copies of pages that this version of the app has itself. */
const copies = Object.fromEntries(
  ['order_list', 'order_detail', 'refund_list', 'refund_detail'].map(page => [
    `static/h5/page/mall/${page}.html`,
    { title: '', text: '正在加载...', leads: `mall/${page}` },
  ]),
)

export default {
  main: {
    ...centre,
    ...refunds,
    ...fees,
    ...students,
    ...paying,
    ...courseEndpoints,
    'h5/Manage/imgUpload': signedIn(['type'], async ({ city, files }) => {
      const photos = await Promise.all(
        Object.values(files)
          .flat()
          .map(file => file.arrayBuffer()),
      )
      return done({ list: photos.map((photo, id) => ({ id, origin: city.keep(Buffer.from(photo), 'h5') })) })
    }),
  },
  pages: copies,
  openings,
  controls: {
    courses: fillCourse,
    /**
     * Lists the orders of `username`. Of one `order`, the shop or the neighbours do their part at once; or what it waits for is
     * over after `left` seconds; or a shop has scanned so many of its codes, `redeemed`; or with `paid=1` another phone has paid it.
     */
    orders({ city, fields: { username, order: id, left, redeemed, paid } }) {
      const resident = city.residents.get(username)
      if (!resident) return
      const order = orderOf(resident, id)
      if (order && redeemed) redeem(order, Number(redeemed))
      else if (order && paid) payFor(order, '1', '我的钱包')
      else if (order && left) hurry(order, Number(left) * 1000)
      else if (order) goOn(order)
      return { orders: ordersOf(resident).map(({ id, service, status, paid }) => ({ id, service, status, paid: !!paid })) }
    },
    /**
     * Lists the refunds of `username`. To one `refund` the shop gives a `status`, with its `reason`: 1 refuses, 4 asks for the
     * goods, 8 pays back; or its time is up after `left` seconds.
     */
    refunds({ city, fields: { username, refund: id, status, reason, left } }) {
      const resident = city.residents.get(username)
      if (!resident) return
      const refund = refundsOf(resident).find(refund => String(refund.id) === id)
      if (refund && left) hurryRefund(refund, Number(left) * 1000)
      else if (refund && status) turn(refund, Number(status), reason)
      return { refunds: refundsOf(resident).map(({ id, order, status, amount }) => ({ id, order, status, amount })) }
    },
  },
  resident({ id, like }) {
    const [older, ...dues] = duesOf(id)
    if (like !== heyin) return { dues, students: [], orders: paidDues(dues), refunds: [], pupils: [] }
    const [term] = billsOfStudent(xiaoman)
    const all = [
      ...formTeams(orders(), { id, name: '禾音', picture: 'upload/portraits/heyin.svg' }),
      paidBefore(FIRST_TUITION - 1, TUITION, billOfLastYear(xiaoman), 2),
      ...paidDues(dues),
    ]
    orderBills({ orders: all }, DUES, [older]).id = FIRST_ORDER
    orderBills({ orders: all }, TUITION, [term]).id = FIRST_TUITION
    return {
      dues: [older, ...dues],
      students: [{ ...xiaoman }],
      orders: all,
      refunds: earlierRefunds(),
      pupils: earlierPupils(61014),
    }
  },
} satisfies Area
