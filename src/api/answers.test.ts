import { describe, expect, test } from 'vitest'
import { accepted, unansweredText, Refusal, unlessDone, unlessDoneBefore } from './answers'
import type { ApiResponse } from './records'
import { RequestFailure } from './server'

const isAccepted = (...asked: Parameters<typeof accepted>) => {
  try {
    return !!accepted(...asked)
  } catch (fault) {
    if (fault instanceof Refusal) return false
    throw fault
  }
}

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

test('the reason is the server’s, and else what the page says', () => {
  expect(() => accepted({ success: false, error_msg: '', msg: '名额已满' })).toThrow('名额已满')
  expect(() => accepted({ success: false }, { otherwise: '报名失败' })).toThrow('报名失败')
  // The sign-in page of a Wi-Fi knows nothing of it.
  const page = '<html>' as unknown as ApiResponse
  expect(() => accepted(page, { otherwise: '该用户名不存在', instead: '密码错误' })).toThrow('接口请求异常')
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
    const told = (fault: unknown, isHeld: boolean) => outcome(unlessDone(async () => isHeld)(fault))
    expect(await told(refusal, true)).toBe('done')
    expect(await told(refusal, false)).toBe('请勿重复提交')
    expect(await told(lost, true)).toBe(lost.message)
  })

  test('counts as done only after a try of this page that went unanswered, with nothing changed since', async () => {
    let title = '陆青禾'
    const settle = unlessDoneBefore(
      async () => true,
      () => ({ title }),
    )
    const told = (fault: unknown) => outcome(settle(fault))
    expect(await told(refusal)).toBe('请勿重复提交')
    expect(await told(lost)).toBe(lost.message)
    expect(await told(refusal)).toBe('done')
    title = '陆青禾茶舍'
    expect(await told(refusal)).toBe('请勿重复提交')
  })

  test('an answer without the field that tells success leaves it open what has happened', () => {
    const faultOf = (answer: object, by: 'success' | 'code') => {
      try {
        accepted(answer, { by })
      } catch (fault) {
        return unansweredText(fault)
      }
    }
    expect(faultOf({ code: 1 }, 'code')).toBe('')
    expect(faultOf({ code: '' }, 'code')).toBe('网络错误！')
    expect(faultOf({ success: false }, 'success')).toBe('')
    expect(faultOf({ success: null }, 'success')).toBe('网络错误！')
    expect(faultOf({ error_code: 0 }, 'success')).toBe('网络错误！')
  })
})
