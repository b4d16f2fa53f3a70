import { readFileSync } from 'node:fs'
import { Readable } from 'node:stream'
import { setTimeout } from 'node:timers/promises'

const tunes = ['lute', 'bells', 'rain'].map(name => new URL(`city/platform/static/sounds/${name}.mp3`, import.meta.url))
const programme = Buffer.concat(tunes.map(tune => readFileSync(tune)))

/** Size in bytes of 40 audio frames, and their duration in ms. */
const PIECE_SIZE = 40 * 96
const PIECE_TIME = 960
/** Browsers buffer blocks of this size before they play. Zeros after each piece fill its block up, and make no sound. */
const BLOCK = 32768

const listeners = new Set<Readable>()

/** The city's radio: an endless stream that repeats its tunes. */
export function radio() {
  const listener = Readable.from(onAir())
  listeners.add(listener.on('close', () => listeners.delete(listener)))
  return listener
}

async function* onAir() {
  for (let piece = 0; ; piece++) {
    const start = (piece * PIECE_SIZE) % (programme.length - PIECE_SIZE)
    yield Buffer.concat([programme.subarray(start, start + PIECE_SIZE)], BLOCK)
    // The first pieces are sent at once, to fill the listener's buffer.
    if (piece > 3) await setTimeout(PIECE_TIME)
  }
}

/** Cuts all listeners off. They have to reconnect. */
export const breakOff = () => listeners.forEach(listener => listener.destroy(new Error('The radio broke off')))
