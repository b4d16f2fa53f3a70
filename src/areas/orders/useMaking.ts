import { doubtOf } from '@/api/answers'
import type { Id } from '@/api/records'
import { tellUnsure } from '@/components/tellUnsure'

/** What went unanswered, with the entries that its list had held before. */
const unanswered = new Map<unknown, Promise<Id[]>>()

interface Making {
  what: '下单' | '报名'
  /** Tells the entries apart that the resident's list holds now. */
  list(): Promise<Id[]>
  /** Leads to the new entry. */
  show(made: Id): unknown
  /** A page that is opened again with the same `content` knows what went unanswered before. */
  content?: string
}

/**
 * Makes an order or a sign-up once. Where the answer gets lost, the list says whether there is one: at once, and before the next
 * try. Until the list has it, the form stays.
 */
export function useMaking({ what, list, show, content }: Making) {
  const key = content ?? {}
  /** Who is refused a list has none yet. */
  const read = () =>
    list().catch((fault): Id[] => {
      if (doubtOf(fault)) throw fault
      return []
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
      if (!doubtOf(fault)) throw fault
      unanswered.set(key, before)
      const made = await lookUp().catch(() => {})
      if (made) return made
      throw fault
    }
  }
}
