import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { configure, type PhoneSettings } from '@/platform/settings'
import { useDevices } from './devices'
import { hint } from './hints'
import { useOfficeCalls } from './useOfficeCalls'

vi.mock('./devices')
vi.mock('./incoming', () => ({ call: {} }))

test('a build in which nobody can call leaves camera and microphone alone, and tells of no sign-in', () => {
  configure({} as PhoneSettings)
  effectScope().run(useOfficeCalls)
  expect(useDevices).not.toHaveBeenCalled()
  expect(hint.value).toBeUndefined()
})
