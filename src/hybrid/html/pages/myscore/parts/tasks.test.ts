/*
 * Checks `shownTasks` by passing three lists of tasks and comparing only the buttons of the
 * result, and for achievements the address too. The helper `task` fills in the required fields, so
 * each row names just what decides its case.
 */
import { expect, test } from 'vitest'
import type { PointsTask } from '@/areas/points/records'
import { shownTasks } from './tasks'

const task = (name: string, task_type: number, more: Partial<PointsTask>): PointsTask => ({
  ...{ name, task_type, per_integral: 1, app_url: 'x', finish_count: 0 },
  ...more,
})

test('a task can be opened until it is done, but not before the task that it needs', () => {
  const { forNewcomers, daily, achievements } = shownTasks({
    task_list1: [
      task('phone', 1, { finish_count: '1' }),
      task('identity', 1, { pre: 'phone' }),
      task('wallet', 1, { pre: 'identity' }),
      task('card', 1, { pre: 'identity', finish_count: 1 }),
      task('done twice', 1, { finish_count: 2 }),
      task('without a page', 1, { app_url: '' }),
    ],
    task_list2: [
      task('read', 2, { finish_count: 2, times_limit: 3 }),
      task('share', 2, { finish_count: 3, times_limit: 3 }),
      task('with a limit of 0', 2, { times_limit: 0 }),
    ],
    task_list3: [task('invite', 3, { finish_count: 1 }), task('month', 3, {})],
  })
  // "card" is done although its `pre` isn't, because a finished task is recognised before `pre` is
  // looked at. "done twice" gets no button, since outside the daily tasks only a count of exactly
  // 1 shows "done".
  expect(forNewcomers.map(({ button }) => button)).toEqual(['done', 'open', 'blocked', 'done', undefined, undefined])
  // The limit of 0 counts as 1, so 0 finished times still leave that task open.
  expect(daily.map(({ button }) => button)).toEqual(['open', 'done', 'open'])
  // Only the first achievement has a button, which leads to the invitation of friends.
  expect(achievements.map(({ button, app_url }) => [button, app_url])).toEqual([
    ['open', '../my/user-10.html'],
    [undefined, 'x'],
  ])
})
