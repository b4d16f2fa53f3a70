const BLOCK = 16

/** Encrypts by AES-CBC, in upper-case hexadecimal. Zeros fill up the last block. Key and vector are 16 characters each. */
export async function encryptAes(text: string, { key, vector }: { key: string; vector: string }) {
  const bytes = (text: string) => new TextEncoder().encode(text)
  const clear = bytes(text)
  const padded = new Uint8Array(Math.ceil(clear.length / BLOCK) * BLOCK)
  padded.set(clear)
  const secret = await crypto.subtle.importKey('raw', bytes(key), 'AES-CBC', false, ['encrypt'])
  const sealed = await crypto.subtle.encrypt({ name: 'AES-CBC', iv: bytes(vector) }, secret, padded)
  // Leaves out the padding that the browser adds.
  return Array.from(new Uint8Array(sealed, 0, padded.length), byte => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()
}
