import { expect, test } from 'vitest'
import { accepted, Refusal } from './answers'
import type { ApiResponse } from './records'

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
})
