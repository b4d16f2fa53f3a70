import { enter, expect, test } from './city'

test('back leads from the pages of a web view to the tab shell, and from there out of the app', async ({ page }) => {
  await enter(page)
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await page.getByRole('button', { name: '设置' }).click()
  await page.getByText('消息提示').click()
  await expect(page.getByText('震动')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('退出登录')).toBeVisible()
  await page.goForward()
  await expect(page.getByText('退出登录')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('我的订单')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test("an outside page learns nothing, and its messages don't move the app", async ({ page }) => {
  await enter(page)
  const outside = `http://outside.localhost:${process.env.PORT}/shop/index.html`
  await page.evaluate(link => window.phone!.link(`morvane://${link}`), outside)
  await expect(page.frameLocator('iframe').locator('a').first()).toBeVisible()
  const heard = await page.frames()[1].evaluate(async () => {
    const messages: unknown[] = []
    addEventListener('message', event => messages.push(event.data))
    for (const message of [
      { do: 'hello' },
      { do: 'close' },
      { do: 'open', address: 'my/seting' },
      { do: 'fire', view: 'webview-template', event: 'refreshPage' },
    ])
      parent.postMessage(message, '*')
    await new Promise(resolve => setTimeout(resolve, 300))
    return JSON.stringify(messages)
  })
  expect(heard).not.toContain('user_token')
  await expect(page.frameLocator('iframe').locator('a').first()).toBeVisible()
  await expect(page.getByText('退出登录')).toBeHidden()
})
