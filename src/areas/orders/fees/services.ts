import { openWindow } from '@/api/opening'
import { serverTime } from '@/shared/times'

/** A service that residents are billed for. The pages are the same for each of them, the words and addresses are not. */
export interface FeeService {
  /** As the servers number services. */
  id: number
  name: string
  /** What is done on its pages. */
  title: string
  /** The folder of its pages. */
  folder: string
  /** The endpoint that lists its bills. */
  bills: string
  /** What its orders call the person, the organisation, the period and the amount. */
  person: string
  unit: string
  period: string
  amount: string
  /** What its receipts call the organisation. */
  payee: string
}

export const dues: FeeService = {
  id: 3,
  name: '党费',
  title: '缴纳党费',
  folder: 'party',
  bills: 'my/PartyCost/all',
  person: '党员姓名',
  unit: '所属单位',
  period: '缴费区间',
  amount: '订单金额',
  payee: '商户名称',
}

export const openFees = (service: FeeService, page: string, extras: object) => openWindow(`${service.folder}/${page}`, { extras })

/** An order waits half an hour for its payment. */
export const endOfOrder = (created?: string) => serverTime(created).getTime() + 30 * 60_000
