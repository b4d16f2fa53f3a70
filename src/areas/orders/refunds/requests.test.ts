/*
 * Checks that `allRefunds` joins the pages in order, without duplicates, and stops.
 */
import { expect, test, vi } from 'vitest'
import { hybrid } from '@/api/requests'
import { allRefunds } from './requests'

test.each([
  [250, 'a short page ends the list'],
  [200, 'the server repeats the last page'],
])('all %d refunds are read where %s', async count => {
  vi.spyOn(hybrid, 'get').mockImplementation(async (_, fields) => {
    // Page 3 of 250 refunds starts at 200 and has 50 rows; of 200 it starts at 100 again, so
    // nothing new is added.
    const from = Math.min(Number(fields!.page) * 100, Math.ceil(count / 100) * 100) - 100
    return { list: Array.from({ length: Math.min(100, count - from) }, (_, index) => ({ id: from + index })) }
  })
  expect((await allRefunds()).map(({ refund_id }) => refund_id)).toEqual(Array.from({ length: count }, (_, id) => id))
})
