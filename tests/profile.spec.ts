/*
 * Edits the resident's profile and checks what is refused, what is sent and what is stored. A
 * table drives the same test for nickname, mail address and signature: bad input first, then a
 * refusal by the server, then a successful save. Region and address have a test of their own,
 * because they are saved together.
 */
import type { Page } from '@playwright/test'
import { answer, enter, expect, follow, stored, test, told } from './city'

const UPDATE = 'personal/user_profile/updateUserProfile'

async function openProfile(page: Page) {
  const user = await enter(page)
  await page.getByRole('button', { name: '我的' }).click()
  await page.getByRole('button', { name: '个人资料' }).click()
  await expect(page.getByRole('heading', { name: '个人资料' })).toBeVisible()
  return user
}

const row = (page: Page, label: string) => page.getByRole('button', { name: label })

/**
 * `faults` maps an input to its message. Blanks at the ends don't count, so ' 禾音 ' is reported as
 * unchanged. `saved` is what remains of `typed`: the nickname loses its outer blanks and is cut to
 * five characters, 小禾-1号.
 */
const editors = [
  {
    label: '昵称',
    field: '请输入昵称',
    faults: { ' ': '昵称不能为空', '禾 音': '昵称只能为中英文', ' 禾音 ': '昵称未修改', '0禾音': '昵称不能以数字开头' },
    typed: ' 小禾-1号楼的花园 ',
    saved: '小禾-1号',
    key: 'jk_nickname',
  },
  {
    label: '邮箱',
    field: '请输入邮箱号',
    faults: { ' ': '邮箱不能为空', 'heyin@quistel.example ': '邮箱号未修改', '我的 a.b@quistel.cn': '邮箱格式错误' },
    typed: ' a.b@quistel.cn ',
    saved: 'a.b@quistel.cn',
    key: 'jk_email',
  },
  {
    label: '个性签名',
    field: '请输入个性签名',
    faults: { ' ': '个性签名不能为空', '慢慢走，看看这座城市。 ': '个性签名未修改' },
    typed: '<img src=x onerror="window.hurt = 1">',
    saved: '<img src=x onerror="window.hurt = 1">',
    key: 'jk_signature',
  },
]

for (const { label, field, faults, typed, saved, key } of editors)
  test(`${label}: what cannot be right is refused, what is saved shows at once`, async ({ page }) => {
    await openProfile(page)
    if (label === '个性签名') await follow(page, 'pages/my/user-3.html')
    else await row(page, label).click()
    const input = page.getByPlaceholder(field)
    const save = page.getByRole('button', { name: '保存' })

    const sent: string[] = []
    // Collects the update requests from before the first attempt. The list must still be empty
    // after all faults, which proves that the app refuses them without asking the server.
    page.on('request', request => request.url().includes(UPDATE) && sent.push(request.url()))
    for (const [text, fault] of Object.entries(faults)) {
      await input.fill(text)
      await save.click()
      await told(page, fault)
    }
    expect(sent).toEqual([])

    // The server's message contains markup, and the resident must see it as plain characters.
    await answer(page, UPDATE, { success: false, error_msg: '<b onclick=alert(1)>暂停修改</b>' })
    await input.fill(typed)
    await save.click()
    await told(page, '<b onclick=alert(1)>暂停修改</b>')
    await page.unrouteAll()
    // The field isn't filled again, so the input has to survive the refusal.
    await save.click()
    await told(page, `${label}修改成功`)
    // The editor must have closed before the stored value is read.
    await expect(input).toHaveCount(0)
    expect(await stored(page, key)).toBe(saved)
    if (label !== '个性签名') await expect(row(page, label)).toContainText(saved)
  })

test('the region and the address are one change', async ({ page }) => {
  await openProfile(page)
  await row(page, '地址').click()
  const address = page.getByPlaceholder('请输入详细地址')
  const save = page.getByRole('button', { name: '保存' })
  await save.click()
  await told(page, '地址未修改')

  await page.getByRole('button', { name: 'Caddera省' }).last().click()
  await page.getByText('上海市').first().click()
  await page.getByRole('button', { name: '确认' }).click()
  // With a new region chosen, a blank address is still refused, so neither part is saved without
  // the other.
  await address.fill(' ')
  await save.click()
  await told(page, '请输入详细地址')
  await address.fill('望潮街道1号')
  await save.click()
  await expect(row(page, '地址')).toContainText('上海市 上海市')
  // Two pairs of code and name, joined by bars: first the province, then the city.
  expect(await stored(page, 'jk_city')).toBe('310000|上海市|310100|上海市')
})
