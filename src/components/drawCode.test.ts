/*
 * Draws a code, renders it to a PNG and has ZXing read it back, so text and format are checked as
 * a scanner sees them.
 */
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { Resvg } from '@resvg/resvg-js'
import { expect, test } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { drawCode } from './drawCode'

const reader = fileURLToPath(import.meta.resolve('zxing-wasm/reader/zxing_reader.wasm'))
// Passes the module's bytes from disk, before the first read needs them.
prepareZXingModule({ overrides: { wasmBinary: readFileSync(reader).buffer as ArrayBuffer } })

test.each([
  ['qr', '澄湾茶舍 8801-2026', 'QRCode'],
  ['bar', 'QS-20261225-07', 'Code128'],
] as const)('a scanner reads a drawn %s code', async (kind, text, format) => {
  const { path, width, height } = await drawCode(text, kind)
  // A QR code gets 4 units of white on every side, matching `translate(4 4)`; bars are stretched
  // 50-fold in height.
  const size = kind === 'qr' ? [width + 8, height + 8] : [width + 20, 60]
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${size[0]}" height="${size[1]}">
    <path d="M0 0h999v999H0z" fill="#fff"/><path transform="translate(4 4) scale(1 ${kind === 'qr' ? 1 : 50})" d="${path}"/></svg>`
  const picture = new Resvg(svg, { fitTo: { mode: 'zoom', value: 4 } }).render().asPng()
  // Without any result `found` is undefined and the match below fails.
  const [found] = await readBarcodes(new Blob([new Uint8Array(picture)]))
  expect(found).toMatchObject({ text, format })
})
