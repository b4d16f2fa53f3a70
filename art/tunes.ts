import { Mp3Encoder } from '@breezystack/lamejs'

const RATE = 22_050
const BEAT = 0.16

/**
 * Rings when the office calls a care worker. Notes by beat, in semitones from the A of a tuning fork; a small marimba plays them.
 */
const ring = { length: 22, notes: { 0: 3, 1: 7, 2: 10, 3: 15, 5: 12, 6: 10, 8: 3, 9: 7, 10: 10, 11: 17, 13: 15 } }

function play({ length, notes }: { length: number; notes: Record<number, number> }) {
  const levels = new Int16Array(length * BEAT * RATE)
  for (const [beat, note] of Object.entries(notes)) {
    const start = Math.floor(Number(beat) * BEAT * RATE)
    const turn = (2 * Math.PI * 440 * 2 ** (note / 12)) / RATE
    for (let at = 0; start + at < levels.length; at++) {
      const time = at / RATE
      const wood = Math.sin(turn * at) * Math.exp(-7 * time) + 0.3 * Math.sin(4 * turn * at) * Math.exp(-25 * time)
      levels[start + at] += 15_000 * wood * Math.min(1, time * 400)
    }
  }
  const encoder = new Mp3Encoder(1, RATE, 32)
  return Buffer.concat([encoder.encodeBuffer(levels), encoder.flush()].map(part => Buffer.from(part)))
}

/** By the path of their file. */
export const tunes = { 'static/audio/conversation.mp3': play(ring) }
