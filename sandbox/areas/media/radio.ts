import { readFileSync } from 'node:fs'
import { Readable } from 'node:stream'
import { setTimeout } from 'node:timers/promises'

const tunes = ['lute', 'bells', 'rain'].map(name => new URL(`city/platform/static/sounds/${name}.mp3`, import.meta.url))
const programme = Buffer.concat(tunes.map(tune => readFileSync(tune)))

/** 40 frames of the tunes, and how long they sound. */
const PIECE = 40 * 96
const TIME = 960
/** Browsers play only what has filled a block of this size: nought between two frames is no sound. */
const BLOCK = 32768

const listeners = new Set<Readable>()

/** The city radio: its tunes go round for as long as somebody listens. */
export function radio() {
  const listener = Readable.from(onAir())
  listeners.add(listener.on('close', () => listeners.delete(listener)))
  return listener
}

async function* onAir() {
  for (let piece = 0; ; piece++) {
    const start = (piece * PIECE) % (programme.length - PIECE)
    yield Buffer.concat([programme.subarray(start, start + PIECE)], BLOCK)
    // Listeners have some in hand.
    if (piece > 3) await setTimeout(TIME)
  }
}

/** As when a train enters a tunnel: who listens has to tune in again. */
export const breakOff = () => listeners.forEach(listener => listener.destroy(new Error('The radio broke off')))
