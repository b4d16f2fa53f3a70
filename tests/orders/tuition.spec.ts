/*
 * Walks residents through the school fee pages: adding, editing and deleting students, then
 * ordering, paying and cancelling bills. Each test starts in `openTuition`, and the account it
 * enters decides which page comes up: the one ending in 0003 has no student and lands on the
 * student form, while the default one already has a student with bills. Several tests hold, fail
 * or lose the answers of single endpoints, and those set-ups have to come before the tap or the
 * opening that sends the request.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  holdRequests,
  back,
  button,
  enter,
  expect,
  openLink,
  front,
  loseAnswers,
  buttonWith,
  failRequests,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { answerDialog, enterPassword, expectPaid, payments, tick, WALLET } from './steps'

/**
 * Waits until the certification has reached the app's storage before it follows the link. No title
 * is checked here, because the first page differs between accounts. The returned user carries the
 * `username` that `payments` asks for.
 */
const openTuition = async (page: Page, like?: string) => {
  const user = await enter(page, like)
  await tap(page, '我的')
  await expect.poll(() => stored(page, 'jk_certification')).toBe('1')
  await openLink(page, 'pages/tuition/index.html')
  return user
}

test('without a student the form that adds one opens, and after that the student’s bills show', async ({ page }) => {
  await openTuition(page, '13800000003')
  await expectTitle(page, '学生信息')
  await tap(page, '下一步')
  await expectToast(page, '请输入学生身份证号')
  await type(page, '请输入学生身份证号', ' 860181201803040044 ')
  // A name made of two blanks counts as missing: the next tap brings the same request for a name
  // that an empty field would get.
  await type(page, '请输入学生姓名', '  ')
  await tap(page, '下一步')
  await expectToast(page, '请输入学生姓名')
  await type(page, '请输入学生姓名', '周小舟')
  // Success is expected although the answer to the binding is lost. The number and the two bills
  // checked below show that the student was stored.
  await loseAnswers(page, 'my/Schooling/bindStu')
  await tap(page, '下一步')
  await expectToast(page, '保存成功')
  await expect(front(page).getByText('860181201803040044')).toBeVisible()
  await back(page)
  await expect(front(page).getByRole('checkbox', { name: /周小舟/ })).toHaveCount(2)

  await tap(page, '学生管理')
  await tap(page, '编辑周小舟')
  // This edit is never submitted. The deletion has to go through even though the field now holds a
  // different number from the stored one.
  await type(page, '请输入学生身份证号', '860181201803040028')
  await tap(page, '删除')
  await closeAlert(page, '确定要删除该学生信息吗？')
  await expectToast(page, '删除成功')
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
})

test('the form for a first student waits while another page covers the bills', async ({ page }) => {
  const release = await holdRequests(page, 'my/Schooling/getStudents')
  await openTuition(page, '13800000003')
  await expectTitle(page, '缴纳学费')
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  // Listening starts before the release, since an answer that arrives in between would be missed
  // and the wait would never end.
  const answered = page.waitForResponse(/getStudents/)
  release()
  await answered
  // Nothing visible marks the absence of a jump, so the test grants half a second in which a wrong
  // one could happen. Without it the title check would pass before the page had reacted.
  await page.waitForTimeout(500)
  await expectTitle(page, '我的收藏')
  await back(page)
  await expectTitle(page, '学生信息')
})

test('a retry of the bills also loads the students again', async ({ page }) => {
  await failRequests(page, 'my/Schooling/getStudents')
  await openTuition(page, '13800000003')
  await expect(button(page, '重试')).toBeVisible()
  // Removes the failing route, so that the retry reaches the server.
  await page.unrouteAll()
  await tap(page, '重试')
  await expectTitle(page, '学生信息')
})

test('school fees are ordered and paid, and the bills name the student', async ({ page }) => {
  const { username } = await openTuition(page)
  await tick(page, /苏小满/)
  await tap(page, '结算')
  await expect(front(page).getByText('注：学杂费包含书本费')).toBeVisible()
  await tap(page, '提交订单')
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  // `toMatchObject` also compares the length of an array, so this proves that exactly one payment
  // was booked.
  expect(await payments(page, username)).toMatchObject([{ amount: 34050, type: WALLET }])
  await tap(page, '查看详情')
  await expect(front(page).getByText('学杂费')).toBeVisible()
  await tap(page, '返回')

  await front(page).getByRole('tab', { name: '全部' }).click()
  await expect(front(page).getByRole('button', { name: /已缴纳.*苏小满 \| / })).toHaveCount(2)
  await buttonWith(page, '未完成订单').click()
  await expect(front(page).getByText(/^\d{4}学年第一学期学杂费$/)).toBeVisible()
  await tap(page, '返回')
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  await tap(page, '取消')
  await answerDialog(page, '确定取消订单吗？')
  await expectToast(page, '取消成功')
  await front(page).getByRole('tab', { name: '待缴费' }).click()
  // The click in `tick` fails on several matches, so the student had one open bill at the start.
  // That one is paid by now, and the one counted here is the bill that the cancelled order gave
  // back.
  await expect(front(page).getByRole('checkbox', { name: /苏小满/ })).toHaveCount(1)
})

test('a student who was added already is refused, and the form keeps its text', async ({ page }) => {
  await openTuition(page)
  await tap(page, '学生管理')
  await tap(page, '添加学生')
  // The same number belongs to 苏小满 in the next test. The name typed here differs, so the refusal
  // must rest on the number.
  await type(page, '请输入学生身份证号', '860181201609120024')
  await type(page, '请输入学生姓名', '苏小小')
  await tap(page, '下一步')
  await closeAlert(page, '该学生已添加')
  await expect(button(page, '下一步')).toBeEnabled()
  await expect(front(page).getByPlaceholder('请输入学生姓名')).toHaveValue('苏小小')
})

test('a student can’t be changed into one who was added already', async ({ page }) => {
  await openTuition(page)
  await tap(page, '学生管理')
  await tap(page, '添加学生')
  // Serves the empty form as well as the one opened for editing, as both have the same two fields
  // and the same button.
  const enterStudent = async (idCard: string, name: string) => {
    await type(page, '请输入学生身份证号', idCard)
    await type(page, '请输入学生姓名', name)
    await tap(page, '下一步')
  }
  await enterStudent('860181201803040044', '周小舟')
  await expectToast(page, '保存成功')
  await tap(page, '编辑周小舟')
  await enterStudent('860181201609120024', '苏小满')
  await closeAlert(page, '该学生已添加')
  await expectTitle(page, '学生信息')
  await expect(button(page, '下一步')).toBeEnabled()
})

test('a student whose identity number was changed without an answer is not taken for deleted', async ({ page }) => {
  await openTuition(page)
  await tap(page, '学生管理')
  await tap(page, '编辑苏小满')
  await type(page, '请输入学生身份证号', '860181201609120032')
  // The list fails together with the edit, so the app can't look up whether the change was stored.
  // In the first test, where the list still answers, a lost answer ends in 保存成功; here it has to
  // end in the timeout message.
  await failRequests(page, 'my/Schooling/getStudents')
  await loseAnswers(page, 'my/Schooling/editStu')
  await tap(page, '下一步')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '删除')
  await tap(page, '确定')
  // The server refuses: no student has the old number any more.
  await expectToast(page, '该学生已删除')
  // The new number in the list shows that the edit had reached the server and that the student
  // still exists.
  await back(page)
  await expect(front(page)).toContainText('860181201609120032')
})
