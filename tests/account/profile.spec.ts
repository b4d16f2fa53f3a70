/*
 * Browser tests of the profile page and its editors: nickname, email, signature, address, gender
 * and portrait. openProfile signs in and opens the page; the tests then change a value through an
 * editor and compare what the page shows with what the app has put in localStorage under the jk_
 * keys. UPDATE is the request behind the text and gender editors, so the tests fake, lose, fail or
 * hold it to see how the app copes. The portrait travels by a request of its own.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  button,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
  loseAnswerOnce,
  mainServer,
  buttonWith,
  failRequests,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { enterMyTab } from './steps'

const UPDATE = 'personal/user_profile/updateUserProfile'

async function openProfile(page: Page) {
  await enterMyTab(page)
  await tap(page, '个人资料')
  await expectTitle(page, '个人资料')
}

test('a profile page that opens before the profile has loaded shows it afterwards', async ({ page }) => {
  // The profile has to be held before the sign-in, which might load it otherwise. The page is thus
  // open with nothing to show until release is called.
  const release = await holdRequests(page, 'personal/user_profile/getselfprofile')
  await enter(page)
  await tap(page, '我的')
  await tap(page, '个人资料')
  await expectTitle(page, '个人资料')
  release()
  await expect(buttonWith(page, '邮箱 heyin@quistel.example')).toBeVisible()
})

/**
 * Each entry feeds one test in the loop below. faults maps a text to the toast that refuses it,
 * and saved is what must remain of typed. Outer blanks go, and the nickname here also ends after
 * its fifth character: ' 小禾-1号楼的花园 ' becomes 小禾-1号. The signature looks like markup but must be
 * kept unchanged.
 */
const editors = [
  {
    label: '昵称',
    field: '请输入昵称',
    faults: { ' ': '昵称不能为空', '禾 音': '昵称只能为中英文', ' 禾音 ': '昵称未修改', '0禾音': '昵称不能以数字开头' },
    typed: ' 小禾-1号楼的花园 ',
    saved: '小禾-1号',
    key: 'jk_nickname',
    unreadableAnswer: '<h1>Bad gateway</h1>',
  },
  {
    label: '邮箱',
    field: '请输入邮箱号',
    faults: { ' ': '邮箱不能为空', 'heyin@quistel.example ': '邮箱号未修改', '我的 a.b@quistel.cn': '邮箱格式错误' },
    typed: ' a.b@quistel.cn ',
    saved: 'a.b@quistel.cn',
    key: 'jk_email',
    unreadableAnswer: null,
  },
  {
    label: '个性签名',
    field: '请输入个性签名',
    faults: { ' ': '个性签名不能为空', '慢慢走，看看这座城市。 ': '个性签名未修改' },
    typed: '<img src=x onerror="window.hurt = 1">',
    saved: '<img src=x onerror="window.hurt = 1">',
    key: 'jk_signature',
    unreadableAnswer: '',
  },
]

test('after a lost answer the earlier nickname can be saved again', async ({ page }) => {
  await openProfile(page)
  await buttonWith(page, '昵称').click()
  await type(page, '请输入昵称', '小禾')
  // The app can't know whether 小禾 was saved. 禾音 is still the name it knew before, which normally
  // brings 昵称未修改, but after a lost answer it has to be sent all the same.
  await loseAnswerOnce(page, UPDATE, () => tap(page, '保存'))
  await type(page, '请输入昵称', '禾音')
  await tap(page, '保存')
  await expectToast(page, '昵称修改成功')
})

for (const { label, field, faults, typed, saved, key, unreadableAnswer } of editors)
  test(`${label}: an invalid text is refused, a saved one shows at once`, async ({ page }) => {
    await openProfile(page)
    // The signature editor is opened by a link instead of a button on the profile page. That is
    // why its saved text is checked in storage below, but not on such a button.
    if (label === '个性签名') await openLink(page, 'pages/my/user-3.html')
    else await buttonWith(page, label).click()
    const input = front(page).getByPlaceholder(field)
    const save = button(page, '保存')

    const requests: string[] = []
    // Collects the updates that leave the page. The list must still be empty after all faults,
    // which shows that the app refuses these texts by itself without asking the server.
    page.on('request', request => request.url().includes(UPDATE) && requests.push(request.url()))
    for (const [text, fault] of Object.entries(faults)) {
      await input.fill(text)
      await save.click()
      await expectToast(page, fault)
    }
    expect(requests).toEqual([])

    // The server's message contains tags, and the toast must show them as plain characters. After
    // it come an unreadable answer and a failed request, each with its own toast.
    await answer(page, UPDATE, { success: false, error_msg: '<b onclick=alert(1)>暂停修改</b>' })
    await input.fill(typed)
    await save.click()
    await expectToast(page, '<b onclick=alert(1)>暂停修改</b>')
    await page.unrouteAll()
    await answer(page, UPDATE, unreadableAnswer)
    await save.click()
    await expectToast(page, '接口请求异常')
    await page.unrouteAll()
    await failRequests(page, UPDATE)
    await save.click()
    await expectToast(page, '网络超时，请检查网络！')

    // The field was filled once, before the three failures. This tap sends what is still in it, so
    // a failure that emptied or closed the editor would show up here.
    await page.unrouteAll()
    await save.click()
    await expectToast(page, `${label}修改成功`)
    await expect(input).toHaveCount(0)
    expect(await stored(page, key)).toBe(saved)
    if (label !== '个性签名') await expect(buttonWith(page, label)).toContainText(saved)
    // Only the nickname also appears on the tab 我的, so the tests of the other two texts end here.
    if (label !== '昵称') return
    await tap(page, '返回')
    await expect(buttonWith(page, `${saved} 已实名`)).toBeVisible()
  })

test('the region and the address are saved together', async ({ page }) => {
  await openProfile(page)
  await buttonWith(page, '地址').click()
  const address = front(page).getByPlaceholder('请输入详细地址')
  const save = button(page, '保存')
  await save.click()
  await expectToast(page, '地址未修改')

  await buttonWith(page, 'Caddera省').click()
  // 上海市 names both the region and the city within it, as the stored value below shows, so the text
  // can match more than once and first() picks one.
  await front(page).getByText('上海市').first().click()
  await tap(page, '确认')
  await address.fill(' ')
  await save.click()
  await expectToast(page, '请输入详细地址')
  await address.fill('望潮街道1号')
  await save.click()
  await expect(buttonWith(page, '地址')).toContainText('上海市 上海市')
  // The stored form is code and name of the region, then code and name of the city, joined by
  // vertical bars.
  expect(await stored(page, 'jk_city')).toBe('310000|上海市|310100|上海市')
})

test('a tap saves the gender and shows the portrait from the answer', async ({ page }) => {
  await openProfile(page)
  await buttonWith(page, '性别').click()
  await answer(page, UPDATE, { success: false, error_msg: '稍后再试' })
  await front(page).getByRole('radio', { name: '男' }).click()
  await expectToast(page, '稍后再试')
  // A refused change must not stick: the radio button was tapped, yet the old gender is still the
  // chosen one.
  await expect(front(page).getByRole('radio', { name: '女' })).toBeChecked()

  await page.unrouteAll()
  // The answer below is faked, so the invented city still has the old gender. Reloading the profile would bring that back.
  await failRequests(page, 'personal/user_profile/getselfprofile')
  await answer(page, UPDATE, { success: true, headimgurl: '/upload/portraits/nuanzhou.svg' })
  await front(page).getByRole('radio', { name: '男' }).click()
  await expect(buttonWith(page, '性别')).toContainText('男')
  const portrait = buttonWith(page, '头像').locator('img').first()
  // The answer gives a path that starts with a slash, while mainServer already ends with one. The
  // app must join them with a single slash.
  await expect(portrait).toHaveAttribute('src', `${mainServer}upload/portraits/nuanzhou.svg`)
})

/**
 * A PNG in base64. Its noise makes it larger than the required 5 KB. Its red left and right edges must be gone once it is cropped.
 */
const makePhoto = (page: Page, width: number, height: number) =>
  page.evaluate(
    async size => {
      const canvas = Object.assign(document.createElement('canvas'), size)
      const context = canvas.getContext('2d')!
      // Blocks of 4 by 4 pixels get random green and blue but no red, so that red in the result
      // can only come from the two stripes painted afterwards.
      for (let x = 0; x < size.width; x += 4)
        for (let y = 0; y < size.height; y += 4) {
          context.fillStyle = `rgb(0 ${Math.random() * 255} ${Math.random() * 255})`
          context.fillRect(x, y, 4, 4)
        }
      context.fillStyle = 'red'
      // The stripes are exactly as wide as what a centred crop removes: a photo of 400 by 300
      // loses (400 - 300) / 2 = 50 pixels on either side.
      context.fillRect(0, 0, 50, size.height)
      context.fillRect(size.width - 50, 0, 50, size.height)
      return canvas.toDataURL('image/png').split(',')[1]
    },
    { width, height },
  )

test('a portrait is cropped to a square around its centre; unsuitable files are refused', async ({ page }) => {
  await openProfile(page)
  await buttonWith(page, '头像').click()
  const choose = async (buffer: Buffer) => {
    const album = page.waitForEvent('filechooser')
    await tap(page, '更换头像')
    await (await album).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer })
  }
  // The sizes lie on both sides of the limits, 5 * 1024 = 5120 and 5 * 1024 * 1024 = 5242880
  // bytes. The two limits themselves are allowed, so these files get as far as being read, and
  // fail there because zero bytes are no picture.
  for (const [size, fault] of [
    [5119, '图片需大于5KB,请重新上传'],
    [5120, '图片无法读取，请换一张'],
    [5242880, '图片无法读取，请换一张'],
    [5242881, '图片大于5M,请重新上传'],
  ] as const) {
    await choose(Buffer.alloc(size))
    await expectToast(page, fault)
  }

  const request = page.waitForRequest(/updateUserHeadimgurl/)
  await choose(Buffer.from(await makePhoto(page, 400, 300), 'base64'))
  const headimg = new URLSearchParams((await request).postData()!).get('headimg')!
  const square = await page.evaluate(async picture => {
    const image = Object.assign(new Image(), { src: `data:image/jpeg;base64,${picture}` })
    await image.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width: image.width, height: image.height })
    const context = canvas.getContext('2d')!
    context.drawImage(image, 0, 0)
    // Looks at one pixel halfway down. JPEG changes colours a little, hence a threshold instead of
    // an exact value. A crop that began at x = 40 instead of 50 would put the red pixel 42 at x =
    // 2 and be noticed.
    const isRed = (x: number) => context.getImageData(x, 150, 1, 1).data[0] > 128
    return [image.width, image.height, isRed(2), isRed(297)]
  }, headimg)
  expect(square).toEqual([300, 300, false, false])

  await expectToast(page, '头像修改成功')
  const address = (await stored(page, 'jk_headimgurl'))!
  expect(address).toMatch(/^http.*\/upload\/portraits\//)
  await expect(buttonWith(page, '头像').locator('img').first()).toHaveAttribute('src', address)
})

test('a photo that turns out to be unreadable says nothing once its page has closed', async ({ page }) => {
  await openProfile(page)
  await buttonWith(page, '头像').click()
  const failed = await page.evaluateHandle(() => {
    let fail = () => {}
    // Reading a photo now hangs until the test makes it fail. fail is replaced with each call, so
    // the handle gets a function that looks it up late; handing out fail itself would give the
    // empty one.
    window.createImageBitmap = () => new Promise((_, reject) => (fail = () => reject(new Error())))
    return () => fail()
  })
  const album = page.waitForEvent('filechooser')
  await tap(page, '更换头像')
  await (await album).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: Buffer.alloc(5120) })
  // The indicator shows that the app is busy with the photo. Leaving the page earlier would not
  // test a failure that comes after closing.
  await expect(page.locator('.wait-indicator')).toBeVisible()
  await tap(page, '返回')
  await failed.evaluate(async fail => {
    fail()
    await new Promise(resolve => setTimeout(resolve, 100))
  })
  // toHaveCount repeats its check until the time is up. With a longer limit it would pass as soon
  // as a wrongly shown toast had faded, so it gets one millisecond.
  await expect(page.getByRole('alert')).toHaveCount(0, { timeout: 1 })
})

test('a late answer to a change doesn’t affect the next user', async ({ page }) => {
  await openProfile(page)
  const release = await holdRequests(page, UPDATE)
  await buttonWith(page, '昵称').click()
  await front(page).getByPlaceholder('请输入昵称').fill('小禾')
  await tap(page, '保存')
  // Puts another user's session in place while the answer is still held back. The app must notice
  // on its arrival that the change belonged to somebody else.
  await page.evaluate(() => Object.assign(localStorage, { jk_user_id: '7', jk_user_token: 'of-another', jk_nickname: '暖舟' }))
  release()
  // Once the indicator is gone the app has dealt with the answer; reading the nickname sooner
  // could pass before any harm was done.
  await expect(page.locator('.wait-indicator')).toHaveCount(0)
  expect(await stored(page, 'jk_nickname')).toBe('暖舟')
})
