import { createApp, effectScope, nextTick, shallowRef } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { Refusal } from '@/api/answers'
import { RequestFailure } from '@/api/server'
import { pageKey, type Page } from '@/platform/navigation/stack'
import { useHeldTask, useReading, useTask } from './requests'

const phone = vi.hoisted(() => ({
  told: [] as string[],
  held: [] as (() => boolean)[],
  heard: {} as Record<string, () => void>,
  network: (state: { type: string }) => void state,
}))
/** The page lies under no other. */
const inFront = shallowRef(true)
vi.mock('@/api/requests', () => ({ hybrid: {}, newer: {} }))
vi.mock('@/platform/app', () => ({ onResumed() {} }))
vi.mock('@/platform/dialogs', () => ({
  toast: (text: string) => phone.told.push(text),
  toasted: { value: undefined },
  wait: () => ({ end() {} }),
}))
vi.mock('@/platform/events', () => ({ onEvent: (event: string, handler: () => void) => (phone.heard[event] = handler) }))
vi.mock('@/platform/network', () => ({ onNetwork: (handler: typeof phone.network) => (phone.network = handler) }))
vi.mock('@/platform/pages', async () => ({
  ...(await import('@/platform/navigation/stack')),
  onBack: (hold: () => boolean) => phone.held.push(hold),
  useInFront: () => () => inFront.value,
  useIsSeen: () => () => inFront.value,
}))
beforeEach(() => {
  phone.told.length = 0
  inFront.value = true
})

/** What a page begins with. */
function within<T>(make: () => T) {
  const page = effectScope()
  const made = createApp({})
    .provide(pageKey, {} as Page)
    .runWithContext(() => page.run(make))!
  return { ...made, leave: () => page.stop() }
}

function open(begin: () => ReturnType<typeof useTask>) {
  const task = within(begin)
  const hold = phone.held.pop()
  return { ...task, isHeld: () => !!hold?.() }
}

/** Work that ends when the test says so. */
function work() {
  const ends: ((value?: unknown) => void)[] = []
  return { ends, run: () => new Promise<unknown>(resolve => ends.push(resolve)) }
}

test('a second tap while it runs is ignored, and where it matters the back key waits until the answer is there', async () => {
  const { ends, run } = work()
  let said = false
  const task = open(() => useHeldTask(run))
  const first = task.run()
  await task.run()
  expect([ends.length, task.running.value, task.isHeld()]).toEqual([1, true, true])
  ends[0](() => {
    // What a dialog at the end leads back from is no longer held.
    said = !task.isHeld()
  })
  await first
  expect([said, task.running.value, task.isHeld()]).toEqual([true, false, false])
})

test('who has left is told nothing, and what was sent runs on', async () => {
  const { ends, run } = work()
  const last = vi.fn()
  const task = open(() => useTask(run))
  const sent = task.run()
  task.leave()
  ends[0](last)
  await sent
  expect(last).not.toHaveBeenCalled()
  await task.run()
  expect(ends).toHaveLength(1)
})

test('a refusal is told, and the next tap tries again', async () => {
  const task = open(() =>
    useTask(async () => {
      throw new Refusal('名额已满')
    }),
  )
  await task.run()
  await task.run()
  expect(phone.told).toEqual(['名额已满', '名额已满'])
})

test('nothing is said over another page, but when the user returns', async () => {
  const { ends, run } = work()
  const task = open(() => useTask(run))
  const sent = task.run()
  inFront.value = false
  ends[0](() => phone.told.push('已提交'))
  await nextTick()
  expect([phone.told, task.isHeld()]).toEqual([[], false])
  inFront.value = true
  await sent
  expect(phone.told).toEqual(['已提交'])
})

const lost = () => new RequestFailure('网络超时，请检查网络！')
const afterwards = {
  'the network returns': () => phone.network({ type: 'wifi' }),
  'the page comes to the front': () => (inFront.value = true),
  'something else on the page is tried again': () => phone.heard.triedAgain(),
  'the resident has signed in': () => phone.heard.signedIn(),
}
test.each([
  [lost(), 'the network returns', 2],
  [lost(), 'the page comes to the front', 2],
  [lost(), 'something else on the page is tried again', 2],
  [new Refusal('名额已满'), 'the network returns', 1],
  [new Refusal('名额已满'), 'something else on the page is tried again', 2],
  // It has led to sign-in, and would do so again.
  [new RequestFailure(), 'the page comes to the front', 1],
  [new RequestFailure(), 'the resident has signed in', 2],
] as const)('after %s, when %s, a page has asked %i times', async (fault, event, times) => {
  vi.useFakeTimers()
  const load = vi.fn().mockRejectedValueOnce(fault).mockResolvedValue('七条')
  const { record, reload } = within(() => useReading<string>(load))
  await reload()
  inFront.value = event !== 'the page comes to the front'
  await nextTick()
  afterwards[event]()
  await vi.advanceTimersByTimeAsync(10)
  expect(load).toHaveBeenCalledTimes(times)
  expect(record.value).toBe(times > 1 ? '七条' : undefined)
  vi.useRealTimers()
})
