const BLOCK = 16

/** AES-CBC over whole blocks, which zeros fill up, in upper-case hexadecimal. Key and vector are 16 characters each. */
export async function encryptAes(text: string, { key, vector }: { key: string; vector: string }) {
  const bytes = (text: string) => new TextEncoder().encode(text)
  const clear = bytes(text)
  const whole = new Uint8Array(Math.ceil(clear.length / BLOCK) * BLOCK)
  whole.set(clear)
  const secret = await crypto.subtle.importKey('raw', bytes(key), 'AES-CBC', false, ['encrypt'])
  const sealed = await crypto.subtle.encrypt({ name: 'AES-CBC', iv: bytes(vector) }, secret, whole)
  // The browser adds a block of its own.
  return Array.from(new Uint8Array(sealed, 0, whole.length), byte => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()
}
