/*
 * Browser tests of the settings page: sound and vibration, clearing the cache, changing the
 * password and signing out. openSettings signs in, if asked as a certain resident and with extra
 * entries in storage, and opens the page. Much of the checking is about what stays on the device,
 * so the tests read localStorage and the database of files directly. The last tests cover signing
 * out, and answers that arrive too late for the session they belong to.
 */
import type { Page } from '@playwright/test'
import { button, expect, front, loseAnswers, mainServer, buttonWith, stored, tabBar, tap, test, expectToast } from '../city'
import { enterMyTab } from './steps'

async function openSettings(page: Page, like?: string, entries?: Record<string, string>) {
  const user = await enterMyTab(page, like, entries)
  await tap(page, '设置')
  await expect(button(page, '退出登录')).toBeVisible()
  return user
}

test('sound and vibration are on at first, and keep their settings', async ({ page }) => {
  await openSettings(page)
  await buttonWith(page, '消息提示').click()
  const shake = front(page).getByRole('switch', { name: '震动' })
  await expect(shake).toBeChecked()
  await shake.click()
  await page.goBack()
  await buttonWith(page, '消息提示').click()
  await expect(shake).not.toBeChecked()
  await expect(front(page).getByRole('switch', { name: '铃声' })).toBeChecked()
})

test('clearing the cache keeps the files of home visits that aren’t uploaded yet', async ({ page }) => {
  await enterMyTab(page)
  /** Stores a file of 1.5 KB under each path, and resolves with the paths of all stored files. */
  const storeFiles = (...newPaths: string[]) =>
    page.evaluate(
      paths =>
        new Promise<IDBValidKey[]>(resolve => {
          const opening = indexedDB.open('files')
          // Runs only if the database has to be created, so a store that the app has already made
          // is left as it is.
          opening.onupgradeneeded = () => opening.result.createObjectStore('files')
          opening.onsuccess = () => {
            const store = opening.result.transaction('files', 'readwrite').objectStore('files')
            for (const path of paths) store.put(new Blob(['0'.repeat(1536)]), path)
            // Asked in the same transaction after the files are put, so the list includes them.
            // Called without paths, storeFiles only lists what is there.
            store.getAllKeys().onsuccess = ({ target }) => resolve((target as IDBRequest<IDBValidKey[]>).result)
          }
        }),
      newPaths,
    )
  expect(await storeFiles('cache/tea.jpg', 'visits/door.jpg', 'visits/sent.jpg')).toContain('cache/tea.jpg')
  // Only door.jpg is named in a record that waits to be uploaded. sent.jpg lies in the same folder
  // but may go, so the size offered is that of two files: 2 * 1536 = 3072 bytes, or 3.00KB.
  await page.evaluate(() => (localStorage.zhyl_service_record = '{"7":[{"start_face":"visits/door.jpg"}]}'))

  await tap(page, '设置')
  await buttonWith(page, '清除缓存 3.00KB').click()
  await tap(page, '取消')
  await buttonWith(page, '清除缓存 3.00KB').click()
  await tap(page, '确定')
  await expect(buttonWith(page, '清除缓存 0B')).toBeVisible()
  const remaining = await storeFiles()
  expect(remaining).toContain('visits/door.jpg')
  for (const gone of ['cache/tea.jpg', 'visits/sent.jpg']) expect(remaining).not.toContain(gone)
})

test('a password is changed, also after invalid input and a lost answer', async ({ page }) => {
  const change = 'personal/user/changePassword'
  await openSettings(page)
  await buttonWith(page, '修改密码').click()
  // Locators look for their element each time they are used, so these also fit the form when it is
  // opened a second time.
  const fields = ['原始密码', '新的密码', '确认密码'].map(name => front(page).getByPlaceholder(name))
  const submit = async (...typed: string[]) => {
    for (const [index, text] of typed.entries()) await fields[index].fill(text)
    await tap(page, '确认修改')
  }
  // Each row holds the old password, the new one, its repetition and the expected toast. Blanks
  // don't count towards the length: ' abcde ' has seven characters but only five without them.
  // They do count in the comparison, where 'abcdef ' differs from 'abcdef'.
  const faults = [
    ['  ', 'abcdef', '', '原始密码不能为空'],
    ['city2026', ' abcde ', '', '新的密码不能少于6位'],
    ['city2026', 'abcdef', '', '确认密码不能为空'],
    ['city2026', 'abcdef', 'abcdef ', '两次密码不相同,请重新输入'],
    ['city2026', 'abcdef一', 'abcdef一', '新的密码不能有中文'],
    ['city2026', 'city2026', 'city2026', '新的密码不能跟旧密码相同'],
    ['city2027', 'harbour7', 'harbour7', '原始密码错误'],
  ]
  for (const [old, newPassword, repeated, fault] of faults) {
    await submit(old, newPassword, repeated)
    await expectToast(page, fault)
  }

  await loseAnswers(page, change)
  await submit('city2026', ' harbour', ' harbour')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // ' harbour' is already in force although its answer was lost, so city2026 no longer fits. A
  // different new password brings a hint about this, while repeating the lost change exactly, as
  // below, counts as success.
  await submit('city2026', 'harbour8', 'harbour8')
  await expectToast(page, '刚才设置的新密码已经生效，请把它填作原始密码')
  await submit('city2026', ' harbour', ' harbour')
  await expectToast(page, '密码修改成功')

  // A password that begins with a blank can be changed again.
  await buttonWith(page, '修改密码').click()
  await submit(' harbour', 'city2026', 'city2026')
  await expectToast(page, '密码修改成功')
  await expect(button(page, '退出登录')).toBeVisible()
})

const deviceKeys = ['jk_agent', 'jk_local_path', 'jk_network_state', 'jk_uuid', 'old_wgtVer']
const visits = JSON.stringify([{ id: 1, photos: ['visits/door.jpg'] }])
const keptEntries = {
  e_user_account: '{}',
  zhyl_service_record: visits,
  checkUpdate: '1700000000',
  life_wx: 'true',
  pay_hf: 'false',
}

async function signOut(page: Page) {
  await tap(page, '退出登录')
  await tap(page, '确定')
}

const cases = [
  { who: 'a resident', like: '13800000001', careWorkerKeys: [] },
  {
    who: 'a care worker',
    like: '13800000003',
    careWorkerKeys: ['jk_mobile', 'zhyl_attendant', 'zhyl_user_token'],
  },
]
for (const { who, like, careWorkerKeys } of cases)
  test(`signing out as ${who} keeps the data of the device and of home visits`, async ({ page }) => {
    await openSettings(page, like, keptEntries)
    // Read before signing out, which removes this key. For a care worker the same token must
    // survive as zhyl_user_token.
    const token = await stored(page, 'jk_user_token')
    await tap(page, '退出登录')
    await tap(page, '取消')
    await signOut(page)

    await expect(button(page, '登录')).toBeVisible()
    await expect(tabBar(page)).toHaveCount(0)
    // Sign-in looks for the network, and stores its state.
    await page.waitForFunction(() => 'jk_network_state' in localStorage)
    const remaining = await page.evaluate(() => ({ ...localStorage }) as Record<string, string>)
    // Compares the complete set of keys, so an entry that is wrongly left behind fails as much as
    // one that is lost. Both lists are sorted because the order of keys in storage doesn't matter.
    expect(Object.keys(remaining).sort()).toEqual([...deviceKeys, ...Object.keys(keptEntries), ...careWorkerKeys].sort())
    expect(remaining).toMatchObject(careWorkerKeys.length ? { ...keptEntries, zhyl_user_token: token } : keptEntries)
  })

test('on an iPhone the app stays open as a guest after signing out', async ({ page }) => {
  // Such a script runs before the page's own scripts at each load, so it must be added before
  // openSettings opens the app.
  await page.addInitScript(() => sessionStorage.setItem('phone', '{"system":"ios"}'))
  await openSettings(page)
  await expect(buttonWith(page, '清除缓存')).toHaveCount(0)
  await signOut(page)
  // The tab of the news.
  await expect(button(page, 'Kestrun')).toHaveAttribute('aria-current', 'page')
  expect(await stored(page, 'jk_user_token')).toBeNull()
})

test('answers that come after signing out change nothing and open nothing', async ({ page }) => {
  await enterMyTab(page)
  let release = () => {}
  // The function given to a promise runs at once, so release is already the real one when the
  // routes below are set up. They hold their answers until it is called after signing out.
  const signedOut = new Promise<void>(resolve => (release = resolve))
  const lateAnswers = {
    'personal/user_profile/getselfprofile': { success: true, data: { mobile: '13800000001' } },
    // The session has expired.
    'my/order/orderList': { error_code: 30001 },
  }
  for (const [path, json] of Object.entries(lateAnswers))
    await page.route(`${mainServer}${path}*`, async route => {
      await signedOut
      // The header lets the page read an answer from another origin. The page may have dropped the
      // request by now, which would make fulfill fail, so that error is ignored.
      await route.fulfill({ json, headers: { 'Access-Control-Allow-Origin': '*' } }).catch(() => {})
    })
  await tap(page, 'Kestrun')
  // The second visit to the tab "我的" requests only the profile, the third also the orders.
  for (const visit of ['我的', 'Kestrun', '我的', '设置']) await tap(page, visit)
  await signOut(page)
  release()

  await expect(button(page, '登录')).toBeVisible()
  // Leaves the late answers time to take effect. The sign-in page must still be there afterwards,
  // and neither the token nor the mobile number from the profile may have been stored.
  await page.waitForTimeout(300)
  await expect(button(page, '登录')).toBeVisible()
  for (const key of ['jk_user_token', 'jk_mobile']) expect(await stored(page, key)).toBeNull()
})
