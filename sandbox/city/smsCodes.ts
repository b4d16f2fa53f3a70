const minute = 60_000

interface Sent {
  times: number[]
  until: number
  /** A reset of the password may follow. */
  accepted?: boolean
}

export type CodeFault = 'wrong' | 'late'

/** Text messages with a code. The sandbox sends none: the code is always the same. */
export class SmsCodes {
  private sent = new Map<string, Sent>()

  /** False: too many for one number within a minute. */
  send(mobile: string): boolean {
    const times = (this.sent.get(mobile)?.times ?? []).filter(time => time > Date.now() - minute)
    if (times.length >= 3) return false
    this.sent.set(mobile, { times: [...times, Date.now()], until: Date.now() + 5 * minute })
    return true
  }

  fault(mobile: string, code: string): CodeFault | undefined {
    const sent = this.sent.get(mobile)
    if (!sent || code !== '202612') return 'wrong'
    if (sent.until < Date.now()) return 'late'
  }

  accept(mobile: string) {
    this.sent.get(mobile)!.accepted = true
  }

  /** Whether a code was accepted for this number not long ago. */
  accepted(mobile: string) {
    const sent = this.sent.get(mobile)
    return !!sent?.accepted && sent.until >= Date.now()
  }

  /** A code serves once, and not for long. */
  end(mobile: string) {
    const sent = this.sent.get(mobile)
    if (sent) sent.until = 0
  }
}
