/*
 * Drives the feedback form and the list of earlier feedback in a browser. The tests go in through
 * `enterMyTab`, submit the form and read the entry back from the list. Faults are set up for one
 * endpoint before the tap that triggers its request, and lifted before the attempt that has to
 * succeed. A lost answer and a failed request show the resident the same timeout message, so the
 * list is what tells the two apart.
 */
import { Resvg } from '@resvg/resvg-js'
import {
  answer,
  back,
  button,
  expect,
  front,
  loseAnswers,
  mainServer,
  buttonWith,
  failRequests,
  tap,
  test,
  expectToast,
  type,
} from '../city'
import { enterMyTab } from './steps'

const SEND = 'personal/feedback/setFeedBack'

test('feedback is sent with its pictures, and can be read afterwards', async ({ page }) => {
  await enterMyTab(page, '13800000002')
  await tap(page, '意见反馈')
  // Different colours give different PNG bytes, so the comparison at the end can tell which
  // pictures were sent.
  const drawing = (colour: string) => {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60"><path fill="${colour}" d="M0 0h60v60H0z"/></svg>`
    return new Resvg(svg).render().asPng()
  }
  const addPicture = async (buffer: Buffer) => {
    // The wait starts before the tap; started afterwards, it could miss the event.
    const album = page.waitForEvent('filechooser')
    await tap(page, '添加图片')
    await (await album).setFiles({ name: 'lamp.png', mimeType: 'image/png', buffer })
  }

  const address = 'mingyue.xu-lamplight@quistel-neighbours.example'
  // Empty text is reported before the blank contact. Once the text is filled in, the same single
  // space counts as no contact.
  await type(page, '电话/QQ/邮箱', ' ')
  await tap(page, '提交')
  await expectToast(page, '意见反馈内容不能为空')
  await type(page, '积极提供有效的反馈意见，可以获得5个积分哦~', '<b>路灯</b>不亮')
  await tap(page, '提交')
  await expectToast(page, '联系方式不能为空')
  // `pressSequentially` adds to what the field holds, so the space has to be cleared first.
  await front(page).getByPlaceholder('电话/QQ/邮箱').fill('')
  await front(page).getByPlaceholder('电话/QQ/邮箱').pressSequentially(address)

  // Exactly 5 × 1024 × 1024 = 5242880 bytes is already refused. The refused file takes up no
  // place: three pictures still fit, and only then does the button go.
  await addPicture(Buffer.alloc(5 * 1024 ** 2))
  await expectToast(page, '图片大于5M,请重新上传')
  for (const colour of ['red', 'green', 'blue']) await addPicture(drawing(colour))
  await expect(button(page, '添加图片')).toHaveCount(0)
  // Keeps the Base64 part of the first and third data URLs. The second is skipped because it is
  // deleted next; the request must carry the other two in this order.
  const [red, , blue] = await front(page)
    .getByRole('button', { name: /查看图片/ })
    .locator('img')
    .evaluateAll(tiles => tiles.map(tile => (tile as HTMLImageElement).src.split(',')[1]))
  await tap(page, '删除图片2')
  await expect(button(page, '添加图片')).toBeVisible()

  await answer(page, SEND, { success: false, error_msg: '今天的反馈太多了，明天再来' })
  await tap(page, '提交')
  await expectToast(page, '今天的反馈太多了，明天再来')
  await page.unrouteAll()
  await failRequests(page, SEND)
  await tap(page, '提交')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  const feedbackRequest = page.waitForRequest(request => request.url().includes(SEND))
  await tap(page, '提交')
  await expectToast(page, '意见反馈提交成功')
  expect(new URLSearchParams((await feedbackRequest).postData()!).getAll('list_img[]')).toEqual([red, blue])

  await tap(page, '意见反馈')
  await tap(page, '反馈记录')
  // The tags typed above must appear as plain characters, not as bold text.
  await front(page).getByRole('button', { name: '意见反馈 未回复 <b>路灯</b>不亮' }).click()
  await expect(front(page).getByRole('button', { name: /查看图片/ })).toHaveCount(2)
  await expect(front(page).getByText(address)).toBeVisible()
})

// After a lost answer the first request has already been stored, so the repeat must not add an
// entry: 1. After a failed request nothing was stored, so the repeat adds one to the earlier
// entry: 1 + 1 = 2.
for (const [title, interrupt, text, times] of [
  ['after a lost answer is listed once', loseAnswers, '路灯亮了', 1],
  [
    'because it never reached the city is listed beside an earlier one with the same words',
    failRequests,
    '请给字号加一档“特大”，我妈妈也在用这个应用。',
    2,
  ],
] as const)
  test(`feedback that is sent again ${title}`, async ({ page }) => {
    await enterMyTab(page)
    await tap(page, '意见反馈')
    await type(page, '积极提供有效的反馈意见，可以获得5个积分哦~', text)
    await type(page, '电话/QQ/邮箱', '13800000001')
    await interrupt(page, SEND)
    await tap(page, '提交')
    await expectToast(page, '网络超时，请检查网络！')
    await page.unrouteAll()
    await tap(page, '提交')
    await expectToast(page, '意见反馈提交成功')
    await tap(page, '意见反馈')
    await tap(page, '反馈记录')
    await expect(buttonWith(page, text)).toHaveCount(times)
  })

test('if nobody can tell whether feedback has arrived, the resident decides whether to send it again', async ({ page }) => {
  await enterMyTab(page, '13800000002')
  await tap(page, '意见反馈')
  await type(page, '积极提供有效的反馈意见，可以获得5个积分哦~', '路灯又不亮')
  await type(page, '电话/QQ/邮箱', '13800000002')
  await answer(page, 'personal/feedback/getList', {}, 500)
  await failRequests(page, SEND)
  await tap(page, '提交')
  await expectToast(page, '网络超时，请检查网络！')
  // Lifts the fault from sending alone. `unrouteAll` would also restore the list, and the app
  // could then find out whether the feedback had arrived instead of asking.
  await page.unroute(`${mainServer}${SEND}*`)
  await tap(page, '提交')
  await expect(page.getByRole('dialog')).toContainText('反馈可能已经成功，请先核对反馈记录')
  await tap(page, '再次反馈')
  await expectToast(page, '意见反馈提交成功')
})

test('the list shows earlier feedback with its reply, says if there is none, and can be retried after a failure', async ({
  page,
}) => {
  const LIST = 'personal/feedback/getList'
  await enterMyTab(page)
  await tap(page, '意见反馈')
  await answer(page, LIST, { success: false, error_msg: '系统维护中' })
  await tap(page, '反馈记录')
  await expectToast(page, '系统维护中')
  await page.unrouteAll()
  // A successful answer without entries must give the hint, not an error.
  await answer(page, LIST, { success: true, data: [] })
  await tap(page, '重试')
  await expect(front(page).getByText('还没有反馈记录')).toBeVisible()
  await back(page)
  await page.unrouteAll()

  await tap(page, '反馈记录')
  await front(page).getByRole('button', { name: '已回复' }).first().click()
  await expect(front(page).getByText('路灯的线路昨晚换好了')).toBeVisible()
})
