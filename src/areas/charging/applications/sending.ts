import { unansweredText, listOf } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { charging } from '@/api/requests'
import { unsettledIds } from '@/api/residents'
import { applicantOf, DISCOUNT, recordOf, type Application, type FormFields } from './application'
import type { ApplicationRecord } from './records'

/**
 * Stores which applications for a subsidy, or for a discount, were sent but got no answer, so that they may have arrived. Each is
 * stored by the URL of its licence photo. Once it has been found at the operator its id is stored too, because a correction may
 * replace the photo.
 */
const unansweredOf = (type: ApplicationRecord['application_type']) => unsettledIds(`charge_applications_${type}`)
const REFUSED = -1

export const readApplication = (record_id: ApplicationRecord['id'], signal?: AbortSignal) =>
  charging.get<ApplicationRecord>('apply/info', { record_id }, { signal, needs: 'id' })

/** Finds an application of the same type that has arrived although its answer was lost; `null` if there is none. */
export async function findUnanswered({ type }: Application) {
  const unanswered = unansweredOf(type)
  if (!unanswered.ids().length) return null
  const sent = listOf(await charging.get<ApplicationRecord[]>('apply/record', {}))
  // After a refusal a new application is allowed.
  for (const { id } of sent.filter(({ application_type, status }) => application_type == type && status != REFUSED)) {
    const record = await readApplication(id)
    if (!unanswered.has(id) && !unanswered.has(record.license_pic)) continue
    await unanswered.add(id)
    return record
  }
  return null
}

/** Returns the operator's message. */
export async function sendApplication(application: Application) {
  const { type, contractList } = application
  const record = recordOf(application)
  const filledFields = Object.fromEntries(Object.entries(record).filter(([, value]) => value))
  const fields = { ...filledFields, type, apply_user_value: applicantOf(application), contractList }
  const path = type === DISCOUNT ? 'apply/allowance' : 'apply/purchase'
  const unanswered = unansweredOf(type)
  const mayHaveArrived = unanswered.has(record.license_pic)
  await unanswered.add(record.license_pic)
  const { error_msg } = await charging.get<ApiResponse>(path, fields, { whole: true }).catch(async fault => {
    if (!unansweredText(fault) && !mayHaveArrived) await unanswered.end(record.license_pic)
    throw fault
  })
  await unanswered.end(...unanswered.ids())
  return error_msg || '提交成功'
}

/** Returns the operator's message. Most fields that the form doesn't contain are sent back as they were received. */
export async function sendCorrection(existing: ApplicationRecord, formFields: FormFields) {
  const received = Object.fromEntries(Object.entries(existing).filter(([, value]) => ['string', 'number'].includes(typeof value)))
  const fields = { ...received, ...formFields, apply_user_value: undefined, record_id: existing.id }
  const { error_msg } = await charging.get<ApiResponse>('apply/changeApply', fields, { whole: true })
  await unansweredOf(existing.application_type).end(existing.license_pic, existing.id)
  return error_msg || '修改成功'
}
