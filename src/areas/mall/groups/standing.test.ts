/*
 * Checks masked nicknames and the state of an activity at the edges of its term.
 */
import { expect, test } from 'vitest'
import { maskNickname, standingOf } from './standing'

// A lone letter appears on both sides of the star, and the emoji counts as one letter.
test.each([
  ['音', '音*音'],
  ['禾音', '禾*音'],
  ['苏禾音', '苏*音'],
  ['桥头的老阿婆', '桥*阿婆'],
  ['🐟小鱼干', '🐟*鱼干'],
  ['', ''],
  [null, ''],
])('a member called "%s" shows as "%s"', (name, shown) => expect(maskNickname(name)).toBe(shown))

const term = { act_start: '2026-05-01 08:00:00', act_end: '2026-05-31 20:00:00' }
// The start itself already counts as running.
test.each([
  ['2026-05-01 07:59:59', 0, '未开始'],
  ['2026-05-01 08:00:00', 0, '进行中'],
  ['2026-05-31 20:00:01', 0, '已结束'],
  ['2026-05-15 12:00:00', '1', '已结束'],
])('at %s, withdrawn: %s, an activity is %s', (now, del_flag, text) =>
  expect(standingOf({ ...term, del_flag }, new Date(now.replace(' ', 'T')).getTime()).text).toBe(text),
)
