import type { Page } from '@playwright/test'
import {
  answer,
  button,
  enter,
  expect,
  follow,
  front,
  hold,
  loseAnswerTo,
  mainServer,
  row,
  failRequests,
  stored,
  tap,
  test,
  titled,
  told,
  type,
} from '../city'
import { openTab } from './steps'

const UPDATE = 'personal/user_profile/updateUserProfile'

async function openProfile(page: Page) {
  await openTab(page)
  await tap(page, '个人资料')
  await titled(page, '个人资料')
}

test('a profile page that opens before the profile has loaded shows it once it comes', async ({ page }) => {
  const release = await hold(page, 'personal/user_profile/getselfprofile')
  await enter(page)
  await tap(page, '我的')
  await tap(page, '个人资料')
  await titled(page, '个人资料')
  release()
  await expect(row(page, '邮箱 heyin@quistel.example')).toBeVisible()
})

const editors = [
  {
    label: '昵称',
    field: '请输入昵称',
    faults: { ' ': '昵称不能为空', '禾 音': '昵称只能为中英文', ' 禾音 ': '昵称未修改', '0禾音': '昵称不能以数字开头' },
    typed: ' 小禾-1号楼的花园 ',
    saved: '小禾-1号',
    key: 'jk_nickname',
    unreadable: '<h1>Bad gateway</h1>',
  },
  {
    label: '邮箱',
    field: '请输入邮箱号',
    faults: { ' ': '邮箱不能为空', 'heyin@quistel.example ': '邮箱号未修改', '我的 a.b@quistel.cn': '邮箱格式错误' },
    typed: ' a.b@quistel.cn ',
    saved: 'a.b@quistel.cn',
    key: 'jk_email',
    unreadable: null,
  },
  {
    label: '个性签名',
    field: '请输入个性签名',
    faults: { ' ': '个性签名不能为空', '慢慢走，看看这座城市。 ': '个性签名未修改' },
    typed: '<img src=x onerror="window.hurt = 1">',
    saved: '<img src=x onerror="window.hurt = 1">',
    key: 'jk_signature',
    unreadable: '',
  },
]

test('after a lost answer the earlier text can be saved again', async ({ page }) => {
  await openProfile(page)
  await row(page, '昵称').click()
  await type(page, '请输入昵称', '小禾')
  await loseAnswerTo(page, UPDATE, () => tap(page, '保存'))
  await type(page, '请输入昵称', '禾音')
  await tap(page, '保存')
  await told(page, '昵称修改成功')
})

for (const { label, field, faults, typed, saved, key, unreadable } of editors)
  test(`${label}: what cannot be right is refused, what is saved shows at once`, async ({ page }) => {
    await openProfile(page)
    if (label === '个性签名') await follow(page, 'pages/my/user-3.html')
    else await row(page, label).click()
    const input = front(page).getByPlaceholder(field)
    const save = button(page, '保存')

    const sent: string[] = []
    page.on('request', request => request.url().includes(UPDATE) && sent.push(request.url()))
    for (const [text, fault] of Object.entries(faults)) {
      await input.fill(text)
      await save.click()
      await told(page, fault)
    }
    expect(sent).toEqual([])

    await answer(page, UPDATE, { success: false, error_msg: '<b onclick=alert(1)>暂停修改</b>' })
    await input.fill(typed)
    await save.click()
    await told(page, '<b onclick=alert(1)>暂停修改</b>')
    await page.unrouteAll()
    await answer(page, UPDATE, unreadable)
    await save.click()
    await told(page, '接口请求异常')
    await page.unrouteAll()
    await failRequests(page, UPDATE)
    await save.click()
    await told(page, '网络超时，请检查网络！')

    await page.unrouteAll()
    await save.click()
    await told(page, `${label}修改成功`)
    await expect(input).toHaveCount(0)
    expect(await stored(page, key)).toBe(saved)
    if (label !== '个性签名') await expect(row(page, label)).toContainText(saved)
    if (label !== '昵称') return
    await tap(page, '返回')
    await expect(row(page, `${saved} 已实名`)).toBeVisible()
  })

test('the region and the address are one change', async ({ page }) => {
  await openProfile(page)
  await row(page, '地址').click()
  const address = front(page).getByPlaceholder('请输入详细地址')
  const save = button(page, '保存')
  await save.click()
  await told(page, '地址未修改')

  await row(page, 'Caddera省').click()
  await front(page).getByText('上海市').first().click()
  await tap(page, '确认')
  await address.fill(' ')
  await save.click()
  await told(page, '请输入详细地址')
  await address.fill('望潮街道1号')
  await save.click()
  await expect(row(page, '地址')).toContainText('上海市 上海市')
  expect(await stored(page, 'jk_city')).toBe('310000|上海市|310100|上海市')
})

test('a tap saves the gender, and brings the portrait that goes with it', async ({ page }) => {
  await openProfile(page)
  await row(page, '性别').click()
  await answer(page, UPDATE, { success: false, error_msg: '稍后再试' })
  await front(page).getByRole('radio', { name: '男' }).click()
  await told(page, '稍后再试')
  await expect(front(page).getByRole('radio', { name: '女' })).toBeChecked()

  await page.unrouteAll()
  // The city itself doesn't hold this change, and would take it back.
  await failRequests(page, 'personal/user_profile/getselfprofile')
  await answer(page, UPDATE, { success: true, headimgurl: '/upload/portraits/nuanzhou.svg' })
  await front(page).getByRole('radio', { name: '男' }).click()
  await expect(row(page, '性别')).toContainText('男')
  const portrait = row(page, '头像').locator('img').first()
  await expect(portrait).toHaveAttribute('src', `${mainServer}upload/portraits/nuanzhou.svg`)
})

/** A picture as the album has it: noise, so that it is large enough, on which the left and the right end are red. */
const photo = (page: Page, width: number, height: number) =>
  page.evaluate(
    async size => {
      const canvas = Object.assign(document.createElement('canvas'), size)
      const paper = canvas.getContext('2d')!
      for (let x = 0; x < size.width; x += 4)
        for (let y = 0; y < size.height; y += 4) {
          paper.fillStyle = `rgb(0 ${Math.random() * 255} ${Math.random() * 255})`
          paper.fillRect(x, y, 4, 4)
        }
      paper.fillStyle = 'red'
      paper.fillRect(0, 0, 50, size.height)
      paper.fillRect(size.width - 50, 0, 50, size.height)
      return canvas.toDataURL('image/png').split(',')[1]
    },
    { width, height },
  )

test('a portrait is cut to its centred square; one that cannot be read says so', async ({ page }) => {
  await openProfile(page)
  await row(page, '头像').click()
  const choose = async (buffer: Buffer) => {
    const album = page.waitForEvent('filechooser')
    await tap(page, '更换头像')
    await (await album).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer })
  }
  for (const [size, fault] of [
    [5119, '图片需大于5KB,请重新上传'],
    [5120, '图片无法读取，请换一张'],
    [5242880, '图片无法读取，请换一张'],
    [5242881, '图片大于5M,请重新上传'],
  ] as const) {
    await choose(Buffer.alloc(size))
    await told(page, fault)
  }

  const sent = page.waitForRequest(/updateUserHeadimgurl/)
  await choose(Buffer.from(await photo(page, 400, 300), 'base64'))
  const headimg = new URLSearchParams((await sent).postData()!).get('headimg')!
  const square = await page.evaluate(async picture => {
    const image = Object.assign(new Image(), { src: `data:image/jpeg;base64,${picture}` })
    await image.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width: image.width, height: image.height })
    const paper = canvas.getContext('2d')!
    paper.drawImage(image, 0, 0)
    const red = (x: number) => paper.getImageData(x, 150, 1, 1).data[0] > 128
    return [image.width, image.height, red(2), red(297)]
  }, headimg)
  expect(square).toEqual([300, 300, false, false])

  await told(page, '头像修改成功')
  const address = (await stored(page, 'jk_headimgurl'))!
  expect(address).toMatch(/^http.*\/upload\/portraits\//)
  await expect(row(page, '头像').locator('img').first()).toHaveAttribute('src', address)
})

test('a change that is answered late leaves the next user alone', async ({ page }) => {
  await openProfile(page)
  const release = await hold(page, UPDATE)
  await row(page, '昵称').click()
  await front(page).getByPlaceholder('请输入昵称').fill('小禾')
  await tap(page, '保存')
  await page.evaluate(() => Object.assign(localStorage, { jk_user_id: '7', jk_user_token: 'of-another', jk_nickname: '暖舟' }))
  release()
  await expect(page.locator('.indicator')).toHaveCount(0)
  expect(await stored(page, 'jk_nickname')).toBe('暖舟')
})
