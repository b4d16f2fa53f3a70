/*
 * Plays media in the workbench page at ?Sounds and checks which of its players are running. The
 * tests start players in the page itself and in its second frame, then poll the names of the
 * unpaused ones across all frames, where '' stands for silence. The television starts by itself,
 * so the tests wait for 'lake-dawn' before they start anything else; otherwise its late start
 * could interfere with the next step.
 */
import { expect, mainServer, test } from '../city'
import { expectSound, playingSounds } from './sounding'

test('only one player sounds at a time, and covered or hidden pages are silent except for the radio', async ({ page }) => {
  await page.goto('/tests/workbench/index.html?Sounds')
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // Calls play() on the element rather than tapping a control. The promise of play() is awaited,
  // so a refused start fails the test here.
  const play = (player: string) => page.locator(`#app ${player}`).evaluate((found: HTMLMediaElement) => found.play())
  /** The web page with live television. */
  const frame = () => page.frames()[1]

  // Live television starts automatically.
  await expectSound(page, 'lake-dawn')
  await tap('Radio')
  await expectSound(page, 'radio')
  // The radio is not paused first. Expecting exactly 'lute' shows that the radio has stopped,
  // since two running players would give two names joined by a comma.
  await play('audio')
  await expectSound(page, 'lute')
  await play('video')
  await expectSound(page, 'bells')
  await tap('Switch tab')
  await expectSound(page, '')
  await tap('Switch tab')

  // This player is added to the frame at run time, so the rule must also cover elements that did
  // not exist when the page loaded. The address is passed as an argument because the function runs
  // in the browser and can't see the test's variables.
  await frame().evaluate(address => {
    const player = Object.assign(new Audio(address), { id: 'rain' })
    document.body.append(player)
    return player.play()
  }, `${mainServer}static/sounds/rain.mp3`)
  await expectSound(page, 'rain')
  for (const cover of ['Open page', 'Open view']) {
    await tap(cover)
    await expectSound(page, '')
    await page.goBack()
    // Gives the next cover something to silence. Without it, the second round could pass on a page
    // that was already quiet.
    await play('audio')
    await expectSound(page, 'lute')
  }
  await frame().evaluate(() => document.querySelector<HTMLAudioElement>('#rain')!.play())
  await expectSound(page, 'rain')
  await tap('Radio')
  await expectSound(page, 'radio')
  await tap('Open page')
  // Makes sure that the new page really covers the workbench before the radio is expected to play
  // on.
  await expect(page.getByRole('button', { name: 'Radio' })).toBeHidden()
  await expectSound(page, 'radio')
})

test('in the background videos pause, and the radio plays on', async ({ page }) => {
  await page.goto('/tests/workbench/index.html?Sounds')
  // Live television starts automatically.
  await expectSound(page, 'lake-dawn')
  await page.locator('#app video').evaluate((video: HTMLVideoElement) => video.play())
  await expectSound(page, 'bells')
  await page.evaluate(() => window.phone!.leave())
  await expectSound(page, '')
  await page.evaluate(() => window.phone!.comeBack())
  await page.getByRole('button', { name: 'Radio' }).click()
  await expectSound(page, 'radio')
  await page.evaluate(() => window.phone!.leave())
  // An unpaused element may still be stuck. A 'timeupdate' event after leave() shows that the
  // playback position really moves.
  const playsOn = (audio: HTMLElement) => new Promise(heard => audio.addEventListener('timeupdate', heard, { once: true }))
  await page.locator('body > audio').evaluate(playsOn)
  await expectSound(page, 'radio')
})

test('of two players that start at the same moment only one sounds', async ({ page }) => {
  await page.goto('/tests/workbench/index.html?Sounds')
  await expectSound(page, 'lake-dawn')
  const television = page.frames()[1].locator('video')
  // Paused so that the television can be started again at the same moment as the radio.
  await television.evaluate((video: HTMLVideoElement) => video.pause())
  /** Starts a player and blocks its page, so that neither hears of the other before both have started. */
  const startAndBlock = (player: HTMLElement) => {
    // The promise of play() is deliberately not awaited, as waiting would let messages in before
    // the loop blocks.
    if (player instanceof HTMLVideoElement) player.play()
    else player.click()
    // A busy loop, because a timer would free the thread for messages during these 500 ms.
    for (const end = Date.now() + 500; Date.now() < end;);
  }
  await Promise.all([television.evaluate(startAndBlock), page.getByRole('button', { name: 'Radio' }).evaluate(startAndBlock)])
  // Only now do the players hear of each other, and one of them stops.
  await page.waitForTimeout(500)
  // Either player may win, but 'radio,lake-dawn' and silence both fail the pattern.
  await expect.poll(() => playingSounds(page)).toMatch(/^(radio|lake-dawn)$/)
})
