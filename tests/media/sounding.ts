import type { Frame, Page } from '@playwright/test'
import { expect } from '../city'

/** File names, without their endings, of everything that plays in the page and its frames, joined by ",". */
export const playingSounds = async (page: Page) => {
  const players = (frame: Frame) =>
    frame
      .$$eval('audio, video', all =>
        (all as HTMLMediaElement[])
          .filter(player => !player.paused)
          .map(player => player.currentSrc.match(/([\w-]+)\.\w+(#\d+)?$/)?.[1]),
      )
      // The frame was removed meanwhile.
      .catch(fault => (frame.isDetached() ? [] : Promise.reject(fault)))
  return (await Promise.all(page.frames().map(players))).flat().join()
}

/** Waits until exactly these sounds can be heard; '' for silence. */
export const expectSound = (page: Page, name: string) => expect.poll(() => playingSounds(page)).toBe(name)
