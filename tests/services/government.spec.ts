/*
 * Acts as a resident in the browser and checks what the screen shows, which requests leave the app
 * and how the phone reacts. `openService` enters the app itself and walks through the tab of
 * services, while `open` goes straight to a page by name and needs `enter` to have run.
 * `collectRequests` and the replaced answers affect only what is requested afterwards, so the
 * tests set them up before the tap or key press that causes the request. Most data comes from the
 * test server; answers are replaced only for odd or failing cases.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  enter,
  expect,
  framed,
  front,
  holdRequests,
  mainServer,
  openHybrid,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'

/** The government's pages: the guide to administrative procedures, notices, vaccines. */

const open = (page: Page, name: string, extras?: object) => openHybrid(page, `executive_housekeeper/${name}`, extras)

/**
 * Calls `enter` itself, so it comes first in a test. A name may match several buttons; `last()`
 * takes the final one in document order, where a plain click would fail on the ambiguity.
 */
async function openService(page: Page, name: string) {
  await enter(page)
  await tabBar(page).getByRole('button', { name: '政服务' }).click()
  await buttonWith(page, name).last().click()
}

/** Collects the fields of all further requests to an endpoint. */
function collectRequests(page: Page, path: string) {
  // The array stays live: the listener keeps pushing to it after the return. Callers must read it
  // after the action they watch, or poll its length.
  const requests: Record<string, string>[] = []
  page.on('request', request => {
    // Without this split, a query would follow the endpoint's name and `endsWith` would miss it.
    const [address, query] = request.url().split('?')
    // A posted body wins over the query, which counts only when there is no body. A body of
    // `page=1&search=x` gives { page: '1', search: 'x' }: values are strings, and a repeated field
    // keeps its last value.
    if (address.endsWith(path)) requests.push(Object.fromEntries(new URLSearchParams(request.postData() ?? query)))
  })
  return requests
}

/** Keeps a finger on a picture until the app offers to save it. */
async function longPress(page: Page, picture: string) {
  // `mouse.down()` presses wherever the pointer is, so the hover must come first.
  await front(page).locator(picture).first().hover()
  await page.mouse.down()
  // The button is released only once the question is on screen; letting go earlier would make this
  // an ordinary tap.
  await expect(page.getByRole('dialog')).toContainText('是否保存该图片？')
  await page.mouse.up()
}

test('a resident finds a procedure in the guide, calls its office and saves its flow chart', async ({ page }) => {
  await openService(page, '办事指南')
  // Seeing the entry first gives the later check for its absence a meaning: on a page still
  // loading, that check would pass at once.
  await expect(buttonWith(page, '户籍身份')).toBeVisible()
  await front(page).getByRole('tab', { name: '服务部门' }).click()
  await expect(buttonWith(page, '户籍身份')).toBeHidden()
  await tap(page, '公安局')
  await expectTitle(page, '公安局')
  await buttonWith(page, '户籍').click()
  await tap(page, '新生儿落户')
  await expect(front(page).getByRole('listitem').filter({ hasText: '出生医学证明' })).toBeVisible()

  await tap(page, '0000-6610110')
  await expect(page.getByRole('dialog', { name: '提示' })).toContainText('0000-6610110')
  // The wait for the popup must begin before the tap, or a window that opens at once would be
  // missed. The number is dialled without its hyphen: 0000-6610110 becomes 00006610110.
  const [dialler] = await Promise.all([page.waitForEvent('popup'), tap(page, '拨打')])
  await expect(dialler.getByText('正在拨打 00006610110')).toBeVisible()
  await dialler.close()

  // With the permission withdrawn, the same tap must end in an explanation instead of the dialler.
  await page.evaluate(() => window.phone!.permit('phone', 'denied'))
  await tap(page, '0000-6610110')
  await expect(page.getByRole('dialog')).toContainText('应用拨打电话权限未开启')
  await tap(page, '取消')

  const picture = 'img[src$="steps.svg"]'
  await front(page).locator(picture).scrollIntoViewIfNeeded()
  await longPress(page, picture)
  const [saved] = await Promise.all([page.waitForEvent('download'), tap(page, '确定')])
  expect(saved.suggestedFilename()).toBe('imagesteps.svg')
  await closeAlert(page, '保存图片成功！')
  // The picture is already on screen, so the 404 meets only the second attempt to save it.
  await page.route('**/steps.svg', route => route.fulfill({ status: 404 }))
  await longPress(page, picture)
  await tap(page, '确定')
  await closeAlert(page, '保存失败，请重试！')
})

test('search results show three procedures of each part until the resident expands the list', async ({ page }) => {
  await enter(page)
  await open(page, 'law_search')
  const searches = collectRequests(page, 'indexSearch')
  const part = (title: string) =>
    front(page)
      .locator('section')
      .filter({ has: page.getByRole('heading', { name: title }) })
  const personButtons = part('个人办事').getByRole('button')

  // Four procedures for persons and three for companies lie on either side of the limit: only the
  // first part gets a button for more. The tags in the first name must appear as plain text.
  const affairs = ['<b>落户</b>', '签注', '补领', '登记'].map((business_name, id) => ({ id, business_name }))
  await answer(page, 'administration/administration/indexSearch', { success: true, person: affairs, company: affairs.slice(1) })
  // Blank input must send nothing, and other input is sent without its outer spaces. The single
  // check of `searches` below covers both, as it expects just one entry.
  await type(page, '搜索你关心的内容', '   ')
  await page.keyboard.press('Enter')
  await type(page, '搜索你关心的内容', ' 身份证 ')
  await page.keyboard.press('Enter')
  await expect(personButtons).toHaveText(['<b>落户</b>', '签注', '补领', '点击加载更多'])
  expect(searches.map(({ search }) => search)).toEqual(['身份证'])
  await tap(page, '点击加载更多')
  await expect(personButtons).toHaveText(['<b>落户</b>', '签注', '补领', '登记', '点击收起列表'])
  await expect(part('企业办事').getByRole('button')).toHaveCount(3)
  await expect(part('服务部门')).toContainText('暂无内容')

  await answer(page, 'administration/administration/indexSearch', { success: false, error_msg: '搜索太频繁' })
  await type(page, '搜索你关心的内容', '护照')
  await page.keyboard.press('Enter')
  await expectToast(page, '搜索太频繁')
  // Five buttons are the four procedures and the one that collapses the list, so a refused search
  // leaves the earlier results in place and expanded.
  await expect(personButtons).toHaveCount(5)
})

test('a resident can leave the search or clear it while results are still loading', async ({ page }) => {
  await openService(page, '办事指南')
  // The answers stay pending until `release()`, so each way out below is tried during the wait.
  const release = await holdRequests(page, 'indexSearch')
  const field = front(page).getByRole('searchbox')
  for (const label of ['取消', '返回']) {
    await tap(page, '搜索')
    await field.pressSequentially('证')
    await tap(page, label)
    await expectTitle(page, '行政办事')
  }
  await tap(page, '搜索')
  await field.pressSequentially('证')
  await tap(page, '清除')
  await expect(field).toHaveValue('')
  release()
})

test('a resident reads a notice and shares it with the beginning of its text; malformed notices are left out', async ({
  page,
}) => {
  const notice = { title: '招考公告', time: '2026-12-01' }
  // JavaScript lists integer-like keys in ascending order, so entry 0 comes before entry 1 however
  // they are written. The null entry, the one without a title and the `success` flag must not
  // become list items, which leaves two.
  await answer(page, 'home/recruit/getCivil', {
    1: { ...notice, id: 8 },
    0: { ...notice, title: '面试 <i>名单</i>', id: 7 },
    2: null,
    3: { ...notice, title: null },
    success: true,
  })
  // Eleven characters five times make 55, or 50 without the spaces, so the shared text is really
  // cut at 43.
  const text = '一 二三四五六七八九十'.repeat(5)
  await answer(page, 'home/recruit/getCivilDetail', {
    success: true,
    ...notice,
    title: '',
    publisher: '公务员局',
    content: `<style>p { color: red }</style><p>${text}</p><script>document.title = 'hostile'</script>`,
  })
  await openService(page, '招考公告')
  await expect(front(page).getByRole('listitem')).toHaveText([/^面试 <i>名单<\/i>/, /^招考公告/])
  await buttonWith(page, '面试').click()
  await expect(front(page).getByText(text)).toBeVisible()

  const shares = collectRequests(page, 'phone/share')
  for (const target of ['微信朋友圈', '微信好友']) {
    await tap(page, '分享')
    await tap(page, target)
  }
  // The loop below would check nothing on an empty array, so both requests must have arrived
  // first.
  await expect.poll(() => shares.length).toBe(2)
  for (const share of shares) {
    // The id 7 can come only from the list entry that was tapped, since the detail answer carries
    // none.
    expect(share).toMatchObject({
      text: `${text.replaceAll(' ', '').slice(0, 43)}.....`,
      link: `${mainServer}share/recruit/civil/id/7`,
    })
    // The detail answer has an empty title. The field must be absent from the request, not merely
    // empty.
    expect(share).not.toHaveProperty('title')
  }
})

test('a resident picks a vaccine, reads the results of its batches, and searches again', async ({ page }) => {
  await openService(page, '疫苗查询')
  await tap(page, '查询疫苗')
  await closeAlert(page, '请选择要查询的疫苗')

  await tap(page, '请选择疫苗')
  const searches = collectRequests(page, 'home/Vaccine/index')
  await front(page).getByRole('searchbox').focus()
  await page.keyboard.press('Enter')
  await closeAlert(page, '请输入搜索关键字')
  await type(page, '搜索你关心的内容', '流感')
  await page.keyboard.press('Enter')
  await expect(buttonWith(page, '疫苗')).toHaveCount(1)
  expect(searches.at(-1)).toMatchObject({ page: '1', search: '流感' })
  await tap(page, '流感病毒裂解疫苗')
  await tap(page, '请选择厂家')
  await buttonWith(page, '云杉生物').click()

  await tap(page, '查询疫苗')
  await buttonWith(page, '批次:202601002').click()
  await expect(front(page).locator('b', { hasText: '温度超标' })).toBeVisible()
  await front(page).getByRole('link', { name: '接种门诊' }).click()
  await expectTitle(page, '接种门诊')
  await tap(page, '关闭')
  await tap(page, '查看召回说明>')
  await expect(framed(page).getByText('一千二百支')).toBeVisible()
  await tap(page, '关闭')
  await back(page)

  // The code is a string here and a number in the later answer, `info` is null and the batch
  // number is numeric. The page must cope with each form and never print the word "null".
  const incompleteResult = { real_code: '2', product_name: '流感疫苗', info: null, batch_number: 7 }
  await answer(page, 'home/Vaccine/getResult', { error_code: 0, data: incompleteResult })
  await buttonWith(page, '批次:202601005').click()
  await expect(front(page).getByText('该批次疫苗信息正常')).toBeVisible()
  // Comes after the check of the visible text, because a count of zero would also hold before the
  // result is drawn.
  await expect(front(page).getByText('null')).toHaveCount(0)
  await back(page)
  await answer(page, 'home/Vaccine/getResult', { error_code: 0, data: { real_code: 1 } })
  await buttonWith(page, '批次:202601005').click()
  // Leads back to the form with both choices kept. The single step back that follows must reach
  // the tabs, so no result page may remain underneath.
  await tap(page, '重新查询')
  await expect(button(page, '云杉生物技术股份有限公司')).toBeVisible()
  await expect(button(page, '流感病毒裂解疫苗')).toBeVisible()
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})

test('services that are not offered yet are disabled, and the others open', async ({ page }) => {
  await openService(page, 'Pellamy')
  await expect(button(page, '公积金查询')).toBeDisabled()
  await tap(page, '新生儿重名查询')
  await expect(framed(page).getByText('沐清')).toBeVisible()
  await tap(page, '关闭')
  await tap(page, '学区划分')
  // Held before the tap, so the loading message stays long enough to be seen.
  const release = await holdRequests(page, 'school/primary_school_content')
  await tap(page, '小学学区划分')
  await expect(page.getByText('正在加载...')).toBeVisible()
  release()
  await expect(framed(page).getByText('书院小学')).toBeVisible()
})

/** Names of pages, with the endpoint that each page requests. */
const endpoints: Record<string, [path: string, extras?: object]> = {
  law_guide: ['administration/administration/guide'],
  detail: ['administration/administration/guidelist', { pageId: '100', pageTitle: '户籍身份' }],
  main_detail: ['administration/administration/detail', { pageId: '3001' }],
  civil_list: ['home/recruit/getCivil'],
  statisitical_detail: ['home/statistic/getDetail', { detail_id: '701' }],
  vaccine_list: ['home/Vaccine/getList', { vaccineName: '带状疱疹疫苗' }],
}

test('a page whose request was refused or unanswered can be retried', async ({ page }) => {
  await enter(page)
  // Each page meets a failed request, then a refusal, then the server's own answer. Passing `name`
  // to `expect` tells which page failed.
  for (const [name, [path, extras]] of Object.entries(endpoints)) {
    await failRequests(page, path)
    await open(page, name, extras)
    await expect(button(page, '重试'), name).toBeVisible()
    await answer(page, path, { success: false, error_code: 5, error_msg: '系统维护中' })
    await tap(page, '重试')
    // The administration pages show a fixed text in an alert, whereas the others pass on the
    // server's message in a toast.
    if (path.startsWith('administration')) await closeAlert(page, '网络错误，请重新尝试')
    else await expectToast(page, '系统维护中')
    // Playwright removes only handlers registered under this same pattern, so the string must
    // match the one the helpers use.
    await page.unroute(`${mainServer}${path}*`)
    await tap(page, '重试')
    await expect(button(page, '重试'), name).toHaveCount(0)
  }
})
