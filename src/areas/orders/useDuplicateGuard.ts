import { emptyIfRefused, unansweredText } from '@/api/answers'
import type { Id } from '@/api/records'
import { tellUnsure } from '@/components/tellUnsure'

/** For each request whose answer was lost: the ids of the orders or sign-ups that there were before. */
const unanswered = new Map<unknown, Promise<Id[]>>()

interface GuardOptions {
  what: '下单' | '报名'
  /** Loads the ids of the resident's orders or sign-ups. */
  loadIds(): Promise<Id[]>
  /** Opens the new order or sign-up. */
  showEntry(id: Id): unknown
  /** The form's content as a text. It identifies an unanswered request after the page was closed and opened again. */
  content?: string
}

/**
 * Prevents duplicate orders and sign-ups: the returned function runs their request. If an answer is lost, the resident's list
 * shows whether there is a new entry. The list is read at once, and again before the next try. As long as it has no new entry,
 * the form stays open.
 */
export function useDuplicateGuard({ what, loadIds, showEntry, content }: GuardOptions) {
  const key = content ?? {}
  const loadIdsOrNone = () => loadIds().catch(emptyIfRefused)
  let idsBefore = unanswered.get(key) ?? loadIdsOrNone()
  idsBefore.catch(() => {})

  async function findNew() {
    const [earlierIds, ids] = [await idsBefore, await loadIdsOrNone()]
    const newId = ids.find(id => !earlierIds.includes(id))
    if (newId === undefined) return
    unanswered.delete(key)
    return async () => {
      await tellUnsure('没有收到答复。', what)
      await showEntry(newId)
    }
  }

  return async (send: () => Promise<() => unknown>) => {
    const showEarlier = unanswered.has(key) && (await findNew())
    if (showEarlier) return showEarlier
    // If the list couldn't be loaded before, it is loaded now. If that fails too, nothing is sent.
    await (idsBefore = idsBefore.catch(loadIdsOrNone))
    try {
      const next = await send()
      unanswered.delete(key)
      return next
    } catch (fault) {
      if (!unansweredText(fault)) throw fault
      unanswered.set(key, idsBefore)
      const showNew = await findNew().catch(() => {})
      if (showNew) return showNew
      throw fault
    }
  }
}
