import { generateKeyPairSync } from 'node:crypto'
import { createRequire } from 'node:module'
import type { JSEncrypt } from 'jsencrypt'

// Node.js itself no longer decrypts the padding that the app uses, and it can't `import` this library.
const Cipher: typeof JSEncrypt = createRequire(import.meta.url)('jsencrypt')

let keys: { publicKey: string; privateKey: string } | undefined

const keyPair = () =>
  (keys ??= generateKeyPairSync('rsa', {
    // A short key is quick to make, and protects only made-up data.
    modulusLength: 1024,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  }))

/** The key that payment passwords and gestures are encrypted with. */
export const publicKey = () => keyPair().publicKey.replace(/-----.*?-----|\n/g, '')

/** Decrypts a payment password or a gesture; '' for invalid input. */
export function decrypt(text = '') {
  const cipher = new Cipher()
  cipher.setPrivateKey(keyPair().privateKey)
  return cipher.decrypt(text) || ''
}
