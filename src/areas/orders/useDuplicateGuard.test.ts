/*
 * Runs the guard through lost answers, with mocks for the list, the order request and the
 * resident's decision. Unanswered requests are kept per module and not per guard, so the tests use
 * different `content` to stay apart.
 */
import { expect, test, vi } from 'vitest'
import { Refusal } from '@/api/answers'
import { NO_ANSWER, RequestFailure } from '@/api/server'
import { useDuplicateGuard } from './useDuplicateGuard'

/**
 * `vi.mock` is moved above the imports, so its factory can only use a mock that is hoisted too.
 */
const askUnsure = vi.hoisted(() => vi.fn())
vi.mock('@/components/tellUnsure', () => ({ tellUnsure: () => Promise.resolve(), askUnsure }))
vi.mock('@/platform/storage', () => ({ read: () => '1' }))

test('an older order isn’t taken for the new one if the session had expired as the page opened', async () => {
  // The load at opening fails; the one before sending gives [7], the list that later ids are
  // compared with.
  const loadIds = vi.fn().mockRejectedValueOnce(new RequestFailure()).mockResolvedValue([7])
  const showEntry = vi.fn()
  const orderOnce = useDuplicateGuard({ what: '下单', loadIds, showEntry, content: 'tea' })
  const order = vi.fn().mockRejectedValue(new RequestFailure(NO_ANSWER))
  await expect(orderOnce(order)).rejects.toThrow(NO_ANSWER)
  loadIds.mockResolvedValue([8, 7])
  // 8 is missing from [7], so it counts as the lost order and nothing is sent again.
  const showFound = await orderOnce(order)
  await showFound!()
  expect(showEntry).toHaveBeenCalledExactlyOnceWith(8)
  expect(order).toHaveBeenCalledOnce()
})

test('a first order is placed without the list, and the buyer decides about a second one, also after the page was opened again', async () => {
  const loadIds = vi.fn().mockRejectedValue(new Refusal('系统维护中'))
  const guard = { what: '下单', loadIds, showEntry: vi.fn(), content: 'pears' } as const
  const order = vi
    .fn()
    .mockRejectedValueOnce(new RequestFailure(NO_ANSWER))
    .mockResolvedValue(() => 'placed')
  await expect(useDuplicateGuard(guard)(order)).rejects.toThrow(NO_ANSWER)

  // The older order 7 isn't taken for the new one.
  loadIds.mockResolvedValue([7])
  // A new guard with the same content finds the unanswered request, as a reopened page would.
  const orderOnce = useDuplicateGuard(guard)
  askUnsure.mockResolvedValueOnce(false)
  expect(await orderOnce(order)).toBeUndefined()
  expect(order).toHaveBeenCalledOnce()
  // The ids from before the first try stay unknown, so the list can't settle it and the buyer is
  // asked again.
  askUnsure.mockResolvedValueOnce(true)
  expect(await orderOnce(order)).toBeTypeOf('function')
  expect(askUnsure).toHaveBeenCalledTimes(2)
})
