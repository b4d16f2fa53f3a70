/*
 * Checks how an operator's record becomes a form and goes back, which fields and cars a subsidy
 * refuses, and which steps a review shows. The cases spread their own fields over one minimal
 * record or pass a partial one straight in, and nothing is mocked.
 */
import { expect, test } from 'vitest'
import { applicationOf, missingTexts, recordOf, tooOldText } from './application'
import { stepsOf } from './progress'
import type { ApplicationRecord } from './records'

/**
 * The type is a string here, yet the form must hold the number 1.
 */
const record: ApplicationRecord = { id: 1, application_type: '1', status: 0, create_time: '2026-03-05 09:30:00' }

test('a record converts to a form and back, with several photos of a kind, without any, and with one side of an identity card', () => {
  const application = applicationOf({ ...record, idcard_pic: 'a|b', contract: '', other_pic: 'c|d', plate: '卡a·d1' })
  expect(application).toMatchObject({ type: 1, idcard_front: 'a', idcard_back: 'b', contractList: [], imgList: ['c', 'd'] })
  expect(recordOf(application)).toMatchObject({ idcard_pic: 'a|b', contract: '', other_pic: 'c|d', plate: '卡A·D1' })
  // A single URL could be either side, so both sides stay empty.
  expect(applicationOf({ ...record, idcard_pic: 'a' })).toMatchObject({ idcard_front: '', idcard_back: '' })
})

test('only the subsidy asks for a bank account and for a newer car', () => {
  // The blank `mobile` is trimmed and counts as missing; for a discount the other two fields have
  // no message and drop out.
  const missing = (application_type: number) =>
    missingTexts(applicationOf({ application_type, mobile: ' ' }), ['mobile', 'bank_name', 'contractList']).filter(Boolean)
  expect(missing(1)).toEqual(['请填写手机号码', '请填写银行卡开户行', '请上传购车合同'])
  expect(missing(2)).toEqual(['请填写手机号码'])
  const isRefused = (application_type: number, plate_date: string) =>
    !!tooOldText(applicationOf({ application_type, plate_date }))
  expect([isRefused(1, '2021-05-31'), isRefused(1, '2021-06-01'), isRefused(2, '2021-05-31')]).toEqual([true, false, false])
})

test('the steps of a review show in the order in which the operator sends them', () => {
  const names = (steps: ApplicationRecord['steps']) => stepsOf({ ...record, steps }).map(({ text }) => text)
  // The empty `check_time` adds no step, while `pre_publish_time` alone adds two.
  expect(names({ pre_publish_time: '2026-03-09 10:00:00', check_time: '', pass_time: '2026-03-20' })).toEqual([
    '提交申请',
    '复审',
    '公示',
    '审核通过',
  ])
  // An empty time still counts as an entry, so the submission shows; `null` has no entries and
  // hides even that.
  expect(names({ pre_publish_time: '' })).toEqual(['提交申请'])
  expect(names(null)).toEqual([])
  expect(stepsOf({ ...record, steps: { pre_reject_time: '2026-03-09 10:00:00' } })[1]).toMatchObject({
    year: '2026',
    day: '03-09',
  })
})
