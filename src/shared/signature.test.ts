/*
 * Checks `md5` against Node's own hash, and the tokens built from path, day and secret.
 */
import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import { md5 } from './md5'
import { chargeToken, mainToken } from './signature'

const hash = (text: string) => createHash('md5').update(text).digest('hex')
const secret = 'abcdefgh!ijklmnop2qrstuvwx3yz(4)5'

// Padding needs nine more bytes, so 55 fit into one block of 64 and 56 need a second. Lengths up
// to 130 cross such an edge twice.
test('md5 agrees with the standard at every length around a block', () => {
  for (let length = 0; length <= 130; length++) {
    const sample = 'Signed, 2024/03/07! '.repeat(7).slice(0, length)
    expect(md5(sample)).toBe(hash(sample))
  }
})

// The day is taken in UTC+8: 23:30 UTC is already 07:30 on the next day.
test.each([
  ['2024-03-07T04:00:00Z', '2024/03/07'],
  ['2024-03-06T23:30:00Z', '2024/03/07'],
  ['2024-12-31T16:00:00Z', '2025/01/01'],
])('a request of %s is signed for %s', (moment, day) => {
  const now = new Date(moment)
  expect(mainToken('personal/user_profile/getselfprofile', secret, now)).toBe(hash(`personalgetselfprofile${day}${secret}`))
  expect(chargeToken('wallet/getTradeInfo', secret, now)).toBe(hash(`walletgettradeinfo${day}${secret}`))
})

// The split gives '', "my", "Wallet" and "getWallet", so the first part is empty and the third
// goes in as "wallet".
test('a leading "/" counts as an empty first segment', () => {
  const now = new Date('2024-03-07T04:00:00Z')
  expect(mainToken('/my/Wallet/getWallet', secret, now)).toBe(hash(`wallet2024/03/07${secret}`))
})

test('a path too short cannot be signed', () => {
  expect(() => mainToken('my/wallet', secret)).toThrow()
  expect(() => chargeToken('wallet', secret)).toThrow()
})
