import { expect, test } from 'vitest'
import { formatStatus } from './visitFacts'

test.each([
  [-1, 1, '无效'],
  ['1', '2', '有效'],
  [1, 1, '有效'],
  [1, 0, '待判定'],
  ['1', '-1', '无效'],
  [1, '', ''],
  [1, null, ''],
  [0, 1, ''],
])('a visit of status %s, judged %s, is "%s"', (status, exception_status, text) =>
  expect(formatStatus({ status, exception_status })).toBe(text),
)
