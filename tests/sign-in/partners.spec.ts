import {
  closeAlert,
  back,
  button,
  closeAdvert,
  control,
  enter,
  expect,
  follow,
  front,
  newcomer,
  outside,
  stored,
  tabBar,
  tap,
  test,
} from '../city'
import { openSignIn, signIn } from './steps'

const library = outside('library/index.html')
const lending = (returnAddress: string) =>
  `hybrid/html/pages/login/authorize.html?appId=library&redirectUrl=${encodeURIComponent(returnAddress)}`

test('a partner gets a code at its own address alone', async ({ page, context }) => {
  await enter(page)
  let codes = 0
  page.on('request', request => (codes += Number(request.url().includes('getGrantCode'))))
  for (const address of [`${library}.evil.example`, library.replace('library/', 'library/../'), 'https://evil.example/']) {
    await follow(page, lending(address))
    await expect(front(page).getByText('Quistel城市书房')).toBeVisible()
    await tap(page, '授权并登录')
    await closeAlert(page, '该应用的返回地址未经登记，无法授权')
    await back(page)
    await expect(front(page).getByText('Quistel城市书房')).toHaveCount(0)
  }
  expect(codes).toBe(0)

  await follow(page, lending(`${library}?from=a%26b`))
  const opened = context.waitForEvent('page')
  await tap(page, '授权并登录')
  await expect(await opened).toHaveURL(/\/library\/index\.html\?from=a%26b&code=\w+$/)
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
})

test('leaving while the partner’s code loads hands nothing over', async ({ page, context }) => {
  await enter(page)
  await follow(page, lending(library))
  await expect(front(page).getByText('Quistel城市书房')).toBeVisible()
  let answer = () => {}
  await page.route(/getGrantCode/, async route => {
    await new Promise<void>(resolve => (answer = resolve))
    await route.continue()
  })
  const asked = page.waitForRequest(/getGrantCode/)
  await tap(page, '授权并登录')
  await asked
  await back(page)
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
  answer()
  await tap(page, '我的')
  await expect(button(page, '我的')).toHaveAttribute('aria-current', 'page')
  expect(context.pages()).toHaveLength(1)
})

for (const session of ['no', 'an expired'])
  test(`with ${session} session a partner's request comes back after sign-in`, async ({ page }) => {
    const { username, password } = session === 'no' ? await newcomer(page) : await enter(page)
    if (session === 'no') await openSignIn(page)
    else await control(page, 'expire', { username })

    const asked = page.waitForResponse(/getAppName/)
    await follow(page, lending(library))
    await asked
    await signIn(page, username, password)
    await expect(front(page).getByText('Quistel城市书房')).toBeVisible()
    await back(page)
    await expect(tabBar(page)).toBeVisible()
  })

test('after "暂不登录" a partner’s request doesn’t open sign-in again', async ({ page }) => {
  await openSignIn(page)
  await page.evaluate(() => window.phone!.system('ios'))
  await page.reload()
  await closeAdvert(page)
  await expect(tabBar(page)).toBeVisible()
  await follow(page, lending(library))
  await tap(page, '暂不登录')
  await expect(tabBar(page)).toBeVisible()
  await tap(page, '政服务')
  await expect(button(page, '政服务')).toHaveAttribute('aria-current', 'page')
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
  expect(await stored(page, 'forward_page')).toBeNull()
})
