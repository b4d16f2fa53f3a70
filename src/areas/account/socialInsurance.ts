import { listOf, Refusal } from '@/api/answers'
import { hybrid } from '@/api/requests'
import type { DetailRow } from '@/components/DetailRows.vue'
import { read } from '@/platform/storage'
import { textOf } from '@/shared/texts'

/** Records of the social insurance office. Its answers name fields by codes, which are labelled here. */

type OfficeRecord = Record<string, unknown>
type Labels = Record<string, string>

interface OfficeAnswer {
  data?: { list?: OfficeRecord[] }
  user?: OfficeRecord & { list?: OfficeRecord[] }
  balance?: OfficeRecord
  list?: { list?: OfficeRecord[] }
  endowment?: { list?: OfficeRecord[] }
}

const BASIC: Labels = {
  AKC020: '社会保障号：',
  AAC003: '参保人姓名：',
  AAB069: '单位名称：',
  AAB019: '单位类型：',
  AAC002: '身份证号：',
  AAC008: '参保状态：',
  AAC013: '用工形式：',
  RYZT: '人员状态：',
  JDM: '所属街道：',
  AAE006: '家庭住址：',
  AAE005: '联系电话：',
  AAB324: '区域归属：',
}
const MONTH: Labels = {
  JFNY: '缴纳年月：',
  JFJS: '缴纳基数：',
  GRJN: '个人缴纳：',
  DWJN: '单位缴纳：',
  JNZJE: '缴纳总额：',
  CBDW: '参保单位：',
}
const CHANGE: Labels = { BDRQ: '账户变动日期：', BDFX: '变动方向：', BDJE: '变动金额：', AAE013: '备注信息：' }
const PERSON: Labels = { AAC002: '身份证号：', AAC003: '参保人姓名：' }

/** Loads the records of one kind of insurance, each as labelled rows. */
export type LookUp = (signal: AbortSignal) => Promise<DetailRow[][]>

/** A refusal without a reason has the text '', because the pages put "查询失败，" before it. */
const askOffice = (action: string, signal: AbortSignal) =>
  hybrid.post<OfficeAnswer>(
    `home/social/${action}`,
    { userId: read('jk_user_id') },
    { whole: true, by: 'code', otherwise: '', signal },
  )

const labelledRows = (records: (OfficeRecord | undefined)[] | undefined, labels: Labels): DetailRow[][] =>
  listOf(records).map(record => Object.entries(labels).map(([code, label]) => [label, textOf(record[code])]))

/** The first record is the insured person with the number of paid months. The others are those months. */
function payments(people: (OfficeRecord | undefined)[] | undefined, labels: Labels, months?: OfficeRecord[]) {
  const monthRows = labelledRows(months, MONTH)
  const monthCount: DetailRow = ['缴纳月数：', monthRows.length || undefined]
  return [...labelledRows(people, labels).map(person => [...person, monthCount]), ...monthRows]
}

export const basicRecords: LookUp = async signal => labelledRows((await askOffice('userInfo', signal)).data?.list, BASIC)

export const pension: LookUp = async signal => {
  const { user, endowment } = await askOffice('endowment', signal)
  return payments(user?.list, { AKC020: '社保卡号：', AAC003: '参保人姓名：' }, endowment?.list)
}

const lookUpOf =
  (kind: string): LookUp =>
  async signal => {
    const { user, list } = await askOffice(kind, signal)
    return payments([user], PERSON, list?.list)
  }

/** Look-ups of those insurances whose answers have the same form, by kind. */
export const insurances = new Map(['unemployment', 'injury', 'maternity'].map(kind => [kind, lookUpOf(kind)]))

export const medicalPayments: LookUp = async signal => {
  const { user, list } = await askOffice('medical', signal)
  return payments([user], { AKC020: '社会保障号：', AAC003: '参保人姓名：' }, list?.list)
}

export const medicalAccount: LookUp = async signal => {
  const { balance, list } = await askOffice('change', signal)
  if (!balance) throw new Refusal('')
  return [...labelledRows([balance], { ...PERSON, ZHYE: '账户余额：' }), ...labelledRows(list?.list, CHANGE)]
}
