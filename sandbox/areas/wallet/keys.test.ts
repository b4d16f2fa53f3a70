/*
 * Checks that a password encrypted with the public key, bare or as PEM, survives decryption, and
 * that an unusable key leads to an empty text.
 */
import { expect, test } from 'vitest'
import { encryptRsa } from '@/shared/rsa'
import { decrypt, publicKey } from './keys'

const key = publicKey()

test.each([
  ['plain', key, '135790'],
  ['PEM', `-----BEGIN PUBLIC KEY-----\n${key}\n-----END PUBLIC KEY-----`, '135790'],
  ['missing', '', ''],
  ['unreadable', 'undefined', ''],
])('a password that was encrypted with a %s key is decrypted, or empty', (_, keyText, password) => {
  expect(decrypt(encryptRsa('135790', keyText))).toBe(password)
})
