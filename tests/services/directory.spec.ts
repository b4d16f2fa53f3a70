/*
 * Looks up offices and companies and calls them. Calls run through `confirmCall`, which answers
 * the question and reads the number from the dialler's window, so the tests compare what would
 * really be dialled. The company tests watch the search requests and delay, fail or replace
 * answers to see that the list keeps to the latest input. The last test feeds in markup and a
 * script address.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  enter,
  expect,
  framed,
  front,
  holdRequests,
  openHybrid,
  outside,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'

/** Directories of offices and companies. */

/** Confirms a call and returns the address that the dialler gets. `yes` is the label of the button. */
async function confirmCall(page: Page, question: string, yes: string) {
  await expect(page.getByRole('dialog')).toContainText(question)
  // The wait for the window starts before the tap, since a window that opened first would be
  // missed.
  const [dialler] = await Promise.all([page.waitForEvent('popup'), tap(page, yes)])
  const address = new URL(dialler.url()).searchParams.get('address')
  await dialler.close()
  return address
}

// The two systems word the question differently: Android asks a full sentence, while on iOS the
// number is enough to match.
for (const [system, question] of [
  ['android', '确定拨打电话：4000000000吗？'],
  ['ios', '4000000000'],
] as const)
  test(`a resident calls the customer service, then an office of the phone book (${system})`, async ({ page }) => {
    // Has to come before `enter`, because an init script runs ahead of a page's own scripts and
    // affects the pages loaded after it.
    await page.addInitScript(name => sessionStorage.setItem('phone', JSON.stringify({ system: name })), system)
    await enter(page)
    await tap(page, '我的')
    await buttonWith(page, '咨询客服').click()
    await tap(page, '致电Morvane')
    expect(await confirmCall(page, question, '拨打')).toBe('tel:4000000000')

    await tap(page, '水电网媒')
    await expectTitle(page, '水电网媒')
    await expect(front(page).locator('main').getByRole('button')).toHaveCount(13)
    await buttonWith(page, '供水抢修').click()
    // Cancelling must leave the entry usable: the same button is tapped again and the call then
    // goes through.
    await tap(page, '取消')
    await buttonWith(page, '供水抢修').click()
    // The hyphen is for reading and is dropped in the dialled address.
    expect(await confirmCall(page, '0380-5550602', '拨打')).toBe('tel:03805550602')

    await openHybrid(page, 'yellowPages/index')
    await tap(page, '水电网煤')
    await expectTitle(page, '水电网煤')
    await expect(buttonWith(page, '供水抢修')).toBeVisible()
  })

test('welfare centres can be called at a mobile number or a landline; a missing number is no button', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'executive_housekeeper/social_welfare')
  await tap(page, '柳堤邻里养老之家')
  await expect(front(page).getByText('白露明')).toBeVisible()
  // The visible text above shows that the page has loaded, so the count of zero is not taken from
  // an empty page.
  await expect(buttonWith(page, '办公电话')).toHaveCount(0)
  await buttonWith(page, '手机号码').click()
  expect(await confirmCall(page, '确定拨打电话：12055502016吗？', '确定')).toBe('tel:12055502016')
  await back(page)
  await tap(page, 'Quistel市社会福利院')
  await buttonWith(page, '办公电话').click()
  expect(await confirmCall(page, '确定拨打电话：0380-5552001吗？', '确定')).toBe('tel:03805552001')
})

test('a company is found while typing, and outdated answers are ignored', async ({ page }) => {
  const search = 'administration/administration/fuzzyQuery'
  const searchedNames: string[] = []
  page.on('request', request => {
    // Notes the name of each search in the order sent. The comparison below shows that 'qing'
    // caused no search and that the other inputs caused one each.
    if (request.url().endsWith(search)) searchedNames.push(new URLSearchParams(request.postData()!).get('condition')!)
  })
  await enter(page)
  await openHybrid(page, 'directory/index')
  await expect(buttonWith(page, '澄湾水上巴士')).toContainText('法人代表：顾一帆')
  const field = '请输入企业名称'
  await type(page, field, 'qing')
  await expect(buttonWith(page, '澄湾水上巴士')).toBeHidden()
  // A promise runs its callback at once, so `release` already holds the real function when the
  // route is set up.
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route(`**/${search}`, async route => {
    // Holds back the search for 青禾 while later ones pass, so its answer comes after that for 晴川.
    if (searchedNames.at(-1) === '青禾') await released
    await route.continue()
  })
  await type(page, field, '青禾')
  await expect(front(page).getByText('正在搜索中...')).toBeVisible()
  await type(page, field, '晴川')
  await expect(buttonWith(page, '晴川智能仪表')).toBeVisible()
  release()
  // Looks again after the late answer was let go: the result for 晴川 must not be replaced by the
  // outdated one.
  await expect(buttonWith(page, '晴川智能仪表')).toBeVisible()
  await type(page, field, '晴川x')
  await expect(front(page).getByText('没有查询到“晴川x”的相关内容')).toBeVisible()
  expect(searchedNames).toEqual(['青禾', '晴川', '晴川x'])

  await failRequests(page, search)
  await type(page, field, '豆')
  await expect(front(page).getByText('网络错误，请重新尝试')).toBeVisible()
  // Also removes the delaying route from above, so the retry goes straight to the server.
  await page.unrouteAll()
  await tap(page, '重试')
  await buttonWith(page, '石桥豆制品坊').click()
  await buttonWith(page, '联系电话').click()
  await expectToast(page, '暂无联系电话~')
  await buttonWith(page, '企业网站').click()
  await expectTitle(page, '企业网站')
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  // The first step leaves the website page, the second the company's details. 取消 then ends the
  // search and brings the full list back.
  await back(page)
  await back(page)
  await tap(page, '取消')
  await expect(buttonWith(page, '澄湾水上巴士')).toBeVisible()
})

test("markup in a company's data stays text, and only web addresses open", async ({ page }) => {
  await enter(page)
  const release = await holdRequests(page, 'administration/administration/company', route => route.abort())
  await openHybrid(page, 'directory/index')
  await expect(page.getByText('正在加载中...')).toBeVisible()
  // The resident leaves while the list is still loading, and the loading notice must go with the
  // page instead of staying over the tab bar.
  await tap(page, '返回')
  await expect(tabBar(page)).toBeVisible()
  await expect(page.getByText('正在加载中...')).toHaveCount(0)
  release()
  await openHybrid(page, 'directory/index')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await answer(page, 'administration/administration/companyDetail', {
    success: true,
    name: '<b>茶</b>',
    tel: null,
    business: '<p>茶叶</p><p>茶具</p>',
    official: 'javascript:alert(1)',
    recruit: outside('shop/index.html'),
  })
  await openHybrid(page, 'directory/detail', { companyId: 1 })
  await expect(front(page).getByText('<b>茶</b>')).toBeVisible()
  // The first closing tag is gone from the text, while the second pair of tags shows as
  // characters.
  await expect(front(page).getByText('茶叶<p>茶具</p>')).toBeVisible()
  await buttonWith(page, '企业网站').click()
  // The script address is treated like a missing website, with the same notice, whereas the web
  // address under 企业招聘 opens in a frame.
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  await back(page)
  await buttonWith(page, '企业招聘').click()
  await expect(framed(page).getByText('价目表')).toBeVisible()
  await expect(button(page, '关闭')).toHaveCount(0)
})
