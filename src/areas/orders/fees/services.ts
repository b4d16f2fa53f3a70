import { openWindow } from '@/api/opening/openers'
import { cityTime } from '@/shared/times'
import { DUES, TUITION } from '../services'

/** A service that residents are billed for. All such services share their pages, which differ only in these values. */
export interface FeeService {
  /** The servers' number for the service. */
  id: number
  /** What is paid, as orders call it. */
  name: string
  /** Title of its first page and its receipt. */
  title: string
  /** The folder of its pages. */
  folder: string
  /** The endpoint that lists its bills. */
  billsEndpoint: string
  /** Bills may be for several people, so all lists show names. */
  forOthers?: boolean
  /** Labels of person, organisation, period and amount in its orders. */
  person: string
  unit: string
  period: string
  amount: string
  /** Text below each bill before it is ordered. */
  note?: string
  /** Label of the organisation in receipts. */
  payee: string
  /** Title of the list of organisations, and its page size. */
  unitsTitle: string
  unitsPerPage: number
}

export const dues: FeeService = {
  id: DUES,
  name: '党费',
  title: '缴纳党费',
  folder: 'party',
  billsEndpoint: 'my/PartyCost/all',
  person: '党员姓名',
  unit: '所属单位',
  period: '缴费区间',
  amount: '订单金额',
  payee: '商户名称',
  unitsTitle: '可缴党费单位',
  unitsPerPage: 15,
}

export const tuition: FeeService = {
  id: TUITION,
  name: '学杂费',
  title: '缴纳学费',
  folder: 'tuition',
  billsEndpoint: 'my/Schooling/all',
  forOthers: true,
  person: '学生姓名',
  unit: '学校班级',
  period: '缴费年度',
  amount: '缴费金额',
  note: '注：学杂费包含书本费，资料费等其他费用，具体项目请咨询学生所在学校。',
  payee: '学校名称',
  unitsTitle: '可缴学费单位',
  unitsPerPage: 10,
}

/** States of a bill. One that is `ordered` belongs to an order that isn't paid yet. */
export const BillStatus = { unpaid: 0, ordered: -1, paid: 1 }

/** For the page `pay_detail`: whether its `detailId` is that of a bill or of an order. */
export const DetailSource = { bill: 1, order: 2 }

export const openFees = (service: FeeService, page: string, extras: object) => openWindow(`${service.folder}/${page}`, { extras })

/** An order can be paid for half an hour. */
export const paymentDeadline = (created?: string) => cityTime(created) + 30 * 60_000
