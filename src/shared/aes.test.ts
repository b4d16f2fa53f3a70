/*
 * Checks the zero padding by fixed results: 16 bytes stay one block, while the Chinese text's 21
 * UTF-8 bytes fill two.
 */
import { expect, test } from 'vitest'
import { encryptAes } from './aes'

test.each([
  ['', ''],
  ['135790', 'AC2C8C45A765C983F21347789610B207'],
  ['0123456789ABCDEF', '98C4470C5442F68A3423D8AF2DDD1A50'],
  ['密码123456789012345', '7B6978E7567FCA4C8B349F11771E7E9FC7711A8487701CE6D9B445C59BF4E914'],
])('"%s" is encrypted in whole blocks', async (text, encrypted) => {
  expect(await encryptAes(text, { key: '3C8E17B0D2A64F95', vector: 'E0A7C35B91F2D846' })).toBe(encrypted)
})
