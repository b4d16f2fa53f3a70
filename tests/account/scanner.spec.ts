import { writeFileSync } from 'node:fs'
import { encode } from 'uqr'
import config from '../../playwright.config'
import { enter, expect, follow, framed, test, titled } from '../city'

/** What the camera sees: a code in the middle of a grey picture, as one frame of a film. */
function film(text: string, path: string) {
  const [width, height, size] = [640, 480, 8]
  const { data } = encode(text, { ecc: 'M', border: 4 })
  const edge = Math.floor((height - data.length * size) / 2)
  const light = Buffer.alloc(width * height, 128)
  data.forEach((row, y) =>
    row.forEach((dark, x) => {
      for (let line = 0; line < size; line++) {
        const start = (edge + y * size + line) * width + edge + x * size
        light.fill(dark ? 0 : 255, start, start + size)
      }
    }),
  )
  const colour = Buffer.alloc((width * height) / 2, 128)
  const head = `YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`
  writeFileSync(path, Buffer.concat([Buffer.from(head), light, colour]))
  return path
}

const { launchOptions } = config.use!
const seen = film(`扫码看茶舍：http://outside.localhost:${process.env.PORT}/shop/index.html`, `/tmp/code-${process.env.PORT}.y4m`)
test.use({
  permissions: ['camera'],
  launchOptions: {
    ...launchOptions,
    args: [...launchOptions!.args!, '--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${seen}`],
  },
})

test('the camera reads a code and shows the web page that it names', async ({ page }) => {
  await enter(page)
  await follow(page, 'pages/address_list/scan_qr.html')
  await titled(page, '扫描结果')
  await expect(framed(page).getByText('桂花红茶礼盒')).toBeVisible()
})
