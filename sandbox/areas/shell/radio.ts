const rate = 8000
const tune = [0, 4, 7, 12, 9, 7, 4, 2, 0, 4, 7, 9, 7, 4, 2, 0]
const seconds = tune.length / 2

/** The city radio: a quiet tune of bells, as a sound file. */
export function radio(): Buffer {
  const header = Buffer.alloc(44)
  const size = rate * seconds
  header.write('RIFF')
  header.writeUInt32LE(36 + size, 4)
  header.write('WAVEfmt ', 8)
  header.writeUInt32LE(16, 16)
  header.writeUInt16LE(1, 20)
  header.writeUInt16LE(1, 22)
  header.writeUInt32LE(rate, 24)
  header.writeUInt32LE(rate, 28)
  header.writeUInt16LE(1, 32)
  header.writeUInt16LE(8, 34)
  header.write('data', 36)
  header.writeUInt32LE(size, 40)
  return Buffer.concat([header, Buffer.from(Array.from({ length: size }, (_, sample) => bell(sample / rate)))])
}

/** Each note lasts half a second and fades. */
function bell(time: number) {
  const note = tune[Math.floor(time * 2)]
  const since = time % 0.5
  return 128 + 60 * Math.exp(-6 * since) * Math.sin(2 * Math.PI * 392 * 2 ** (note / 12) * since)
}
