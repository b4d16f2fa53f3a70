import { expect, test } from 'vitest'
import { encryptRsa } from '@/shared/rsa'
import { publicKey, unsealed } from './keys'

const bare = publicKey()

test.each([
  ['bare', bare, '135790'],
  ['PEM', `-----BEGIN PUBLIC KEY-----\n${bare}\n-----END PUBLIC KEY-----`, '135790'],
  ['missing', '', ''],
  ['unreadable', 'undefined', ''],
])('a password sealed with a key that is %s', (_, key, arrives) => {
  expect(unsealed(encryptRsa('135790', key))).toBe(arrives)
})
