/*
 * Checks which permissions are requested on each system, and how a refusal is explained, for the
 * newer and the hybrid layer. The mocks answer from the grants in phone and note there what was
 * asked and said.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Grant, Permission } from '@/platform/system/permissions'
import { checkEntryPermissions, checkPagePermission, checkPermission, PermissionCode } from './permissions'

const phone = vi.hoisted(() => ({
  system: 'android',
  grants: {} as Partial<Record<string, string>>,
  asked: [] as string[],
  said: [] as string[],
}))
vi.mock('@/platform/app', () => ({
  // A getter, because the tests switch the system after the module has been loaded.
  get system() {
    return phone.system
  },
}))
vi.mock('@/platform/system/permissions', () => ({
  openSettings() {},
  async requestGrants(...permissions: string[]) {
    phone.asked.push(...permissions)
    // Answers keep the order of the request, since checkOnAndroid finds the refused permission by
    // its index.
    return permissions.map(permission => phone.grants[permission] ?? 'granted')
  },
}))
vi.mock('@/platform/dialogs', () => {
  // Returns nothing, which counts as a "no" to ask, so offerSettings ends before it opens the
  // settings.
  const say = (text: string, { title }: { title: string }) => void phone.said.push(`${title}: ${text}`)
  return { ask: say, showAlert: say }
})

beforeEach(() => Object.assign(phone, { system: 'android', grants: {}, asked: [], said: [] }))

/**
 * The request order is location, camera. In the third row the grants are blocked, denied: the
 * blocked location wins over the later camera. With two denials the last one, camera, is named.
 */
const refused: [Partial<Record<Permission, Grant>>, string][] = [
  [{ camera: 'denied' }, '相机'],
  [{ location: 'blocked' }, '定位'],
  [{ camera: 'denied', location: 'blocked' }, '定位'],
  [{ location: 'denied', camera: 'denied' }, '相机'],
]
test.each(refused)('with %j Android names %s', async (grants, name) => {
  phone.grants = grants
  expect(await checkPermission('location', 'camera')).toBe(false)
  expect(phone.said).toEqual([`温馨提示: 应用${name}权限未开启,请在设置中开启`])
})

// The codes '3,1' ask for location first, because the order of PermissionCode counts and not that
// of the text.
test.each([
  ['android', '3,1', ['location'], ['location', 'camera']],
  ['android', '6', ['microphone'], ['microphone']],
  ['ios', '3,1', ['location'], ['location']],
  ['ios', '6,3', ['camera'], ['camera']],
  ['ios', '6', ['microphone'], []],
  ['ios', '2,4,5', [], []],
])('on %s the codes %s ask for %j, in the hybrid layer for %j', async (system, codes, newer, hybrid) => {
  phone.system = system
  expect(await checkPagePermission(codes)).toBe(true)
  expect(phone.asked).toEqual(newer)
  phone.asked = []
  await checkEntryPermissions(codes)
  expect(phone.asked).toEqual(hybrid)
})

test.each([
  ['off', '温馨提示: 手机定位服务未开启', '温馨提示: 手机定位服务未开启'],
  ['restricted', '温馨提示: 定位权限被禁止', '温馨提示: 定位权限被禁止'],
  ['denied', '温馨提示: 应用定位权限未开启', 'MorvaneAPP想访问你的地理位置: 定位服务未开启'],
])('on iOS a location that is %s is explained', async (location, newer, hybrid) => {
  Object.assign(phone, { system: 'ios', grants: { location } })
  expect(await checkPagePermission(PermissionCode.location)).toBe(false)
  expect(await checkPermission('location')).toBe(false)
  // The newer layer speaks first. The two differ just for 'denied', where the hybrid layer has its
  // own title and text.
  expect(phone.said).toEqual([expect.stringContaining(newer), expect.stringContaining(hybrid)])
})
