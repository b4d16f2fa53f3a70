import { JSEncrypt } from 'jsencrypt'

/** The text as only the key's owner can read it, in Base64; '' where the key, PEM or bare Base64, is none. */
export function encryptRsa(text: string, key: string): string {
  // Without a key the library would make one of its own, which nobody could read.
  if (!key) return ''
  const cipher = new JSEncrypt()
  cipher.setPublicKey(key)
  return cipher.encrypt(text) || ''
}
