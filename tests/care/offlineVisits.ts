import type { Page } from '@playwright/test'
import type { OfflineServiceRecord } from '../../src/areas/care/offline/visits'
import type { Visit } from '../../sandbox/areas/care/book'
import { copyOfElders } from '../../sandbox/areas/care/elders'
import { button, control, expect, front, buttonWith, tap, expectTitle, type } from '../city'

/** Steps of offline visits. */

export const elders = copyOfElders()
const PHOTO = 'public/icons/512.png'

export const openOffline = (page: Page, name: string, given = {}) =>
  page.evaluate(([route, params]) => window.phone!.open(route, params), [`/pages/oldage_care_offline/${name}`, given] as const)

export const setNetwork = (page: Page, usable: boolean) =>
  page.evaluate(type => window.phone!.network({ type, radio: 'none' }), usable ? ('wifi' as const) : ('none' as const))

/** Makes the camera deliver a photo whenever it opens. */
export const provideCamera = (page: Page) => page.on('filechooser', camera => camera.setFiles(PHOTO).catch(() => {}))

/** The offline visits that are stored on the phone, those of all workers. */
export const visitsOnPhone = (page: Page): Promise<OfflineServiceRecord[]> =>
  page.evaluate(() => Object.values(JSON.parse(localStorage.zhyl_service_record || '{}') as object).flat())

/** Stores a visit on the phone, with two photos and a recording. It still runs unless it gets an `end_time`. */
export const storeVisit = (page: Page, more: Partial<OfflineServiceRecord> = {}) =>
  page.evaluate(
    async given => {
      const name = `visits/${crypto.randomUUID()}`
      const visit = {
        plan_duration: '0',
        items: '1,16',
        items_name: '洗头,量血压',
        start_face: `${name}-start`,
        eq_no: 'phone',
        service_pics: `${name}-1,${name}-2`,
        service_rec: `${name}-sound`,
        ...given,
      }
      const files = await new Promise<IDBDatabase>(resolve => {
        const opening = indexedDB.open('files')
        opening.onupgradeneeded = () => opening.result.createObjectStore('files')
        opening.onsuccess = () => resolve(opening.result)
      })
      const writing = files.transaction('files', 'readwrite')
      const paths = [visit.start_face, visit.end_face, visit.service_rec, ...visit.service_pics.split(',')]
      for (const path of paths) if (path) writing.objectStore('files').put(new Blob(['x'.repeat(999)]), path)
      await new Promise(resolve => (writing.oncomplete = resolve))
      const book = JSON.parse(localStorage.zhyl_service_record || '{}')
      ;(book[localStorage.zhyl_attendant] ??= []).push(visit)
      localStorage.zhyl_service_record = JSON.stringify(book)
      return visit as OfflineServiceRecord
    },
    { idCard: elders[0].idCard, start_time: '2026-03-05 08:07:09', ...more },
  )

/** The fields that a visit gets at its end. */
export const endFields = { end_time: '2026-03-05 08:52:00', end_face: 'visits/end', service_result: 1 }

/** Starts a visit, beginning at the entry page of the offline pages. */
export async function beginVisit(page: Page, idCard?: string) {
  await confirmStart(page, idCard)
  await expect(front(page).getByText('- 服务计时 -')).toBeVisible()
}

/** Goes from the entry page of the offline pages up to the photo with which a visit begins. */
export async function confirmStart(page: Page, idCard = elders[0].idCard) {
  await tap(page, '开始服务')
  await expectTitle(page, '开始服务')
  await front(page).getByRole('textbox', { name: '身份证号码' }).fill(idCard)
  await tap(page, '洗头')
  await tap(page, '量血压')
  await type(page, '请输入预计服务时长', '30')
  await tap(page, '确定')
  await expectTitle(page, '信息确认')
  await tap(page, '确认并开始服务')
}

export const photos = (page: Page) => front(page).getByRole('button', { name: '查看图片' })

export async function addPhoto(page: Page) {
  const count = await photos(page).count()
  await tap(page, '添加图片')
  await expect(photos(page)).toHaveCount(count + 1)
  await waitUntilStored(page)
}

/** Photos and recordings show before they are stored. They are safe once the indicator has gone. */
const waitUntilStored = (page: Page) => expect(page.locator('.wait-indicator')).toHaveCount(0)

export async function addRecording(page: Page) {
  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible({ timeout: 20_000 })
  await expect(front(page).getByRole('timer').last()).not.toHaveText('00:00:00')
  await tap(page, '结束录制')
  await expect(button(page, '删除录音')).toBeVisible()
  await waitUntilStored(page)
}

/** Ends the visit. If sending it failed, this closes the dialog that says why, and gives `false`. */
export async function endVisit(page: Page) {
  await front(page).getByRole('radio', { name: '满意', exact: true }).click()
  await waitUntilMessageGone(page)
  await tap(page, '结束服务')
  await tap(page, '确定')
  return awaitOutcome(page)
}

/** Opens a visit from the list, beginning at the entry page of the offline pages. */
export async function openFromList(page: Page, start: string) {
  await tap(page, '服务记录')
  await buttonWith(page, start).click()
  await expect(front(page).getByText(/- 服务计时 -|结束人脸/)).toBeVisible()
}

/** Submits the visit. If that failed, this closes the dialog that says why, and gives `false`. */
export async function submit(page: Page) {
  await waitUntilMessageGone(page)
  await tap(page, '提交服务信息')
  return awaitOutcome(page)
}

const successMessage = (page: Page) => page.getByRole('alert').filter({ hasText: /保存成功|提交成功/ })

/** Waits until the message of an earlier success has gone. */
const waitUntilMessageGone = (page: Page) => expect(successMessage(page)).toHaveCount(0)

async function awaitOutcome(page: Page) {
  const done = successMessage(page)
  // The question whether a short visit may end is no objection. It may still be closing.
  const objection = page.getByRole('dialog').filter({ hasNotText: '实际服务时长' })
  await expect(done.or(objection)).toBeVisible({ timeout: 20_000 })
  if (await done.isVisible()) return true
  await tap(page, '确定')
  return false
}

/** The offline visits that have reached the server. Only they name the `phone` that has recorded them. */
export const reportedVisits = async (page: Page, username: string) =>
  ((await control(page, 'care', { username })) as Visit[]).filter(({ phone }) => phone)
