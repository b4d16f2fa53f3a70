/*
 * Plays a care visit on the app's pages and compares the outcome with what the server stored. Both
 * tests start through `beginVisit`, whose username later selects the worker's visits at the
 * server. The first is turned back at the end of the visit until photo, recording and rating
 * exist, in that order. The second moves an installed clock to check the timer, the position
 * reports and the end of a recording.
 */
import { closeAlert, button, expect, front, tap, test } from '../city'
import { addPhoto, addRecording, beginVisit, finishVisit, visitsAtServer, withMicrophone } from './visiting'

test.use(withMicrophone)

test('a visit runs from the elder’s door to its end, and the server has photo, recording, rating and positions', async ({
  page,
}) => {
  const { username } = await beginVisit(page)
  await expect(front(page).getByRole('timer').first()).not.toHaveText('00:00:00')
  await tap(page, '结束服务')
  await closeAlert(page, '请上传服务照片')
  await addPhoto(page)
  await tap(page, '结束服务')
  await closeAlert(page, '请录制服务录音')
  await addRecording(page)
  await tap(page, '结束服务')
  await closeAlert(page, '请长者对服务做出评价')
  await front(page).getByPlaceholder('请输入备注内容').fill('老人今天很高兴')
  await finishVisit(page)
  await closeAlert(page, '提交成功')
  const [visit] = await visitsAtServer(page, username)
  expect(visit).toMatchObject({ satisfied: 1, remark: '老人今天很高兴', exceptionCodes: '' })
  expect([visit.pictures.length, visit.recording, visit.end, visit.points[0]]).toEqual([
    1,
    expect.stringMatching(/mp3$/),
    expect.any(String),
    expect.any(String),
  ])
})

test('while minutes pass, the visit’s clock stays right, positions are reported, and a recording ends by itself', async ({
  page,
}) => {
  // Starts at noon, because requests are signed with the day, and the server refuses those of tomorrow.
  await page.clock.install({ time: new Date().setHours(12, 0) })
  const { username } = await beginVisit(page)
  const reportedPoints = async () => (await visitsAtServer(page, username))[0].points.length
  await expect.poll(reportedPoints).toBe(1)
  const clock = front(page).getByRole('timer').first()
  await expect(clock).toHaveText(/^00:00:0/)
  // `fastForward` fires a due timer at most once, so this jump adds a single position, from 1 to
  // 2, however many reporting intervals fit into 45 minutes.
  await page.clock.fastForward('45:00')
  await expect(clock).toHaveText(/^00:45:/)
  await expect.poll(reportedPoints).toBe(2)
  // When the app comes back, it loads the network's time, which replaces the phone's.
  await page.evaluate(() => window.phone!.comeBack())
  await expect(clock).toHaveText(/^00:00:/)

  await tap(page, '开始录制')
  await expect(button(page, '结束录制')).toBeVisible()
  // Nobody taps the button that ends the recording, so playback can only appear if the app stops
  // by itself within these 20 seconds.
  await page.clock.fastForward(20_000)
  await expect(button(page, '播放录音')).toBeVisible()
})
