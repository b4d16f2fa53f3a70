const MINUTE = 60_000

interface SentCode {
  /** When codes were sent to this number. */
  times: number[]
  /** When the code expires. */
  until: number
  /** The code has been entered correctly. Resetting the password of the account or of the wallet needs this. */
  accepted?: boolean
}

export type CodeFault = 'wrong' | 'late'

/** Codes that residents would get by text message. In the sandbox none is sent, and the code is always the same. */
export class SmsCodes {
  private sent = new Map<string, SentCode>()

  /** Returns false if too many codes were requested for this number within a minute. */
  send(mobile: string): boolean {
    const times = (this.sent.get(mobile)?.times ?? []).filter(time => time > Date.now() - MINUTE)
    if (times.length >= 3) return false
    this.sent.set(mobile, { times: [...times, Date.now()], until: Date.now() + 5 * MINUTE })
    return true
  }

  /** Returns what is wrong with the code, if anything. */
  fault(mobile: string, code: string): CodeFault | undefined {
    const sent = this.sent.get(mobile)
    if (!sent || code !== '202612') return 'wrong'
    if (sent.until < Date.now()) return 'late'
  }

  accept(mobile: string) {
    this.sent.get(mobile)!.accepted = true
  }

  /** Whether the right code for this number was entered recently. */
  accepted(mobile: string) {
    const sent = this.sent.get(mobile)
    return !!sent?.accepted && sent.until >= Date.now()
  }

  /** Lets the last code for this number expire. */
  end(mobile: string) {
    const sent = this.sent.get(mobile)
    if (sent) sent.until = 0
  }
}
