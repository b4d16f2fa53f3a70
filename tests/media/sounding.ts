import type { Frame, Page } from '@playwright/test'
import { expect } from '../city'

/** What sounds in the page and in its frames, by the names of the files. */
export const sounding = async (page: Page) => {
  const players = (frame: Frame) =>
    frame
      .$$eval('audio, video', all =>
        (all as HTMLMediaElement[])
          .filter(player => !player.paused)
          .map(player => player.currentSrc.match(/([\w-]+)\.\w+(#\d+)?$/)?.[1]),
      )
      // Gone meanwhile, and its sound with it.
      .catch(fault => (frame.isDetached() ? [] : Promise.reject(fault)))
  return (await Promise.all(page.frames().map(players))).flat().join()
}

export const sound = (page: Page, name: string) => expect.poll(() => sounding(page)).toBe(name)
