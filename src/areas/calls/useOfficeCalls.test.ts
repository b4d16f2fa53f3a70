/*
 * Checks when `useOfficeCalls` signs in to the call service and out of it, with effect scopes in
 * place of pages. Its count of open visits and its `line` belong to the module, so they carry over
 * from one test to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { signInForCalls, signOutOfCalls } from '@/platform/calls/invitations'
import { configure, type PhoneSettings } from '@/platform/settings'
import { useDevicePermissions } from './devices'
import { hint } from './hints'
import { useOfficeCalls } from './useOfficeCalls'

vi.mock('./devices')
// `call` has no `value` here, so no call is on and the open visits alone keep the line.
vi.mock('./incoming', () => ({ call: {}, hearInvitation() {}, hearMessage() {} }))
vi.mock('@/platform/network', () => ({ networkState: async () => ({}), onNetwork() {} }))
vi.mock('@/platform/storage', () => ({ read: () => '13800000003' }))
vi.mock('@/platform/calls/invitations', async original => ({
  ...(await original<object>()),
  signInForCalls: vi.fn(),
  signOutOfCalls: vi.fn(),
}))
beforeEach(() => void vi.clearAllMocks())

function openVisit() {
  const page = effectScope()
  page.run(useOfficeCalls)
  return page
}

test('a build without a call service doesn’t ask for camera and microphone, and shows no hint', () => {
  configure({} as PhoneSettings)
  openVisit()
  expect(useDevicePermissions).not.toHaveBeenCalled()
  expect(hint.value).toBeUndefined()
})

test('the office can call until the last open visit is closed, and again once another one opens', () => {
  configure({ sandbox: 'http://phone.test/' } as PhoneSettings)
  const [one, other] = [openVisit(), openVisit()]
  // This page created the line, which survives because its scope is detached.
  one.stop()
  expect(signOutOfCalls).not.toHaveBeenCalled()
  other.stop()
  // The watcher flushes synchronously, so signing out needs no waiting.
  expect(signOutOfCalls).toHaveBeenCalledOnce()
  openVisit()
  expect(signInForCalls).toHaveBeenCalledTimes(2)
})
