import type { Page } from '@playwright/test'
import config from '../../playwright.config'
import { alerted, button, enter, expect, front, tap, test, titled, told } from '../city'
import { addPhoto, addRecording, begin, elders, end, network, openOffline, photograph, reported, stored } from './offlineVisits'

const { launchOptions } = config.use!
test.use({
  permissions: ['microphone', 'camera', 'geolocation'],
  launchOptions: { ...launchOptions, args: [...launchOptions!.args!, '--use-fake-device-for-media-stream'] },
})

async function enterOffline(page: Page) {
  const user = await enter(page, '13800000003')
  await page.waitForFunction(() => localStorage.zhyl_attendant)
  photograph(page)
  await network(page, false)
  await openOffline(page, 'Index')
  return user
}

test('a visit without a network is recorded on the phone, and reaches the server once there is one', async ({ page }) => {
  const { username } = await enterOffline(page)
  await begin(page)
  await addPhoto(page)
  await addPhoto(page)
  await addRecording(page)
  await end(page)
  await titled(page, '居家养老服务')
  await tap(page, '服务记录')
  await front(page).getByRole('button', { name: elders[0].idCard }).click()
  await titled(page, '查看服务')
  await tap(page, '提交服务信息')
  await alerted(page, '请移至网络条件下提交')
  await network(page, true)
  await tap(page, '提交服务信息')
  await told(page, '提交成功')
  await expect(front(page).getByText('~ 暂无相关数据 ~')).toBeVisible()
  const visits = await reported(page, username)
  expect(visits).toMatchObject([{ elder: { idCard: elders[0].idCard }, satisfied: 1, startPoint: '119.98312,31.00974' }])
  expect(visits[0].pictures).toHaveLength(2)
  expect(await stored(page)).toEqual([])
  await expect(button(page, '删除')).toHaveCount(0)
})
