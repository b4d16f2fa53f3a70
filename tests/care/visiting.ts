import type { Locator, Page } from '@playwright/test'
import { Resvg } from '@resvg/resvg-js'
import { initialCareBook, plannedVisitRecord, type Visit } from '../../sandbox/areas/care/book'
import { plannedVisitFrom } from '../../src/areas/care/ids'
import config from '../../playwright.config'
import { button, control, enter, expect, front, tap, expectTitle } from '../city'

/** Steps of online visits. */

const { launchOptions } = config.use!
export const withMicrophone = {
  permissions: ['camera', 'microphone', 'geolocation'],
  launchOptions: { ...launchOptions, args: [...launchOptions!.args!, '--use-fake-device-for-media-stream'] },
}

/** The account of a care worker. */
export const careWorker = '13800000003'
/** `finish`: the minutes served this month. If there were any, a notice about them would open. */
export const plannedVisit = { ...plannedVisitFrom(plannedVisitRecord(initialCareBook().plans[1])), finish: 0 }
/** Where the elder of `plannedVisit` lives. */
export const elderHome = {
  lng: Number(plannedVisit.fwstglxdz!.split(',')[0]),
  lat: Number(plannedVisit.fwstglxdz!.split(',')[1]),
}

const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><path fill="#d9a" d="M0 0h300v300H0z"/><circle cx="150" cy="150" r="90" fill="#fdc"/></svg>`
export const photo = { name: 'photo.png', mimeType: 'image/png', buffer: Buffer.from(new Resvg(drawing).render().asPng()) }

/** Taps the button that opens the camera, and takes a photo. */
export async function shoot(page: Page, opener: Locator) {
  const [camera] = await Promise.all([page.waitForEvent('filechooser'), opener.click()])
  await camera.setFiles(photo)
}

/** Signs in a care worker who stands at the elder's door, and opens the page from which the visit starts. */
export async function openVisit(page: Page, serviceDetail: object = plannedVisit) {
  const user = await enter(page, careWorker)
  await page.evaluate(
    ([record, place]) => {
      window.phone!.place(place)
      return window.phone!.open('/pages/oldage_care/service/ServiceDetail', { serviceDetail: record })
    },
    [serviceDetail, elderHome] as const,
  )
  return user
}

export async function beginVisit(page: Page, serviceDetail?: object) {
  const user = await openVisit(page, serviceDetail)
  await shoot(page, button(page, '开始服务'))
  await expectTitle(page, '开始服务')
  return user
}

export async function addRecording(page: Page) {
  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible({ timeout: 20_000 })
  await expect(front(page).getByRole('timer').last()).not.toHaveText('00:00:00')
  await tap(page, '结束录制')
  await expect(button(page, '播放录音')).toBeVisible()
}

export async function addPhoto(page: Page) {
  const photos = front(page).getByRole('button', { name: /^查看图片/ })
  const before = await photos.count()
  await shoot(page, button(page, '添加图片'))
  await expect(photos).toHaveCount(before + 1)
}

/** Rates and ends the visit, and takes the photo of the elder for that. */
export async function finishVisit(page: Page) {
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await tap(page, '结束服务')
  await expect(page.getByRole('dialog')).toContainText('确定结束服务？')
  await shoot(page, button(page, '确定'))
}

/** The worker's visits at the server, the latest first. */
export const visitsAtServer = (page: Page, username: string): Promise<Visit[]> => control(page, 'care', { username })
