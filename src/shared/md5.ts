const shifts = [7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21]
const sines = Array.from({ length: 64 }, (_, step) => Math.floor(Math.abs(Math.sin(step + 1)) * 2 ** 32))
const wordOrder = Array.from({ length: 64 }, (_, step) => (step * [1, 5, 3, 7][step >> 4] + [0, 1, 5, 0][step >> 4]) % 16)
const mixers = [
  (b: number, c: number, d: number) => (b & c) | (~b & d),
  (b: number, c: number, d: number) => (b & d) | (c & ~d),
  (b: number, c: number, d: number) => b ^ c ^ d,
  (b: number, c: number, d: number) => c ^ (b | ~d),
]

/** MD5 by RFC 1321. The servers require this hash in signatures. Not for secrets, because MD5 is broken. */
export function md5(text: string): string {
  const state = Uint32Array.of(0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476)
  const words = padded(new TextEncoder().encode(text))
  for (let start = 0; start < words.length; start += 16) {
    let [a, b, c, d] = state
    for (let step = 0; step < 64; step++) {
      const round = step >> 4
      const sum = (a + mixers[round](b, c, d) + sines[step] + words[start + wordOrder[step]]) | 0
      const shift = shifts[round * 4 + (step % 4)]
      a = d
      d = c
      c = b
      b = (b + ((sum << shift) | (sum >>> (32 - shift)))) | 0
    }
    ;[a, b, c, d].forEach((value, i) => (state[i] += value))
  }
  return hex(state.buffer)
}

export const hex = (bytes: ArrayBuffer) => Array.from(new Uint8Array(bytes), byte => byte.toString(16).padStart(2, '0')).join('')

/** Fills the last block of 16 words up: after the bytes come a 1 bit, zeros, and the length in bits. */
function padded(bytes: Uint8Array): Uint32Array {
  const words = new Uint32Array((((bytes.length + 8) >> 6) + 1) * 16)
  new Uint8Array(words.buffer).set([...bytes, 0x80])
  words[words.length - 2] = bytes.length * 8
  return words
}
