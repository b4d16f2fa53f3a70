import { ifAnswered, ifAvailable, unansweredText } from '@/api/answers'
import type { Id } from '@/api/records'
import { askUnsure, tellUnsure } from '@/components/tellUnsure'
import { rememberFront } from '@/platform/pages'
import { read } from '@/platform/storage'

/** For each request whose answer was lost: the ids of the orders or sign-ups that there were before; `undefined` if unknown. */
const unanswered = new Map<string, Id[] | undefined>()

interface GuardOptions {
  what: '下单' | '报名'
  /** Loads the ids of the resident's orders or sign-ups. */
  loadIds(): Promise<Id[]>
  /** Opens the new order or sign-up. */
  showEntry(id: Id): unknown
  /** The form's content as a text. It identifies an unanswered request after the page was closed and opened again. */
  content: string
}

/**
 * Prevents duplicate orders and sign-ups: the returned function runs their request. If an answer is lost, the resident's list
 * shows whether there is a new entry. The list is read at once, and again before the next try. As long as it has no new entry,
 * the form stays open. A first try goes on without the list, and a second one if the resident wants that.
 */
export function useDuplicateGuard({ what, loadIds, showEntry, content }: GuardOptions) {
  const key = `${read('jk_user_id')} ${content}`
  let firstIds = loadIds()
  firstIds.catch(() => {})
  const loadFirstIds = () => (firstIds = firstIds.catch(loadIds))

  function showNew(earlierIds: Id[], ids: Id[]) {
    const newId = ids.find(id => !earlierIds.includes(id))
    if (newId === undefined) return
    unanswered.delete(key)
    return async () => {
      await tellUnsure('没有收到答复。', what)
      await showEntry(newId)
    }
  }

  return async (send: () => Promise<() => unknown>) => {
    const isInFront = rememberFront()
    const isRetry = unanswered.has(key)
    const ids = await (isRetry ? ifAnswered(loadIds()) : ifAvailable(loadFirstIds()))
    const idsBefore = unanswered.get(key) ?? ids
    if (isRetry) {
      const showEarlier = ids && showNew(idsBefore!, ids)
      if (showEarlier) return showEarlier
      const isSure = ids && unanswered.get(key)
      if (!isSure && !(isInFront() && (await askUnsure(what)))) return
    }
    try {
      const next = await send()
      unanswered.delete(key)
      // Its entry would pass for theirs.
      for (const other of unanswered.keys()) unanswered.set(other, undefined)
      return next
    } catch (fault) {
      if (!unansweredText(fault)) throw fault
      unanswered.set(key, idsBefore)
      const showSent = idsBefore && showNew(idsBefore, await loadIds().catch(() => []))
      if (showSent) return showSent
      throw fault
    }
  }
}
