import type { Page } from '@playwright/test'
import { answer, enter, expect, framed, front, mainServer, row, silence, tabBar, test, told } from '../city'

const CHANNELS = 'channal_articles/article/cateList?pid=24376'
const LIST = 'channal_articles/article/articleList'

const open = (page: Page, tab = '云Quistel') => tabBar(page).getByRole('button', { name: tab }).click()
const channel = (page: Page, name: string) => front(page).getByRole('tab', { name, exact: true }).filter({ visible: true })
const item = (page: Page, title: string) => front(page).getByRole('article').filter({ hasText: title, visible: true })

test('the tab asks for its channels when it is opened, and again where it had no answer', async ({ page }) => {
  const asked: string[] = []
  page.on('request', request => request.url().includes('pid=24376') && asked.push(request.url()))
  await enter(page)
  expect(asked).toEqual([])
  await silence(page, CHANNELS)
  await open(page)
  await told(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await open(page, '我的')
  await open(page)
  await expect(item(page, '湖上的雾')).toBeVisible()

  await channel(page, '人物').click()
  await expect(item(page, '末班车司机')).toBeVisible()
  await expect(item(page, '湖上的雾')).toHaveCount(0)
  await open(page, '我的')
  await open(page)
  await expect(channel(page, '人物')).toHaveAttribute('aria-selected', 'true')
  expect(asked).toHaveLength(2)
})

test('a first channel that is a web page shows as one, and odd channels and articles leave the others alone', async ({
  page,
}) => {
  const paper = {
    channal_id: 7,
    channal_name: '邻里',
    channal_type: 2,
    channal_url: `${mainServer}static/h5/page/neighbours.html`,
  }
  await answer(page, CHANNELS, { success: true, data: [null, { channal_id: 6 }, paper, { channal_id: 8, channal_name: '影像' }] })
  const odd = [null, { articleType: 40, title: 5, extraJson: 'x' }]
  await answer(page, LIST, { success: true, data: [...odd, { articleType: 30, title: '稻子熟了', thumbnailsJson: 'x' }] })
  await enter(page)
  await open(page)
  await expect(framed(page).getByText('谁家有多余的梯子')).toBeVisible()
  await channel(page, '影像').click()
  await expect(row(page, '稻子熟了')).toBeVisible()
})

test('one video plays at a time, and all are back at their start once the tab is left', async ({ page }) => {
  await enter(page)
  await open(page)
  const player = (title: string) => item(page, title).locator('video')
  const playing = () =>
    page.locator('video').evaluateAll(all => (all as HTMLVideoElement[]).filter(video => !video.paused).map(({ src }) => src))
  await item(page, '湖上的雾').getByRole('button', { name: '播放' }).click()
  await expect.poll(() => player('湖上的雾').evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)
  await item(page, '四十年').getByRole('button', { name: '播放' }).click()
  await expect.poll(playing).toEqual([expect.stringContaining('oldTown-dusk')])
  await open(page, '我的')
  await expect.poll(playing).toEqual([])
  await open(page)
  expect(await player('湖上的雾').evaluate((video: HTMLVideoElement) => video.currentTime)).toBe(0)
})
