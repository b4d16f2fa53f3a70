import { unansweredText, Refusal } from '@/api/answers'
import type { Id } from '@/api/records'
import { tellUnsure } from '@/components/tellUnsure'

/** Requests whose answer was lost, each with the entries that the list had before. */
const unanswered = new Map<unknown, Promise<Id[]>>()

interface Making {
  what: '下单' | '报名'
  /** Identifies the entries that the resident has now. */
  list(): Promise<Id[]>
  /** Opens the new entry. */
  show(made: Id): unknown
  /** Recognises an unanswered request after its page was closed and opened again. */
  content?: string
}

/**
 * Prevents duplicate orders and sign-ups. If an answer is lost, the resident's list shows whether there is a new entry: it is
 * read at once, and again before the next try. As long as there is none, the form stays open.
 */
export function useMaking({ what, list, show, content }: Making) {
  const key = content ?? {}
  /** A refused list counts as empty. */
  const read = () =>
    list().catch((fault): Id[] => {
      if (fault instanceof Refusal && !fault.isUnclear) return []
      throw fault
    })
  let before = unanswered.get(key) ?? read()
  before.catch(() => {})

  async function lookUp() {
    const [earlier, now] = [await before, await read()]
    const made = now.find(entry => !earlier.includes(entry))
    if (made === undefined) return
    unanswered.delete(key)
    return async () => {
      await tellUnsure('没有收到答复。', what)
      await show(made)
    }
  }

  return async (make: () => Promise<() => unknown>) => {
    const found = unanswered.has(key) && (await lookUp())
    if (found) return found
    // Without a network this fails before anything is sent.
    await (before = before.catch(read))
    try {
      const next = await make()
      unanswered.delete(key)
      return next
    } catch (fault) {
      if (!unansweredText(fault)) throw fault
      unanswered.set(key, before)
      const made = await lookUp().catch(() => {})
      if (made) return made
      throw fault
    }
  }
}
