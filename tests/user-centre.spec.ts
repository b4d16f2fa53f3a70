/*
 * Checks the resident's own tab and the settings behind it: what it shows, where its entries lead,
 * how it copes with failing answers, and what stays in storage after signing out. Most tests come
 * in through openTab, or through openSettings, which goes one page further. What the tab shows has
 * two sources, the server's answers and the values that localStorage keeps from before, so tests
 * fake the first by path and pass the second as known. Faked answers must be in place before the
 * tab asks for them.
 */
import type { Page } from '@playwright/test'
import { answer, enter, expect, mainServer, silence, stored, test, told } from './city'

/**
 * Paths below mainServer. They serve both to fake an answer and to recognise a request.
 */
const PROFILE = 'personal/user_profile/getselfprofile'
const ORDERS = 'my/order/orderList'
const ACCOUNTS = 'home/water/info_new'
const WALLET = 'my/wallet/getWallet'

/**
 * The exact name matters: "待付款" would otherwise also match "待付款 1" and hide a wrong count.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/** The names of rows end in their arrow. */
const row = (page: Page, name: string) => page.getByRole('button', { name })
const dialog = (page: Page, text: string) => page.getByRole('dialog').filter({ hasText: text })

/**
 * Callers pass a phone number in like to get the resident whose data they expect, and in known
 * what the storage holds beforehand. The wait for the loading text lets them read a finished tab.
 */
async function openTab(page: Page, like?: string, known?: Record<string, string>) {
  const user = await enter(page, like, known)
  await button(page, '我的').click()
  await expect(page.getByText('加载中')).toBeHidden()
  return user
}

/**
 * With nothing to pay the label carries no number, so "待付款" stands alone, while zero points are
 * still written out as "积分 0".
 */
const residents = [
  { like: '13800000001', user: '禾音 已实名', points: '积分 326', unpaid: '待付款 1', cares: false },
  { like: '13800000002', user: '新市民0002 未实名', points: '积分 0', unpaid: '待付款', cares: false },
  { like: '13800000003', user: '暖舟 已实名', points: '积分 88', unpaid: '待付款', cares: true },
]
for (const { like, user, points, unpaid, cares } of residents)
  test(`the tab shows what belongs to ${user}`, async ({ page }) => {
    const { username } = await openTab(page, like, { jk_id_card: '86018119880917003X' })
    for (const name of [user, points, unpaid]) await expect(button(page, name)).toBeVisible()
    await expect(page.getByText(`用户:${username}`)).toBeVisible()
    for (const name of ['智慧养老', '网格员']) await expect(button(page, name)).toBeVisible({ visible: cares })
    // The identity number was put into storage on entering, and the app must have removed it by
    // now.
    expect(await stored(page, 'jk_id_card')).toBeNull()
  })

test('every entry leads on, or tells once that this version of the app lacks its page', async ({ page }) => {
  // Of the three residents above, this is the one who also sees the two entries for care work.
  await openTab(page, '13800000003')
  const entries = [
    ...['设置', '个人资料', '暖舟 已实名', '签到', '我的卡券', '我的收藏', '我的活动', '我的预约', '积分 88', '钱包', '查看全部'],
    ...['公积金', '社保', '推荐下载', '咨询客服', '意见反馈', '智慧养老', '网格员'],
  ]
  const prompts = dialog(page, '请先更新版本')
  // Adds the open prompts to 1 for a hidden tab bar. Exactly 1 means one prompt or one opened
  // page; two prompts, or a prompt over a new page, would give 2. After going back it must be 0
  // again.
  const left = async () => (await prompts.count()) + Number(await page.getByRole('navigation').isHidden())
  for (const entry of entries) {
    await button(page, entry).click()
    await expect.poll(left, entry).toBe(1)
    await page.goBack()
    await expect.poll(left, entry).toBe(0)
  }
})

test('the order entries open the lists that they name', async ({ page }) => {
  await openTab(page)
  // Maps an entry to the parameters that the opened list says it was given.
  const lists = { 查看全部: 'type: -1', '待付款 1': 'type: 0', '待分享 1': 'type: 10', '待收货/使用 2': 'type: 1', '退款 1': '' }
  for (const [entry, given] of Object.entries(lists)) {
    await button(page, entry).click()
    const list = page.frameLocator('iframe')
    await expect(list.locator('li').first()).toBeVisible()
    await expect(list.locator('#given')).toHaveText(given)
    await page.goBack()
    await expect(page.locator('iframe')).toHaveCount(0)
  }
})

test('the first visit loads everything, the next ones take turns', async ({ page }) => {
  const asked: string[] = []
  page.on('request', request => {
    // For other servers the split yields no second part, so path is undefined and the request is
    // ignored. The query is cut off, because only the path is compared.
    const path = request.url().split(mainServer)[1]?.split('?')[0]
    if ([PROFILE, ORDERS, ACCOUNTS].includes(path)) asked.push(path)
  })
  const visit = async () => {
    await button(page, '我的').click()
    // Resolves once the network has been quiet for half a second, so late requests still belong to
    // this visit.
    await page.waitForLoadState('networkidle')
    await button(page, 'Kestrun').click()
    // splice(0) returns the collected paths and empties the list for the next visit. Sorting
    // removes the order of sending, which may vary.
    return asked.splice(0).sort()
  }
  await enter(page)
  // Entering the app already asks for the profile. This must be taken off the list, or the first
  // visit would show it twice.
  await expect.poll(() => asked.splice(0)).toEqual([PROFILE])
  const everything = [ACCOUNTS, ORDERS, PROFILE]
  // The array's elements are awaited from left to right, so these are three visits in a row: all
  // three paths, then the profile alone, then all three again.
  expect([await visit(), await visit(), await visit()]).toEqual([everything, [PROFILE], everything])
})

const nothing = { nickname: null, headimgurl: null, score: null, mobile: null, qrcode: null, wallet: null, type_info: null }
const faults: [string, unknown][] = [
  ['a refusal', { success: false, code: 1, error_code: 40000, error_msg: '系统维护中' }],
  ['an answer without data', { success: true, code: 0, error_code: 0 }],
  ['nulls in place of texts', { success: true, code: 0, error_code: 0, data: nothing }],
  ['an error page', '<h1>502 Bad Gateway</h1>'],
  ['no answer', undefined],
]
for (const [fault, body] of faults)
  test(`the tab goes on after ${fault}`, async ({ page }) => {
    // The last fault has no body, which selects silence instead of an answer.
    for (const path of [PROFILE, ORDERS, ACCOUNTS]) await (body ? answer(page, path, body) : silence(page, path))
    // Stands for what an earlier visit stored, and is what the tab can show while the server gives
    // nothing useful.
    const known = { jk_nickname: '禾音', jk_score: '326', jk_certification: '1', jk_mobile: '13800000001' }
    await openTab(page, undefined, known)
    // With nulls the request counts as successful and names nobody, so the stored name isn't
    // expected in that case.
    if (fault !== 'nulls in place of texts') await expect(button(page, '禾音 已实名')).toBeVisible()
    // Catches missing values that were turned into text, such as "null" or "NaN".
    await expect(page.locator('#app')).not.toContainText(/null|undefined|NaN|object/)
    await expect(button(page, '待付款')).toBeVisible()

    // With the real answers back, another visit must load the data, so one failure doesn't stop
    // later attempts.
    await page.unrouteAll()
    await button(page, 'Kestrun').click()
    await button(page, '我的').click()
    await expect(button(page, '禾音 已实名')).toBeVisible()
  })

test('a name is text, whatever it holds', async ({ page }) => {
  // Parsed as HTML, this name would fail to load its image and change the title to 1. It fills two
  // fields of the profile, hence two places with the plain text, and the title must stay as it
  // was.
  const nickname = '<img src=x onerror="document.title=1">'
  await answer(page, PROFILE, { success: true, data: { nickname, username: nickname, headimgurl: 'javascript:alert(1)' } })
  await openTab(page)
  await expect(page.getByText(nickname)).toHaveCount(2)
  expect(await page.title()).toBe('Morvane')
})

test('the wallet opens when it is known, and asks for its gesture only after a tap', async ({ page }) => {
  await answer(page, WALLET, { error_code: 101 })
  await openTab(page)
  // Lets an answer about the wallet arrive, if the tab has asked for one, before the absence of a
  // dialog is checked.
  await page.waitForLoadState('networkidle')
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await button(page, '钱包').click()
  await expect(dialog(page, '请先更新版本')).toBeVisible()
  await page.goBack()

  // From here on the wallet is refused with a message, which must appear as such and not as a
  // dialog.
  await answer(page, WALLET, { error_code: 40000, error_msg: '钱包维护中' })
  await button(page, '钱包').click()
  await told(page, '钱包维护中')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

async function openSettings(page: Page, like?: string, known?: Record<string, string>) {
  const user = await openTab(page, like, known)
  await button(page, '设置').click()
  await expect(button(page, '退出登录')).toBeVisible()
  return user
}

test('ring and vibration are on at first, and stay as they are set', async ({ page }) => {
  await openSettings(page)
  await row(page, '消息提示').click()
  // A locator is looked up anew at each use, so this one also works after the page has been closed
  // and opened again.
  const shake = page.getByRole('switch', { name: '震动' })
  await expect(shake).toBeChecked()
  await shake.click()
  await page.goBack()
  await row(page, '消息提示').click()
  await expect(shake).not.toBeChecked()
  await expect(page.getByRole('switch', { name: '铃声' })).toBeChecked()
})

test('clearing the cache leaves the files of home visits alone', async ({ page }) => {
  await openTab(page)
  // Runs in the browser, fills the store if asked to, and returns the keys that it then holds.
  const files = (write: boolean) =>
    page.evaluate(
      fill =>
        new Promise<IDBValidKey[]>(resolve => {
          const opening = indexedDB.open('files')
          // Runs only if the database doesn't exist yet. If the app has created it, its store is
          // used as it is.
          opening.onupgradeneeded = () => opening.result.createObjectStore('files')
          opening.onsuccess = () => {
            const store = opening.result.transaction('files', 'readwrite').objectStore('files')
            // Both files have 1536 bytes, which is 1.5 × 1024. The settings show 1.50KB and not
            // 3.00KB, so only the one under "cache/" is counted.
            if (fill) for (const path of ['cache/tea.jpg', 'visits/door.jpg']) store.put(new Blob(['0'.repeat(1536)]), path)
            // Requested after the writes in the same transaction, so the keys include the new
            // files.
            store.getAllKeys().onsuccess = ({ target }) => resolve((target as IDBRequest<IDBValidKey[]>).result)
          }
        }),
      write,
    )
  expect(await files(true)).toContain('cache/tea.jpg')

  await button(page, '设置').click()
  await row(page, '清除缓存 1.50KB').click()
  // Cancelling must leave the size as it was, which the next line checks by the row's name.
  await button(page, '取消').click()
  await row(page, '清除缓存 1.50KB').click()
  await button(page, '确定').click()
  await expect(row(page, '清除缓存 0B')).toBeVisible()
  expect(await files(false)).not.toContain('cache/tea.jpg')
  expect(await files(false)).toContain('visits/door.jpg')
})

test('a password is changed once all is right', async ({ page }) => {
  const change = 'personal/user/changePassword'
  await openSettings(page)
  await row(page, '修改密码').click()
  const fields = ['原始密码', '新的密码', '确认密码'].map(name => page.getByPlaceholder(name))
  const submit = async (...typed: string[]) => {
    // The position of a text decides its field: old password, new one, repetition.
    for (const [place, text] of typed.entries()) await fields[place].fill(text)
    await button(page, '确认修改').click()
  }
  // Blanks around a new password don't count towards its length: " abcde " has 7 characters but
  // only 5 without them, and is refused. In the comparison they do count, so "abcdef" and "abcdef
  // " differ. The short password is reported before the empty repetition, which shows the order of
  // the checks.
  const faults = [
    ['  ', 'abcdef', '', '原始密码不能为空'],
    ['city2026', ' abcde ', '', '新的密码不能少于6位'],
    ['city2026', 'abcdef', '', '确认密码不能为空'],
    ['city2026', 'abcdef', 'abcdef ', '两次密码不相同,请重新输入'],
    ['city2026', 'abcdef一', 'abcdef一', '新的密码不能有中文'],
    ['city2026', 'city2026', 'city2026', '新的密码不能跟旧密码相同'],
    ['city2027', 'harbour7', 'harbour7', '原始密码错误'],
  ]
  for (const [old, wanted, again, fault] of faults) {
    await submit(old, wanted, again)
    await told(page, fault)
  }

  await silence(page, change)
  await submit('city2026', ' harbour', ' harbour')
  await told(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // Sent again without filling in anything, so the form must have kept its texts after the
  // timeout.
  await button(page, '确认修改').click()
  await told(page, '密码修改成功')

  // A password may begin with a blank, and is changed again all the same.
  await row(page, '修改密码').click()
  await submit(' harbour', 'city2026', 'city2026')
  await told(page, '密码修改成功')
  await expect(button(page, '退出登录')).toBeVisible()
})

/**
 * Keys that belong to the device and stay whoever signs out. Together with those in known they
 * form the complete list expected at the end.
 */
const device = ['headerHeight', 'jk_agent', 'jk_local_path', 'jk_uuid', 'old_wgtVer', 'paddingTop', 'statusBarHeight']
/**
 * Stored as text, since localStorage holds only strings. The record names its photo by the path in
 * the file store.
 */
const visits = JSON.stringify([{ id: 1, photos: ['visits/door.jpg'] }])
const known = { e_user_account: '{}', zhyl_service_record: visits, checkUpdate: '1700000000', life_wx: 'true', pay_hf: 'false' }

async function signOut(page: Page) {
  await button(page, '退出登录').click()
  await button(page, '确定').click()
}

/**
 * A care worker leaves three keys more than other residents, as the records of home visits are
 * kept for later.
 */
const leavers = [
  { who: 'a resident', like: '13800000001', more: [] },
  { who: 'a care worker', like: '13800000003', more: ['jk_mobile', 'zhyl_attendant', 'zhyl_user_token'] },
]
for (const { who, like, more } of leavers)
  test(`signing out, ${who} leaves what is the device's, and home visits`, async ({ page }) => {
    await openSettings(page, like, known)
    // Read before signing out, because the key is gone afterwards. For a care worker the same
    // token must then be found under zhyl_user_token.
    const token = await stored(page, 'jk_user_token')
    await button(page, '退出登录').click()
    // After cancelling, the settings must still be usable, or signOut would not find its button.
    await button(page, '取消').click()
    await signOut(page)

    await expect(button(page, '登录')).toHaveCount(1)
    await expect(page.getByRole('navigation')).toHaveCount(0)
    const left = await page.evaluate(() => ({ ...localStorage }) as Record<string, string>)
    // Compares the complete set of keys, so one left behind by mistake fails the test just like
    // one lost. Both sides are sorted, as the order has no meaning.
    expect(Object.keys(left).sort()).toEqual([...device, ...Object.keys(known), ...more].sort())
    expect(left).toMatchObject(more.length ? { ...known, zhyl_user_token: token } : known)
  })

test('on an iPhone one goes on without a session', async ({ page }) => {
  await page.addInitScript(() => sessionStorage.setItem('phone', '{"system":"ios"}'))
  await openSettings(page)
  await expect(row(page, '清除缓存')).toHaveCount(0)
  await signOut(page)
  // On this system signing out leads to the first tab instead of the sign-in page.
  await expect(button(page, 'Kestrun')).toHaveAttribute('aria-current', 'page')
  expect(await stored(page, 'jk_user_token')).toBeNull()
})

test('answers that come after signing out change nothing and open nothing', async ({ page }) => {
  await openTab(page)
  let release = () => {}
  // The promise runs its function at once, so release already holds the real resolve when the next
  // line is reached.
  const signedOut = new Promise<void>(resolve => (release = resolve))
  const late = { [PROFILE]: { success: true, data: { mobile: '13800000001' } }, [ORDERS]: { error_code: 30001 } }
  for (const [path, json] of Object.entries(late))
    await page.route(`${mainServer}${path}*`, async route => {
      // Keeps the answer back until signing out is done. The catch covers requests that the page
      // has dropped by then, for which fulfilling fails.
      await signedOut
      await route.fulfill({ json, headers: { 'Access-Control-Allow-Origin': '*' } }).catch(() => {})
    })
  await button(page, 'Kestrun').click()
  // Going back and forth between the tabs leaves several requests waiting before the session ends.
  for (const visit of ['我的', 'Kestrun', '我的', '设置']) await button(page, visit).click()
  await signOut(page)
  release()

  await expect(button(page, '登录')).toBeVisible()
  // Gives the late answers time to do harm before the checks: a second sign-in page, or a mobile
  // number written back into storage.
  await page.waitForTimeout(300)
  await expect(button(page, '登录')).toHaveCount(1)
  for (const key of ['jk_user_token', 'jk_mobile']) expect(await stored(page, key)).toBeNull()
})
