import { doubtOf, listOf } from '@/api/answers'
import { hybrid } from '@/api/requests'
import type { ForumPost } from '@/areas/forum/records'

/** The resident's latest posts under review, where all new ones stand; nothing when they can't be had. */
const underReview = () =>
  hybrid.get<ForumPost[]>('card/card/getUserCard', { page_cnt: 8, need_deal: 1 }).then(
    posts => listOf(posts).map(({ article_id }) => String(article_id)),
    () => undefined,
  )

/** Publishes a post once: one whose answer gets lost is looked for, at once and before it is sent again. */
export function usePublishing() {
  let before: string[] | undefined
  let inDoubt = ''

  async function isOut() {
    const now = await underReview()
    return !!before && !!now?.some(id => !before!.includes(id))
  }

  return async (text: string, send: () => Promise<unknown>) => {
    if (inDoubt === text && (await isOut())) return
    before = await underReview()
    inDoubt = ''
    await send().catch(async fault => {
      if (!doubtOf(fault)) throw fault
      inDoubt = text
      if (!(await isOut())) throw fault
    })
  }
}
