import { generateKeyPairSync } from 'node:crypto'

let keys: { publicKey: string; privateKey: string } | undefined

/** What a wallet's passwords are sealed with. */
export function publicKey(): string {
  keys ??= generateKeyPairSync('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  })
  return keys.publicKey.replace(/-----.*?-----|\n/g, '')
}
