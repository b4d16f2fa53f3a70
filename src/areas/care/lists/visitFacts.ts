import type { PlanRecord, ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { phoneOf } from '@/areas/care/rules'
import { textOf } from '@/shared/texts'
import type { PersonRow } from './PersonCard.vue'

/** The rows on the cards of planned and past visits. */

const sharedFacts = (person: PlanRecord | ServiceDetail | ServiceLogRecord): PersonRow[] => [
  ['手机号：', phoneOf(person)],
  ['服务项目：', person.items_name, 'highlighted'],
  ['长者地址：', person.xjzd],
  ['服务地址：', person.address],
]

export const planFacts = (plan: PlanRecord | ServiceDetail): PersonRow[] => [
  ...sharedFacts(plan),
  ['计划开始时间：', plan.service_date],
  ['计划服务时长：', `${textOf(plan.service_duration)}分钟`, 'highlighted'],
]

export const visitFacts = (visit: ServiceLogRecord): PersonRow[] => [
  ...sharedFacts(visit),
  ['服务开始时间：', visit.start_time],
  ['服务结束时间：', visit.end_time],
  ['状态：', formatStatus(visit), 'highlighted'],
]

/** What the office has decided about a visit, by its `exception_status`. */
const judgements: Record<string, string> = { '1': '有效', '2': '有效', '0': '待判定', '-1': '无效' }

/** The text that tells whether a visit counts as working time; '' for an unknown status. */
export function formatStatus({ status, exception_status }: Pick<ServiceLogRecord, 'status' | 'exception_status'>) {
  // `status` -1: void, 1: `exception_status` tells the judgement.
  if (textOf(status) === '-1') return judgements['-1']
  return textOf(status) === '1' ? (judgements[textOf(exception_status)] ?? '') : ''
}
