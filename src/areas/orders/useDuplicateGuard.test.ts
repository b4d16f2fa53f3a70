import { expect, test, vi } from 'vitest'
import { NO_ANSWER, RequestFailure } from '@/api/server'
import { useDuplicateGuard } from './useDuplicateGuard'

vi.mock('@/components/tellUnsure', () => ({ tellUnsure: () => Promise.resolve() }))

test('an older order isn’t taken for the new one if the session had expired as the page opened', async () => {
  const loadIds = vi.fn().mockRejectedValueOnce(new RequestFailure()).mockResolvedValue([7])
  const showEntry = vi.fn()
  const orderOnce = useDuplicateGuard({ what: '下单', loadIds, showEntry })
  const order = vi.fn().mockRejectedValue(new RequestFailure(NO_ANSWER))
  await expect(orderOnce(order)).rejects.toThrow(NO_ANSWER)
  loadIds.mockResolvedValue([8, 7])
  await (
    await orderOnce(order)
  )()
  expect(showEntry).toHaveBeenCalledExactlyOnceWith(8)
  expect(order).toHaveBeenCalledOnce()
})
