import type { Page } from '@playwright/test'
import { Resvg } from '@resvg/resvg-js'
import { writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { encode } from 'uqr'
import config from '../playwright.config'
import { tap } from './city'

const WIDTH = 640
const HEIGHT = 480

/** The brightness of each pixel in a picture of a QR code. */
function drawCode(text: string) {
  const { data } = encode(text, { border: 4 })
  const size = Math.floor(HEIGHT / data.length)
  const picture = Buffer.alloc(WIDTH * HEIGHT, 128)
  for (const [y, row] of data.entries())
    for (const [x, dark] of row.entries())
      for (let line = 0; line < size; line++) {
        const start = (y * size + line) * WIDTH + x * size
        picture.fill(dark ? 0 : 255, start, start + size)
      }
  return picture
}

/** Writes a video that shows a QR code, and returns its path. The browser's fake camera repeats the video. */
function writeVideo(text: string) {
  const path = `${tmpdir()}/camera-${process.env.PORT}-${Buffer.from(text).toString('hex').slice(-40)}.y4m`
  const colour = Buffer.alloc((WIDTH * HEIGHT) / 2, 128)
  const header = Buffer.from(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420jpeg\nFRAME\n`)
  writeFileSync(path, Buffer.concat([header, drawCode(text), colour]))
  return path
}

/** Options for `test.use`: the camera shows this QR code, and the app may use camera and position. */
export function cameraSees(text: string) {
  const { launchOptions } = config.use!
  const camera = ['--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${writeVideo(text)}`]
  return {
    permissions: ['camera', 'geolocation'],
    launchOptions: { ...launchOptions, args: [...launchOptions!.args!, ...camera] },
  }
}

/** Chooses a picture from the album in the scanner. */
export async function chooseCode(page: Page, svg: string) {
  const album = page.waitForEvent('filechooser')
  await tap(page, '相册')
  const buffer = new Resvg(svg, { fitTo: { mode: 'width', value: 400 } }).render().asPng()
  await (await album).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
}
