import { doubtOf, listOf } from '@/api/answers'
import { hybrid } from '@/api/requests'
import type { ForumPost } from '@/areas/forum/records'

/** The resident's posts under review, where all new ones stand; nothing when they can't be had. */
const underReview = () =>
  hybrid.get<ForumPost[]>('card/card/getUserCard', { page_cnt: 100, need_deal: 1 }).then(
    posts => listOf(posts).map(({ article_id }) => String(article_id)),
    () => undefined,
  )

/** Publishes a post once: one whose answer gets lost is looked for, at once and before it is sent again. */
export function usePublishing() {
  let before: string[] | undefined
  let inDoubt = ''
  const isOut = (now?: string[]) => !!before && !!now?.some(id => !before!.includes(id))

  return async (text: string, send: () => Promise<unknown>) => {
    const now = await underReview()
    if (inDoubt === text && isOut(now)) return
    before = now ?? before
    inDoubt = ''
    await send().catch(async fault => {
      if (!doubtOf(fault)) throw fault
      inDoubt = text
      if (!isOut(await underReview())) throw fault
    })
  }
}
