/*
 * Lets a partner's app ask for a resident's authorization by a link and checks who receives the
 * code, and when. `authorizationLink` builds the request, `openLink` hands it to the app, and a
 * granted request opens the partner's page in a new window. The later tests put sign-in between
 * the request and the authorization.
 */
import {
  closeAlert,
  back,
  button,
  closeAdvert,
  control,
  enter,
  expect,
  openLink,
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
/**
 * The return address is encoded as a whole, so that its own question mark and ampersands don't end
 * the parameter.
 */
const authorizationLink = (returnAddress: string) =>
  `hybrid/html/pages/login/authorize.html?appId=library&redirectUrl=${encodeURIComponent(returnAddress)}`

test('a partner’s sign-in code goes to its registered address alone', async ({ page, context }) => {
  await enter(page)
  let codes = 0
  // Adds 1 for each request for a code and 0 for others. The sum must stay 0 until an address is
  // accepted.
  page.on('request', request => (codes += Number(request.url().includes('getGrantCode'))))
  // The first address merely begins like the registered one, the second leaves the folder through
  // "..", and the third is a foreign host.
  for (const address of [`${library}.evil.example`, library.replace('library/', 'library/../'), 'https://evil.example/']) {
    await openLink(page, authorizationLink(address))
    await expect(front(page).getByText('Quistel城市书房')).toBeVisible()
    await tap(page, '授权并登录')
    await closeAlert(page, '该应用的返回地址未经登记，无法授权')
    await back(page)
    await expect(front(page).getByText('Quistel城市书房')).toHaveCount(0)
  }
  expect(codes).toBe(0)

  // The value of `from` holds an encoded ampersand. It must come back as %26, and the code must be
  // added with "&", since the address already has a query.
  await openLink(page, authorizationLink(`${library}?from=a%26b`))
  const popup = context.waitForEvent('page')
  await tap(page, '授权并登录')
  await expect(await popup).toHaveURL(/\/library\/index\.html\?from=a%26b&code=\w+$/)
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
})

test('a resident who leaves while the code loads passes nothing to the partner', async ({ page, context }) => {
  await enter(page)
  await openLink(page, authorizationLink(library))
  await expect(front(page).getByText('Quistel城市书房')).toBeVisible()
  let release = () => {}
  // Holds the request until the test calls `release`, which gets its real function only when this
  // handler runs.
  await page.route(/getGrantCode/, async route => {
    await new Promise<void>(resolve => (release = resolve))
    await route.continue()
  })
  const request = page.waitForRequest(/getGrantCode/)
  await tap(page, '授权并登录')
  await request
  await back(page)
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
  release()
  await tap(page, '我的')
  await expect(button(page, '我的')).toHaveAttribute('aria-current', 'page')
  // The code arrives after the resident has left. A single page in the context means that no
  // partner's window was opened.
  expect(context.pages()).toHaveLength(1)
})

for (const session of ['no', 'an expired'])
  test(`with ${session} session a partner's request opens after sign-in`, async ({ page }) => {
    // Without a session the account merely exists. With an expired one the resident first enters
    // the app, and the server then ends the session.
    const { username, password } = session === 'no' ? await newcomer(page) : await enter(page)
    if (session === 'no') await openSignIn(page)
    else await control(page, 'expire', { username })

    const response = page.waitForResponse(/getAppName/)
    await openLink(page, authorizationLink(library))
    await response
    await signIn(page, username, password)
    await expect(front(page).getByText('Quistel城市书房')).toBeVisible()
    // One step back leads to the tabs, so sign-in must not be left below the partner's page.
    await back(page)
    await expect(tabBar(page)).toBeVisible()
  })

test('after "暂不登录" a partner’s request doesn’t open sign-in again', async ({ page }) => {
  await openSignIn(page)
  // Only iOS offers "暂不登录".
  await page.evaluate(() => window.phone!.system('ios'))
  // The reload lets the app start as on the new system.
  await page.reload()
  await closeAdvert(page)
  await expect(tabBar(page)).toBeVisible()
  await openLink(page, authorizationLink(library))
  await tap(page, '暂不登录')
  await expect(tabBar(page)).toBeVisible()
  await tap(page, '政服务')
  await expect(button(page, '政服务')).toHaveAttribute('aria-current', 'page')
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
  // A remembered page would open after some later sign-in, so declining has to clear it.
  expect(await stored(page, 'forward_page')).toBeNull()
})
