/*
 * Checks one promise for several forms: while a form is being sent, going back doesn't close it,
 * and after a failure the typed text is still there. The table describes each form as data, and
 * the loop below makes one test of each entry. A new form needs only a new entry.
 */
import { back, enter, expect, expectToast, front, holdRequests, openLink, pick, tap, test, type } from './city'

interface Form {
  link: string
  /** The button that opens the form, on the page of the link. */
  opener?: string
  /** What is typed, by the placeholders of the fields. */
  typed: Record<string, string>
  /**
   * For forms that need a picture; the test then waits for its upload before submitting.
   */
  needsPhoto?: boolean
  submit: string
  /**
   * Picks out the request that is held back and then aborted, so it must match the one the submit
   * button sends.
   */
  path: string
}

const forms: Record<string, Form> = {
  'feedback to the city': {
    link: 'pages/my/seting-3.html',
    typed: { '积极提供有效的反馈意见，可以获得5个积分哦~': '路灯不亮', '电话/QQ/邮箱': '13800000001' },
    submit: '提交',
    path: 'feedback/setFeedBack',
  },
  'feedback to the charging operator': {
    link: 'pages/electric/e_my/feedback',
    typed: { 请输入反馈内容: '雨棚漏水' },
    submit: '提交',
    path: 'feedback/add',
  },
  'the report of a broken charger': {
    link: 'pages/electric/e_map/repair',
    typed: { 请输入手机号码: '13800000001', 请输入终端号: '8601180101', '补充更多信息，以使我们诊断问题': '屏幕不亮' },
    needsPhoto: true,
    submit: '提交',
    path: 'pile/repair',
  },
  'a student': {
    link: 'pages/tuition/student_list.html',
    opener: '添加学生',
    typed: { 请输入学生身份证号: '860181201803040044', 请输入学生姓名: '周小舟' },
    submit: '下一步',
    path: 'Schooling/bindStu',
  },
}

for (const [name, { link, opener, typed, needsPhoto, submit, path }] of Object.entries(forms))
  test(`${name} can’t be left while it is sent, and keeps its text if that fails`, async ({ page }) => {
    await enter(page)
    await openLink(page, link)
    if (opener) await tap(page, opener)
    for (const [field, text] of Object.entries(typed)) await type(page, field, text)
    if (needsPhoto) {
      await tap(page, '添加图片')
      await pick(page, '从手机相册选择', '<svg xmlns="http://www.w3.org/2000/svg" width="60" height="40"><circle r="30"/></svg>')
      await expectToast(page, '图片上传成功')
    }
    // Keeps the request pending until `release` is called, and aborts it then. That gives the step
    // back a moment in which the form is surely still being sent.
    const release = await holdRequests(page, path, route => route.abort())
    const sent = page.waitForRequest(`**/${path}*`)
    await tap(page, submit)
    // Going back before the request has left would test an idle form.
    await sent
    await back(page)
    release()
    await expectToast(page, '网络超时')
    for (const [field, text] of Object.entries(typed))
      await expect(front(page).getByPlaceholder(field, { exact: true })).toHaveValue(text)
  })
