import type { Page } from '@playwright/test'
import { Resvg } from '@resvg/resvg-js'
import { writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { encode } from 'uqr'
import config from '../playwright.config'
import { tap } from './city'

const WIDTH = 640
const HEIGHT = 480

/** A greyscale picture of a QR code. */
function shades(text: string) {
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

/** A video of this one picture. The browser's fake camera repeats it. */
function film(text: string) {
  const path = `${tmpdir()}/camera-${process.env.PORT}-${Buffer.from(text).toString('hex').slice(-40)}.y4m`
  const colours = Buffer.alloc((WIDTH * HEIGHT) / 2, 128)
  const head = Buffer.from(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420jpeg\nFRAME\n`)
  writeFileSync(path, Buffer.concat([head, shades(text), colours]))
  return path
}

/** For `test.use`: the camera sees this code. Camera and position are allowed. */
export function cameraSees(text: string) {
  const { launchOptions } = config.use!
  const camera = ['--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${film(text)}`]
  return {
    permissions: ['camera', 'geolocation'],
    launchOptions: { ...launchOptions, args: [...launchOptions!.args!, ...camera] },
  }
}

/** Chooses a drawing from the album, as a photo. */
export async function chooseCode(page: Page, svg: string) {
  const album = page.waitForEvent('filechooser')
  await tap(page, '相册')
  const buffer = new Resvg(svg, { fitTo: { mode: 'width', value: 400 } }).render().asPng()
  await (await album).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
}
