/*
 * Runs a resident through the forms for a car and a driving licence, up to the result of the
 * review, and checks what shows when a submission is refused, held back or unanswered. The tests
 * sign in, open a page by link and work on the front page of the app. A fault is set on a path
 * before the tap that sends the request, and page.unrouteAll ends it where later steps need real
 * answers. Review results come from control and show once the page has been left and opened again.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  control,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
  loseAnswers,
  pick,
  tap,
  test,
  expectToast,
} from '../city'

const expectText = (page: Page, text: string) => expect(front(page).getByText(text)).toBeVisible()
const side = (page: Page, name: string) => front(page).getByRole('group', { name })

/** Chooses a photo of one colour for one side of the car or driving licence. */
async function addPhoto(page: Page, sideName: string, colour: string, buttonName = '添加图片') {
  const tile = (name: string) => side(page, sideName).getByRole('button', { name })
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60"><path fill="${colour}" d="M0 0h60v60H0z"/></svg>`
  // The side may already show a photo, so its markup is remembered before the choice. Waiting
  // until it differs keeps the next tap from submitting the form too early. A photo that leaves
  // the markup as it was would run into the timeout.
  const before = await side(page, sideName).innerHTML()
  await pick(page, tile(buttonName), svg)
  await expect.poll(() => side(page, sideName).innerHTML()).not.toBe(before)
}

test('a car is registered, refused, corrected and approved', async ({ page }) => {
  const { username } = await enter(page)
  await openLink(page, 'pages/my/car-1.html')
  await expectText(page, '您还没有添加过车辆信息')
  await tap(page, '点击添加')
  const fields = front(page).getByPlaceholder('请输入')
  await fields.nth(0).fill('  ')
  await tap(page, '点击添加')
  await expectToast(page, '姓名不能为空')
  for (const [index, text] of ['苏禾音', '云Q·88A21', 'QS200118H '].entries()) await fields.nth(index).fill(text)
  await tap(page, '点击添加')
  await expectToast(page, '请上传车辆照（正面）')
  await addPhoto(page, '正面', 'red')
  await tap(page, '点击添加')
  await expectToast(page, '请上传车辆照（侧面）')
  await addPhoto(page, '侧面', 'blue')

  await answer(page, 'car/car/submit', { success: false, error_msg: '车牌号码不正确' })
  await tap(page, '点击添加')
  await expect(page.getByRole('dialog', { name: '上传失败' })).toContainText('车牌号码不正确')
  await tap(page, '确认')
  await page.unrouteAll()
  // The fake refusal is gone by now. The form is sent twice unchanged, first without an answer,
  // and the repetition must count as a success.
  await loseAnswers(page, 'car/car/submit')
  await tap(page, '点击添加')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  await tap(page, '点击添加')
  await expect(page.getByRole('dialog', { name: '上传成功' })).toBeVisible()
  await tap(page, '确认')
  await expectText(page, '消息审核中，请耐心等待结果')
  await expect(button(page, '修改信息>>')).toHaveCount(0)

  await control(page, 'review', { username, reason: '侧面照片太暗' })
  await back(page)
  await openLink(page, 'pages/my/car-1.html')
  await expectText(page, '侧面照片太暗')
  await tap(page, '修改信息>>')
  await addPhoto(page, '侧面', 'yellow', '更换图片')
  // The wait starts before the tap, or a quick request could be missed. Just the photo of the side
  // was replaced, so the front one travels as noChange.
  const request = page.waitForRequest(/car\/car\/change/)
  await tap(page, '提交')
  const sentFields = new URLSearchParams((await request).postData()!)
  expect(sentFields.get('mainpath')).toBe('noChange')
  // A JPEG in Base64.
  expect(sentFields.get('backpath')).toMatch(/^\/9j\//)
  await tap(page, '确认')
  await expectText(page, '消息审核中，请耐心等待结果')
  // Without a reason the review approves the car; with one, as above, it refuses it.
  await control(page, 'review', { username })
  await back(page)
  await openLink(page, 'pages/my/car-1.html')
  await expectText(page, '消息审核通过')
})

test('the form of a car stays open during the upload, and ends with the message about it', async ({ page }) => {
  await enter(page)
  await openLink(page, 'pages/my/car-1.html')
  await tap(page, '点击添加')
  const fields = front(page).getByPlaceholder('请输入')
  for (const [index, text] of ['苏禾音', '云Q·88A22', 'QS200119H'].entries()) await fields.nth(index).fill(text)
  await addPhoto(page, '正面', 'red')
  await addPhoto(page, '侧面', 'blue')
  const release = await holdRequests(page, 'car/car/submit')
  await tap(page, '点击添加')
  await expect(page.getByText('上传中...')).toBeVisible()
  // Going back during the upload must not close the form, because the result still has to be
  // shown.
  await back(page)
  release()
  await expect(page.getByRole('dialog', { name: '上传成功' })).toBeVisible()
  await tap(page, '确认')
  await expectText(page, '消息审核中，请耐心等待结果')
})

test('a driving licence that fails to load can be reloaded', async ({ page }) => {
  await enter(page)
  await answer(page, 'driver/driver/index', { success: false })
  await openLink(page, 'pages/my/drive-1.html')
  await expectToast(page, '加载失败，请重新加载！')
  await page.unrouteAll()
  await tap(page, '重试')
  await expectText(page, '副页照片反光，请重新拍摄。')
})

test('after a lost answer, a form with a replaced photo is not taken for the one under review', async ({ page }) => {
  await enter(page)
  await openLink(page, 'pages/my/drive-1.html')
  await tap(page, '修改信息>>')
  await loseAnswers(page, 'driver/driver/change')
  await tap(page, '提交')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  // The first submission reached the server although its answer was lost. The new photo makes this
  // form differ from it, so the page must say that this one was not submitted instead of reporting
  // a success.
  await addPhoto(page, '副页', 'green', '更换图片')
  await tap(page, '提交')
  await expect(page.getByRole('dialog', { name: '上传失败' })).toContainText('先前提交的信息正在审核中，这次的没有提交')
  await tap(page, '确认')
  await expectText(page, '消息审核中，请耐心等待结果')
})
