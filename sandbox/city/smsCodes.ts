const minute = 60_000

interface Sent {
  times: number[]
  until: number
  /** The code has been entered correctly, which allows resetting the password. */
  accepted?: boolean
}

export type CodeFault = 'wrong' | 'late'

/** Codes by text message. None is sent: the code is always the same. */
export class SmsCodes {
  private sent = new Map<string, Sent>()

  /** `false`: too many codes for this number within a minute. */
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

  /** Whether the number was verified recently. */
  accepted(mobile: string) {
    const sent = this.sent.get(mobile)
    return !!sent?.accepted && sent.until >= Date.now()
  }

  /** Codes are valid once, for a short time. */
  end(mobile: string) {
    const sent = this.sent.get(mobile)
    if (sent) sent.until = 0
  }
}
