/*
 * Checks how tasks and loads behave while their page is in front, covered or closed, and what
 * makes a failed load run again. The mocked platform modules record toasts and keep the handlers
 * that the composables register in `phone`; a test calls those handlers to play the part of the
 * phone. `inFront` stands for the state of the page in all of them. `within` runs composables in a
 * scope that `leave` can stop, and `open` adds the back key to it. Promises that the tests settle
 * themselves fix the order in which answers arrive.
 */
import { createApp, effectScope, nextTick, shallowRef } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { Refusal } from '@/api/answers'
import { RequestFailure } from '@/api/server'
import { pageKey, type Page } from '@/platform/navigation/stack'
import { useHeldTask, useManualLoad, useTask } from './requests'

/**
 * Vitest moves `vi.mock` above the imports, so what the factories use at once must come from
 * `vi.hoisted`. `inFront` can be an ordinary constant, because it is read only when a composable
 * asks.
 */
const phone = vi.hoisted(() => ({
  toasts: [] as string[],
  currentToast: { value: undefined as object | undefined },
  backHandlers: [] as (() => boolean)[],
  handlers: {} as Record<string, () => void>,
  network: (state: { type: string }) => void state,
}))
/** Whether the page is in front. */
const inFront = shallowRef(true)
vi.mock('@/api/requests', () => ({ hybrid: {}, newer: {} }))
vi.mock('@/platform/app', () => ({ onResumed() {} }))
vi.mock('@/platform/dialogs', () => ({
  // Only records the text. `currentToast` doesn't change with it, so a test that needs a visible
  // message sets one itself.
  toast: (text: string) => phone.toasts.push(text),
  currentToast: phone.currentToast,
  wait: () => ({ end() {} }),
}))
// Keeps one handler per event: the composable that registered last receives it.
vi.mock('@/platform/events', () => ({ onEvent: (event: string, handler: () => void) => (phone.handlers[event] = handler) }))
vi.mock('@/platform/network', () => ({ onNetwork: (handler: typeof phone.network) => (phone.network = handler) }))
vi.mock('@/platform/pages', async () => ({
  ...(await import('@/platform/navigation/stack')),
  onBack: (hold: () => boolean) => phone.backHandlers.push(hold),
  useInFront: () => () => inFront.value,
}))
beforeEach(() => {
  phone.toasts.length = 0
  phone.currentToast.value = undefined
  inFront.value = true
})

/** Calls composables as a page does. */
function within<T>(make: () => T) {
  // Stopping the scope runs the `onScopeDispose` callbacks, as unmounting does, and so aborts the
  // unmount signal. `runWithContext` makes `inject` work without a component.
  const page = effectScope()
  const made = createApp({})
    .provide(pageKey, {} as Page)
    .runWithContext(() => page.run(make))!
  return { ...made, leave: () => page.stop() }
}

/**
 * `useHeldTask` registers its back handler while `begin` runs, so the last one is its own.
 * `useTask` registers none, and `isHeld` is then false.
 */
function open(begin: () => ReturnType<typeof useTask>) {
  const task = within(begin)
  const hold = phone.backHandlers.pop()
  return { ...task, isHeld: () => !!hold?.() }
}

/** `run` is a task that ends when the test calls its function in `ends`. */
function controlledTask() {
  const ends: ((value?: unknown) => void)[] = []
  return { ends, run: () => new Promise<unknown>(resolve => ends.push(resolve)) }
}

test('a held task ignores a second tap and blocks the back key until it has ended', async () => {
  const { ends, run } = controlledTask()
  let wasFree = false
  const task = open(() => useHeldTask(run))
  const first = task.run()
  // Returns at once because `running` is true. If it started the task again, `ends` would have two
  // entries.
  await task.run()
  expect([ends.length, task.running.value, task.isHeld()]).toEqual([1, true, true])
  // The function passed here becomes the task's result. `run` calls it after `end()` has released
  // the back key, but before `running` turns false.
  ends[0](() => {
    // The back key is free again before a final dialog shows.
    wasFree = !task.isHeld()
  })
  await first
  expect([wasFree, task.running.value, task.isHeld()]).toEqual([true, false, false])
})

test('after its page has closed, a task runs on but shows nothing', async () => {
  const { ends, run } = controlledTask()
  const finish = vi.fn()
  const task = open(() => useTask(run))
  const ended = task.run()
  task.leave()
  ends[0](finish)
  await ended
  expect(finish).not.toHaveBeenCalled()
  // The aborted unmount signal stops this call before the task starts, so `ends` keeps its single
  // entry.
  await task.run()
  expect(ends).toHaveLength(1)
})

test('a refusal shows its message, and the next tap tries again', async () => {
  const task = open(() =>
    useTask(async () => {
      throw new Refusal('名额已满')
    }),
  )
  await task.run()
  await task.run()
  expect(phone.toasts).toEqual(['名额已满', '名额已满'])
})

test('a message waits until the user returns to the page', async () => {
  const { ends, run } = controlledTask()
  const task = open(() => useTask(run))
  const ended = task.run()
  inFront.value = false
  ends[0](() => phone.toasts.push('已提交'))
  // Gives the final function time to run, so that the empty list proves it is waiting for the
  // page.
  await nextTick()
  expect([phone.toasts, task.isHeld()]).toEqual([[], false])
  inFront.value = true
  await ended
  expect(phone.toasts).toEqual(['已提交'])
})

const lost = () => new RequestFailure('网络超时，请检查网络！')
/**
 * The keys serve both as test titles and to look up the event.
 */
const events = {
  'the network returns': () => phone.network({ type: 'wifi' }),
  'the page comes to the front': () => (inFront.value = true),
  'something else on the page is tried again': () => phone.handlers.triedAgain(),
  'the resident has signed in': () => phone.handlers.signedIn(),
  'the resident has signed in over the page': () => {
    // The first retry, after 0 ms, finds the page covered and leaves `isDue` set. At 5 ms the page
    // returns, its watcher sees `isDue` and the request goes out, within the 10 ms that the test
    // advances.
    inFront.value = false
    phone.handlers.signedIn()
    setTimeout(() => (inFront.value = true), 5)
  },
}
test.each([
  [lost(), 'the network returns', 2],
  [lost(), 'the page comes to the front', 2],
  [lost(), 'something else on the page is tried again', 2],
  [new Refusal('名额已满'), 'the network returns', 1],
  [new Refusal('名额已满'), 'something else on the page is tried again', 2],
  // The session has ended, but sign-in doesn't open over another page.
  [new RequestFailure('登录已过期', { cause: '登录已过期' }), 'the page comes to the front', 2],
  // An error without a message has opened sign-in. A retry would open it again.
  [new RequestFailure(), 'the page comes to the front', 1],
  [new RequestFailure(), 'the resident has signed in', 2],
  [new RequestFailure(), 'the resident has signed in over the page', 2],
] as const)('after %s, when %s, a page has sent %i request(s)', async (fault, event, times) => {
  vi.useFakeTimers()
  const load = vi.fn().mockRejectedValueOnce(fault).mockResolvedValue('七条')
  const { record, reload } = within(() => useManualLoad<string>(load))
  await reload()
  inFront.value = event !== 'the page comes to the front'
  // The watcher must see `false` before the event sets `true`. Without this pause both changes
  // would fall into one flush, and it would notice neither.
  await nextTick()
  events[event]()
  await vi.advanceTimersByTimeAsync(10)
  expect(load).toHaveBeenCalledTimes(times)
  expect(record.value).toBe(times > 1 ? '七条' : undefined)
  vi.useRealTimers()
})

const OFFLINE = '网络超时，请检查网络！'
test.each([
  ['after something was saved', lost(), '七条', 'saved', []],
  ['after something was saved, but the page has no data', lost(), undefined, 'saved', [OFFLINE]],
  ['after something was saved, and the server refuses', new Refusal('价格正在调整'), '七条', 'saved', ['价格正在调整']],
  ['while another message shows', lost(), '七条', 'other', [OFFLINE]],
  ['while no message shows', lost(), '七条', 'none', [OFFLINE]],
])('what a failed reload says %s', async (_, fault, earlier, message, said) => {
  const load = vi.fn().mockResolvedValueOnce(earlier).mockRejectedValue(fault)
  const { record, reload } = within(() => useManualLoad<string>(load))
  await reload()
  const show = () => void (phone.currentToast.value = {})
  // The task returns `show`, which replaces the current toast while `run` is watching, so `run`
  // remembers that object as the outcome. Called directly, as below, `show` sets a toast that
  // belongs to no task, and the fault is reported.
  if (message === 'saved') await open(() => useTask(async () => show)).run()
  if (message === 'other') show()
  await reload()
  expect(phone.toasts).toEqual(said)
  expect(record.value).toBe(earlier)
})

test('a reload that a newer one replaces settles with the newer one, and a closed page keeps its data', async () => {
  const { ends, run } = controlledTask()
  const { record, reload, leave } = within(() => useManualLoad(run as () => Promise<string>))
  const seen: unknown[] = []
  const first = reload().then(() => seen.push(record.value))
  const second = reload()
  // The older load ignores its aborted signal and still answers. `reload` drops "old" and waits
  // for the newer load, so `seen` stays empty until "new" arrives.
  ends[0]('old')
  await nextTick()
  expect(seen).toEqual([])
  ends[1]('new')
  await Promise.all([first, second])
  expect(seen).toEqual(['new'])
  const last = reload()
  leave()
  ends[2]('late')
  await last
  expect(record.value).toBe('new')
})
