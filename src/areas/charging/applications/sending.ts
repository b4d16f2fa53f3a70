import { doubtOf, listOf } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { newer } from '@/api/requests'
import { charging } from '../operator'
import { applicantOf, DISCOUNT, recordOf, type Application } from './application'
import { isInFirstReview } from './progress'
import type { ApplicationRecord } from './records'

/** The licence photos of applications to which no answer came: they may have arrived all the same. */
const unanswered = new Set<string>()

/** Who has tried before may have gone back meanwhile, and changed anything but the car or its licence. */
async function isThere({ type }: Application, { vin_code, license_pic }: ReturnType<typeof recordOf>) {
  const sent = listOf(await newer.get<ApplicationRecord[]>('apply/record', {}, charging))
  for (const { id } of sent.filter(one => one.application_type == type && isInFirstReview(one))) {
    const known = await newer.get<ApplicationRecord>('apply/info', { record_id: id }, charging)
    const licence = known?.license_pic ?? ''
    if (unanswered.has(licence) && (licence === license_pic || known?.vin_code === vin_code)) return true
  }
}

/** Sends it once, however often it is tried. Gives what the operator says. */
export async function sendApplication(application: Application) {
  const { type, contractList } = application
  const record = recordOf(application)
  if (unanswered.size && (await isThere(application, record))) return '申请已提交，可在申请记录中查看和修改'
  const filled = Object.fromEntries(Object.entries(record).filter(([, value]) => value))
  const fields = { ...filled, type, apply_user_value: applicantOf(application), contractList }
  const path = type === DISCOUNT ? 'apply/allowance' : 'apply/purchase'
  const { error_msg } = await newer.get<ApiResponse>(path, fields, { ...charging, whole: true }).catch(fault => {
    if (doubtOf(fault)) unanswered.add(record.license_pic)
    throw fault
  })
  return error_msg || '提交成功'
}
