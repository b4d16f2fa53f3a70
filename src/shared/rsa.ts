import { JSEncrypt } from 'jsencrypt'

/** Encrypts a text by a public key, which is PEM or bare Base64. Returns Base64, or '' if the key is invalid. */
export function encryptRsa(text: string, key: string): string {
  // Without a key the library would encrypt by a new one, so that nobody could decrypt the text.
  if (!key) return ''
  const cipher = new JSEncrypt()
  cipher.setPublicKey(key)
  return cipher.encrypt(text) || ''
}
