/*
 * Checks the button text that `stateOf` gives for each status, and how sign-up and free places
 * change it.
 */
import { expect, test, vi } from 'vitest'
import { stateOf } from './activities'

vi.mock('@/api/requests', () => ({ hybrid: {} }))

/**
 * Open, with one of 30 places left. Each row overrides only the fields that matter to its text.
 */
const activity = { id: 1, name: '夜跑', status: 2, number: 30, enroll_number: 29, isSignedUp: false }

test.each([
  [{}, '活动报名'],
  [{ status: '2', number: '100', enroll_number: '30' }, '活动报名'],
  [{ enroll_number: 30 }, '人数已满'],
  [{ enroll_number: 30, isSignedUp: true }, '已报名'],
  [{ status: 4, isSignedUp: true }, '活动结束'],
  [{ status: 3 }, '报名结束'],
  [{ status: 1 }, '报名暂未开始'],
  [{ status: 0 }, '活动暂未开始'],
  [{ status: 5 }, '活动已删除'],
  [{ status: undefined }, '活动已删除'],
])('the button of an activity with %o says %s', (more, text) => {
  expect(stateOf({ ...activity, ...more })).toBe(text)
})
