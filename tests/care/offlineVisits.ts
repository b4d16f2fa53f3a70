import type { Page } from '@playwright/test'
import type { OfflineServiceRecord } from '../../src/areas/care/offline'
import type { Visit } from '../../sandbox/areas/care/book'
import { eldersOnFirstDay } from '../../sandbox/areas/care/elders'
import { button, control, expect, front, row, tap, titled, told, type } from '../city'

/** What care workers do where there is no network, and later where there is one. */

export const elders = eldersOnFirstDay()
const PHOTO = 'public/icons/512.png'

export const openOffline = (page: Page, name: string, given = {}) =>
  page.evaluate(([route, params]) => window.phone!.open(route, params), [`/pages/oldage_care_offline/${name}`, given] as const)

export const network = (page: Page, usable: boolean) =>
  page.evaluate(type => window.phone!.network({ type, radio: 'none' }), usable ? ('wifi' as const) : ('none' as const))

/** Whatever opens the camera gets a photo. */
export const photograph = (page: Page) => page.on('filechooser', camera => camera.setFiles(PHOTO).catch(() => {}))

export const stored = (page: Page): Promise<OfflineServiceRecord[]> =>
  page.evaluate(() => Object.values(JSON.parse(localStorage.zhyl_service_record || '{}') as object).flat())

/** From the entry page. */
export async function begin(page: Page, idCard = elders[0].idCard) {
  await tap(page, '开始服务')
  await titled(page, '开始服务')
  await front(page).getByRole('textbox', { name: '身份证号码' }).fill(idCard)
  await tap(page, '洗头')
  await tap(page, '量血压')
  await type(page, '请输入预计服务时长', '30')
  await tap(page, '确定')
  await titled(page, '信息确认')
  await tap(page, '确认并开始服务')
  await expect(front(page).getByText('- 服务计时 -')).toBeVisible()
}

export const addPhoto = async (page: Page) => {
  const tiles = front(page).getByRole('button', { name: '查看图片' })
  const count = await tiles.count()
  await tap(page, '添加图片')
  await expect(tiles).toHaveCount(count + 1)
}

export async function addRecording(page: Page) {
  await tap(page, '开始录音')
  await expect(front(page).getByRole('timer').last()).toHaveText('00:00:01')
  await tap(page, '结束录制')
  await expect(button(page, '删除录音')).toBeVisible()
}

export async function end(page: Page) {
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await tap(page, '结束服务')
  await tap(page, '确定')
  await told(page, '保存成功')
}

export async function send(page: Page, visit: OfflineServiceRecord) {
  await row(page, visit.start_time).click()
  await tap(page, '提交服务信息')
}

/** What the care service has of them. */
export const reported = async (page: Page, username: string) =>
  ((await control(page, 'care', { username })) as Visit[]).filter(({ phone }) => phone)
