/* global AudioWorkletProcessor, registerProcessor */
/**
 * The recorder's audio worklet. It runs in a thread of its own, so no sound is lost while the page is busy. The build copies this
 * file unchanged.
 */

/** The number of samples in a message. */
const PIECE = 2048

class Hearing extends AudioWorkletProcessor {
  piece = new Int16Array(PIECE)
  filled = 0

  process([[samples = []]]) {
    for (const sample of samples) {
      this.piece[this.filled++] = Math.max(-1, Math.min(1, sample)) * 0x7fff
      if (this.filled < PIECE) continue
      this.port.postMessage(this.piece)
      this.filled = 0
    }
    return true
  }
}
registerProcessor('hearing', Hearing)
