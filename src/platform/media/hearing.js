/* global AudioWorkletProcessor, registerProcessor */
/**
 * Runs beside the page, as it stands here, so that nothing goes unheard while the page is busy: hands over a few hundredths of a
 * second at a time.
 */

const PIECE = 2048

class Hearing extends AudioWorkletProcessor {
  piece = new Int16Array(PIECE)
  filled = 0

  process([[levels = []]]) {
    for (const level of levels) {
      this.piece[this.filled++] = Math.max(-1, Math.min(1, level)) * 0x7fff
      if (this.filled < PIECE) continue
      this.port.postMessage(this.piece)
      this.filled = 0
    }
    return true
  }
}
registerProcessor('hearing', Hearing)
