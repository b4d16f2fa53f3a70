import { createApp, effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { Refusal } from '@/api/answers'
import { pageKey, type Page } from '@/platform/navigation/stack'
import { useTask } from './requests'

const phone = vi.hoisted(() => ({ told: [] as string[], held: [] as (() => boolean)[] }))
vi.mock('@/api/requests', () => ({ hybrid: {}, newer: {} }))
vi.mock('@/platform/dialogs', () => ({
  during: (work: Promise<unknown>) => work,
  toast: (text: string) => phone.told.push(text),
  toasted: { value: undefined },
  wait: () => ({ end() {} }),
}))
vi.mock('@/platform/pages', () => ({ onBack: (hold: () => boolean) => phone.held.push(hold), useInFront: () => () => true }))

/** A page that begins a task. */
function open(...asked: Parameters<typeof useTask>) {
  const page = effectScope()
  const app = createApp({}).provide(pageKey, {} as Page)
  const task = app.runWithContext(() => page.run(() => useTask(...asked)))!
  const hold = phone.held.pop()
  return { ...task, leave: () => page.stop(), isHeld: () => hold?.() }
}

/** Work that ends when the test says so. */
function work() {
  const ends: ((value?: unknown) => void)[] = []
  return { ends, run: () => new Promise<unknown>(resolve => ends.push(resolve)) }
}

test('a second tap while it runs is ignored, and the back key waits until the answer is there', async () => {
  const { ends, run } = work()
  let said = false
  const task = open(run)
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
  const task = open(run)
  const sent = task.run()
  task.leave()
  ends[0](last)
  await sent
  expect(last).not.toHaveBeenCalled()
  await task.run()
  expect(ends).toHaveLength(1)
})

test('a refusal is told, and the next tap tries again', async () => {
  const task = open(async () => {
    throw new Refusal('名额已满')
  })
  await task.run()
  await task.run()
  expect(phone.told).toEqual(['名额已满', '名额已满'])
})
