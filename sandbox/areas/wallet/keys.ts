import { generateKeyPairSync } from 'node:crypto'
import { createRequire } from 'node:module'
import type { JSEncrypt } from 'jsencrypt'

// Node.js itself no longer decrypts what the app sends, and can't import the library that does.
const Cipher: typeof JSEncrypt = createRequire(import.meta.url)('jsencrypt')

let keys: { publicKey: string; privateKey: string } | undefined

const made = () =>
  (keys ??= generateKeyPairSync('rsa', {
    // Short, so that the sandbox starts and answers at once; it has nothing to hide.
    modulusLength: 1024,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  }))

/** What a wallet's passwords are sealed with. */
export const publicKey = () => made().publicKey.replace(/-----.*?-----|\n/g, '')

/** The password that the app has sealed; '' for what is none. */
export function unsealed(text = '') {
  const cipher = new Cipher()
  cipher.setPrivateKey(made().privateKey)
  return cipher.decrypt(text) || ''
}
