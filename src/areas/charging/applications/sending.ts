import { doubtOf, listOf } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { newer } from '@/api/requests'
import { charging } from '../operator'
import { applicantOf, DISCOUNT, recordOf, type Application, type Filled } from './application'
import type { ApplicationRecord } from './records'

/**
 * Where only the answer got lost, an application has arrived all the same. Each is known by its photo of the licence, and by its
 * number once it has been found: a correction may bring another photo.
 */
const unanswered = new Set<string>()

export const readApplication = (record_id: ApplicationRecord['id'], signal?: AbortSignal) =>
  newer.get<ApplicationRecord>('apply/info', { record_id }, { ...charging, signal, needs: 'id' })

/** An application of that kind which has arrived without an answer. */
export async function findUnanswered({ type }: Application) {
  if (!unanswered.size) return
  const sent = listOf(await newer.get<ApplicationRecord[]>('apply/record', {}, charging))
  for (const { id } of sent.filter(one => one.application_type == type)) {
    const held = await readApplication(id)
    if (!unanswered.has(String(id)) && !unanswered.has(held.license_pic ?? '')) continue
    unanswered.add(String(id))
    return held
  }
}

/** Gives what the operator says. */
export async function sendApplication(application: Application) {
  const { type, contractList } = application
  const record = recordOf(application)
  const filled = Object.fromEntries(Object.entries(record).filter(([, value]) => value))
  const fields = { ...filled, type, apply_user_value: applicantOf(application), contractList }
  const path = type === DISCOUNT ? 'apply/allowance' : 'apply/purchase'
  const { error_msg } = await newer.get<ApiResponse>(path, fields, { ...charging, whole: true }).catch(fault => {
    if (doubtOf(fault)) unanswered.add(record.license_pic)
    throw fault
  })
  unanswered.clear()
  return error_msg || '提交成功'
}

/** Gives what the operator says. What else it has told of the application goes back to it. */
export async function sendCorrection(held: ApplicationRecord, record: Filled) {
  const kept = Object.fromEntries(Object.entries(held).filter(([, value]) => ['string', 'number'].includes(typeof value)))
  const fields = { ...kept, ...record, apply_user_value: undefined, record_id: held.id }
  const { error_msg } = await newer.get<ApiResponse>('apply/changeApply', fields, { ...charging, whole: true })
  for (const name of [held.license_pic ?? '', String(held.id)]) unanswered.delete(name)
  return error_msg || '修改成功'
}
