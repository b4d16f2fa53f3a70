/*
 * Tests how answers are judged, which message a failure carries, and when a refusal after a lost
 * answer still counts as done. The helpers turn thrown errors and rejections into plain values, so
 * that each case compares one result.
 */
import { describe, expect, test } from 'vitest'
import { accepted, unansweredText, Refusal, unlessDone, unlessDoneBefore } from './answers'
import type { ApiResponse } from './records'
import { RequestFailure } from './server'

const isAccepted = (...input: Parameters<typeof accepted>) => {
  try {
    return !!accepted(...input)
  } catch (fault) {
    // Other errors are rethrown, so a crash while judging can't pass for a refusal.
    if (fault instanceof Refusal) return false
    throw fault
  }
}

// Just the field in `by` counts, so `success: true` doesn't outweigh `error_code: 30`. A bare
// `error_code` wants 0, while `{ code: 1 }` names its own value, which the text '1' meets too.
test.each([
  [{ success: true }, undefined, true],
  [{ success: 'true' }, undefined, true],
  [{ success: 'false' }, undefined, false],
  [{ success: 0 }, undefined, false],
  [{}, undefined, false],
  [{ error_code: 0 }, 'error_code', true],
  [{ error_code: '0' }, 'error_code', true],
  [{ error_code: '' }, 'error_code', false],
  [{ error_code: null }, 'error_code', false],
  [{ success: true, error_code: 30 }, 'error_code', false],
  [{ code: '1' }, { code: 1 }, true],
  [{ code: 0 }, { code: 1 }, false],
] as const)('%o judged by %o', (answer, by, expected) => {
  expect(isAccepted(answer as ApiResponse, { by })).toBe(expected)
})

test('the message is the server’s reason, or else the page’s own text', () => {
  expect(() => accepted({ success: false, error_msg: '', msg: '名额已满' })).toThrow('名额已满')
  expect(() => accepted({ success: false }, { otherwise: '报名失败' })).toThrow('报名失败')
  // The sign-in page of a Wi-Fi network came in place of an answer, so the page’s own texts would be wrong.
  const signInPage = '<html>' as unknown as ApiResponse
  expect(() => accepted(signInPage, { otherwise: '该用户名不存在', instead: '密码错误' })).toThrow('接口请求异常')
})

describe('a refusal after a lost answer', () => {
  const lost = new RequestFailure('网络超时，请检查网络！')
  const refusal = new Refusal('请勿重复提交')
  const outcome = (settled: Promise<void>) =>
    settled.then(
      () => 'done',
      fault => fault.message as string,
    )

  test('counts as done only if the server holds what was sent', async () => {
    const settle = (fault: unknown, isHeld: boolean) => outcome(unlessDone(async () => isHeld)(fault))
    expect(await settle(refusal, true)).toBe('done')
    expect(await settle(refusal, false)).toBe('请勿重复提交')
    expect(await settle(lost, true)).toBe(lost.message)
    // If the check itself fails, nothing proves success, so the first refusal stands.
    expect(await outcome(unlessDone(() => Promise.reject(lost))(refusal))).toBe('请勿重复提交')
    // A refusal without a server answer comes from the app itself and replaces the first one.
    const told = new Refusal('手机号已经改为13800000009')
    expect(await outcome(unlessDone(() => Promise.reject(told))(refusal))).toBe(told.message)
  })

  test('counts as done only after a try of this page that went unanswered, with nothing changed since', async () => {
    let title = '陆青禾'
    // The check always says yes here, so the results depend only on the remembered try and on
    // `title`, which is read anew at each call.
    const handle = unlessDoneBefore(
      async () => true,
      () => ({ title }),
    )
    const settle = (fault: unknown) => outcome(handle(fault))
    // The order matters: the first refusal has no lost try before it, the lost answer then records
    // the title, and the next refusal matches that record. After the title changes, the record no
    // longer fits.
    expect(await settle(refusal)).toBe('请勿重复提交')
    expect(await settle(lost)).toBe(lost.message)
    expect(await settle(refusal)).toBe('done')
    title = '陆青禾茶舍'
    expect(await settle(refusal)).toBe('请勿重复提交')
  })

  test('an answer without a usable success field counts as a lost answer', () => {
    const unansweredTextFor = (answer: object, by: 'success' | 'code') => {
      try {
        accepted(answer, { by })
      } catch (fault) {
        return unansweredText(fault)
      }
    }
    // 1 is a readable number other than the wanted 0, hence a clear refusal without an unanswered
    // text.
    expect(unansweredTextFor({ code: 1 }, 'code')).toBe('')
    expect(unansweredTextFor({ code: '' }, 'code')).toBe('网络错误！')
    expect(unansweredTextFor({ success: false }, 'success')).toBe('')
    expect(unansweredTextFor({ success: null }, 'success')).toBe('网络错误！')
    // `error_code: 0` doesn't help when judged by `success`: that field is missing, so the outcome
    // stays unclear.
    expect(unansweredTextFor({ error_code: 0 }, 'success')).toBe('网络错误！')
  })
})
