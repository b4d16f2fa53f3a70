/*
 * Drives the lists of customer numbers for water, gas and television through adding, changing,
 * regrouping and removing. Each test starts on the fee page `charge/index` and opens one list by
 * tapping its fee. Server trouble is staged by intercepting one address, and `page.unrouteAll()`
 * has to come before the next step that is meant to succeed. Waits for a popup or a response are
 * set up before the action that causes it, because an event that has already passed is not seen.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  holdRequests,
  answer,
  back,
  button,
  enter,
  expect,
  framed,
  front,
  loseAnswers,
  openHybrid,
  openLink,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'

/** Opens a list of customer numbers from the page of all fees. */
async function openNumbers(page: Page, fee: string) {
  await enter(page)
  await openHybrid(page, 'charge/index')
  await tap(page, fee)
}

/** A random customer number of the water company, which no other test uses. Odd numbers owe two months. */
const newNumber = () => `3${String(Math.random()).slice(2, 8)}1`

test('a new water number is added, its debt is paid, and the debt is gone', async ({ page }) => {
  await openNumbers(page, '水费')
  // `Math.random()` prints as `0.…`, so `slice(2, 8)` takes the six digits after the point:
  // 0.4821907 gives 34821901. The closing 1 keeps the number odd, and the debt checked below
  // depends on that.
  const number = newNumber()
  await tap(page, '添加账户')
  await tap(page, '朋友')
  // Both faults leave the form open, so the next text goes into the same field.
  for (const [text, fault] of [
    ['', '请输入户号!'],
    ['-12', '请输入数字!'],
  ]) {
    await type(page, '请输入用户号', text)
    await tap(page, '绑定')
    await expectToast(page, fault)
  }
  await type(page, '请输入用户号', number)
  // The app can only report a timeout here, though the server may have stored the number. Sending
  // the same number again must still end in success.
  await loseAnswers(page, 'my/number/bind')
  await tap(page, '绑定')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '绑定')
  await expectToast(page, '绑定成功')

  await buttonWith(page, `户号：${number} 朋友`).click()
  await expect(front(page).getByText('71.25元')).toBeVisible()
  // The bill opens in a page of its own. The wait for it starts together with the tap, or the
  // popup could open unnoticed.
  const [bill] = await Promise.all([page.waitForEvent('popup'), tap(page, '前往缴费')])
  await expect(bill.getByText(`水费 ${number}，应缴 71.25 元`)).toBeVisible()
  await bill.getByRole('button', { name: '稍后到账' }).click()
  await expect(bill.getByText('银行处理中')).toBeVisible()
  await bill.close()
  // The bill was paid outside the app's own page. Leaving the app and coming back must bring the
  // list up to date, and the long timeout leaves room for a payment that arrives late.
  await page.evaluate(() => window.phone!.leave())
  await page.evaluate(() => window.phone!.comeBack())
  await expect(front(page).getByText('您无未缴水费')).toBeVisible({ timeout: 15_000 })
  await expect(button(page, '前往缴费')).toHaveCount(0)
  await tap(page, '用水详情')
  await expect(front(page).getByText('已缴费')).toHaveCount(6)
})

test('a customer number is changed, moved to a custom group, and removed', async ({ page }) => {
  await openNumbers(page, '燃气费')
  const number = '300514'
  await tap(page, '管理')
  await tap(page, '修改')
  // Each row has one fault that must win over the others. The first row also differs from its
  // repetition but must be reported as empty, and the third repeats its letter in both fields so
  // that only the check for digits can refuse it.
  for (const [newCode, repeated, fault] of [
    ['', number, '户号不能为空'],
    [number, '', '两次输入户号不一致'],
    ['3005a', '3005a', '请输入数字!'],
  ]) {
    await front(page).getByLabel('新建户号：').fill(newCode)
    await front(page).getByLabel('确认户号：').fill(repeated)
    await tap(page, '确认绑定')
    await expectToast(page, fault)
  }
  await front(page).getByLabel('新建户号：').fill(number)
  await front(page).getByLabel('确认户号：').fill(number)
  await tap(page, '修改分组名称')
  await type(page, '自定义分组名称', '外婆家')
  await tap(page, '下一步')
  // The group step saves through the same address, so the refusal is put in place only after 下一步.
  // Set earlier, it would hit the group instead of the number.
  await answer(page, 'my/number/edit', { error_code: 40000, error_msg: 'code taken' })
  await tap(page, '确认绑定')
  await expectToast(page, '修改失败')
  await page.unrouteAll()
  await tap(page, '确认绑定')
  await expectToast(page, '修改成功')
  await expect(buttonWith(page, `户号：${number} 外婆家`)).toBeVisible()

  const erase = async () => {
    await tap(page, '管理')
    await tap(page, '删除')
    await tap(page, '确认')
  }
  await failRequests(page, 'my/number/unbind')
  await erase()
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // With the list unable to load, the empty state has to come from what the app already holds
  // after the removal. This must follow `unrouteAll`, which would take it away again.
  await failRequests(page, 'my/number/getCode')
  await tap(page, '管理')
  await erase()
  await expectToast(page, '删除成功')
  await expect(front(page).getByText('您当前尚未绑定账户~')).toBeVisible()
})

test('a group that is saved only after its form has closed stays out of the next form', async ({ page }) => {
  await openNumbers(page, '燃气费')
  await tap(page, '添加账户')
  await tap(page, '朋友')
  await type(page, '请输入用户号', '300514')
  await tap(page, '绑定')
  // Hovering waits until the new row is visible and has stopped moving, so 管理 is not tapped on a
  // list that still lacks it.
  await buttonWith(page, '户号：300514 朋友').hover()
  await tap(page, '管理')
  // The number added last stands first in the list, and 300512 comes last.
  await button(page, '修改').first().click()
  await expect(front(page).getByText('当前绑定户号：300514 朋友')).toBeVisible()
  await tap(page, '修改分组名称')
  await type(page, '自定义分组名称', '外婆家')
  // The hold must be in place before 下一步 sends the group. The request then stays open while its
  // form is closed and the form of the other number is opened.
  const answerSaving = await holdRequests(page, 'my/number/edit')
  await tap(page, '下一步')
  await back(page)
  await expectTitle(page, '修改绑定')
  await back(page)
  await expectTitle(page, '燃气费')
  await tap(page, '管理')
  await button(page, '修改').last().click({ timeout: 10_000 })
  await expect(front(page).getByText('当前绑定户号：300512 我家')).toBeVisible()
  const saved = page.waitForResponse(/number\/edit/)
  answerSaving()
  await saved
  // The form of 300512 is confirmed untouched. If the late answer had leaked into it, 300512 would
  // move to 外婆家 as well, while only 300514 may.
  await tap(page, '确认绑定')
  await expect(buttonWith(page, '户号：300514 外婆家')).toBeVisible()
  await expect(buttonWith(page, '户号：300512 我家')).toBeVisible()
})

test('a customer number can’t be changed to one that is saved already', async ({ page }) => {
  await openNumbers(page, '燃气费')
  await tap(page, '添加账户')
  await tap(page, '我家')
  await type(page, '请输入用户号', '300514')
  await tap(page, '绑定')
  await buttonWith(page, '户号：300514 我家').hover()
  await tap(page, '管理')
  await button(page, '修改').first().click()
  // Both fields get the same digits, so the checks of the form pass and only the duplicate can be
  // the reason for the refusal.
  for (const field of ['新建户号：', '确认户号：']) await front(page).getByLabel(field).fill('300512')
  await tap(page, '确认绑定')
  await expectToast(page, '修改失败：该户号已绑定')
})

test('a new customer number can have a custom group; a changed group shows only once the server has accepted it', async ({
  page,
}) => {
  await openNumbers(page, '水费')
  await tap(page, '添加账户')
  await tap(page, '新增自定义分组')
  await tap(page, '下一步')
  await closeAlert(page, '请输入自定义分组名称')
  // Another group is chosen first, so that the check below proves that typing a name switches the
  // choice back to the custom group.
  await front(page).getByRole('radio', { name: '我家' }).click()
  await type(page, '自定义分组名称', '奶奶家')
  await expect(front(page).getByRole('radio', { name: '自定义分组' })).toBeChecked()
  await tap(page, '下一步')
  const number = newNumber()
  await type(page, '请输入用户号', number)
  await tap(page, '绑定')
  await expectToast(page, '绑定成功')
  await back(page)

  await tap(page, '管理')
  await button(page, '修改').first().click()
  await tap(page, '修改分组名称')
  await front(page).getByRole('radio', { name: '亲戚' }).click()
  await answer(page, 'my/number/edit', { error_code: 40000, error_msg: '户号不存在' })
  await tap(page, '下一步')
  await expectToast(page, '修改失败')
  await expectTitle(page, '选择分组')
  await page.unrouteAll()
  // The choice is not made again: after a refusal the page stays open and keeps it.
  await tap(page, '下一步')
  // The server misspells "亲戚" as "亲威".
  await expect(front(page).getByText(`当前绑定户号：${number} 亲威`)).toBeVisible()
  await back(page)
  await expect(buttonWith(page, `户号：${number} 亲威`)).toBeVisible()
})

test('swiping a row shows its buttons, and a tap on a television account opens the company’s page', async ({ page }) => {
  await openNumbers(page, '有线电视')
  const account = buttonWith(page, '客户证号：8601181200351 奶奶家')
  // Waits until the row stands still, because the touches below are computed from its box.
  await account.hover()
  const { x, y } = (await account.boundingBox())!
  // Playwright's own touchscreen offers taps but no drags, so raw touch events go through the
  // DevTools protocol, which only Chromium has.
  const finger = await page.context().newCDPSession(page)
  // A start or move has one touch point, and the end must have none. The distance counts to the
  // left: 130 puts the finger at x + 120.
  const touch = (kind: 'touchStart' | 'touchMove' | 'touchEnd', distance?: number) =>
    finger.send('Input.dispatchTouchEvent', {
      type: kind,
      touchPoints: distance === undefined ? [] : [{ x: x + 250 - distance, y: y + 20 }],
    })
  // The button is in the document even while the row is closed, so its position is checked and not
  // its presence.
  await expect(button(page, '删除')).not.toBeInViewport()
  await touch('touchStart', 0)
  for (const distance of [10, 40, 80, 130]) await touch('touchMove', distance)
  await touch('touchEnd')
  await expect(button(page, '删除')).toBeInViewport()

  await account.click()
  await expectTitle(page, '有线电视缴费')
  await expect(framed(page).getByText('客户证号 8601181200351')).toBeVisible()
  await tap(page, '关闭')
  await tap(page, '添加账户')
  await tap(page, '我家')
  // Nine digits are refused and the eight below are accepted. The label in the form ends with a
  // plain colon, the row in the list with a full-width one.
  for (const [text, fault] of [
    ['', '请输入客户证号'],
    ['123456789', '客户证号不合法'],
  ]) {
    await front(page).getByLabel('客户证号:').fill(text)
    await tap(page, '绑定')
    await closeAlert(page, fault)
  }
  await front(page).getByLabel('客户证号:').fill('12345678')
  await tap(page, '绑定')
  await expect(buttonWith(page, '客户证号：12345678 我家')).toBeVisible()
})

test('a failed list can be reloaded, and declining certification returns to the page before', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'charge/index')
  await answer(page, 'my/number/getCode', { error_code: 40000, error_msg: '系统维护中' })
  await tap(page, '水费')
  await expectToast(page, '系统维护中')
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(buttonWith(page, '户号：20260418 我家')).toBeVisible()
  await back(page)

  await answer(page, 'personal/user_profile/getselfprofile', {
    success: true,
    certification: -1,
    data: { mobile: '13800000001' },
  })
  // The stored state is changed along with the server's answer, so that neither of the two still
  // counts the resident as certified.
  await page.evaluate(() => localStorage.setItem('jk_certification', '-1'))
  await tap(page, '水费')
  await expect(page.getByRole('dialog')).toContainText('您尚未进行实名认证，无法进行水费查询')
  await tap(page, '稍后认证')
  await expectTitle(page, '缴费服务')
})

test('a list that a link covers during its certification check loads on the way back', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'charge/index')
  const release = await holdRequests(page, 'personal/user_profile/getselfprofile')
  // Without a stored state the list has to wait for the profile, which is being held.
  await page.evaluate(() => localStorage.removeItem('jk_certification'))
  await tap(page, '水费')
  await expectTitle(page, '水费')
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  // The answer arrives while the other page is in front. The list must still load once it is
  // uncovered.
  const answered = page.waitForResponse(/getselfprofile/)
  release()
  await answered
  await back(page)
  await expect(buttonWith(page, '户号：20260418 我家')).toBeVisible()
})
