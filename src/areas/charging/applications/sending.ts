import { doubtOf, listOf } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { charging } from '@/api/requests'
import { unsettledIds } from '@/api/residents'
import { applicantOf, DISCOUNT, recordOf, type Application, type Filled } from './application'
import type { ApplicationRecord } from './records'

/**
 * Applications of a kind that may have arrived though no answer came, or the app was killed before it. Each is known by its photo of
 * the licence, and by its number once it has been found: a correction may bring another photo.
 */
const unansweredOf = (type: ApplicationRecord['application_type']) => unsettledIds(`charge_applications_${type}`)
const REFUSED = -1

export const readApplication = (record_id: ApplicationRecord['id'], signal?: AbortSignal) =>
  charging.get<ApplicationRecord>('apply/info', { record_id }, { signal, needs: 'id' })

/** An application of that kind which has arrived without an answer. */
export async function findUnanswered({ type }: Application) {
  const unanswered = unansweredOf(type)
  if (!unanswered.ids().length) return
  const sent = listOf(await charging.get<ApplicationRecord[]>('apply/record', {}))
  // In place of one that the office has refused another may come.
  for (const { id } of sent.filter(one => one.application_type == type && one.status != REFUSED)) {
    const held = await readApplication(id)
    if (!unanswered.has(id) && !unanswered.has(held.license_pic)) continue
    await unanswered.add(id)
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
  const unanswered = unansweredOf(type)
  const mayBeThere = unanswered.has(record.license_pic)
  await unanswered.add(record.license_pic)
  const { error_msg } = await charging.get<ApiResponse>(path, fields, { whole: true }).catch(async fault => {
    if (!doubtOf(fault) && !mayBeThere) await unanswered.end(record.license_pic)
    throw fault
  })
  await unanswered.end(...unanswered.ids())
  return error_msg || '提交成功'
}

/** Gives what the operator says. What else it has told of the application goes back to it. */
export async function sendCorrection(held: ApplicationRecord, record: Filled) {
  const kept = Object.fromEntries(Object.entries(held).filter(([, value]) => ['string', 'number'].includes(typeof value)))
  const fields = { ...kept, ...record, apply_user_value: undefined, record_id: held.id }
  const { error_msg } = await charging.get<ApiResponse>('apply/changeApply', fields, { whole: true })
  await unansweredOf(held.application_type).end(held.license_pic, held.id)
  return error_msg || '修改成功'
}
