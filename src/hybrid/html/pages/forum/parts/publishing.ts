import { doubtOf, listOf } from '@/api/answers'
import { hybrid } from '@/api/requests'
import { dropToken, RequestFailure } from '@/api/server'
import type { ForumPost } from '@/areas/forum/records'
import { toast } from '@/platform/dialogs'
import { fire } from '@/platform/events'

const isSignedOut = (fault: unknown) => fault instanceof RequestFailure && fault.cause !== undefined

/** The resident's posts under review, where all new ones stand; nothing when they can't be had. */
async function underReview() {
  const asked = hybrid.get<ForumPost[]>('card/card/getUserCard', { page_cnt: 100, need_deal: 1 })
  const posts = await asked.catch(fault => {
    if (isSignedOut(fault)) throw fault
    return undefined
  })
  return posts && listOf(posts).map(({ article_id }) => String(article_id))
}

/** Publishes a post once: one whose answer gets lost is looked for, at once and before it is sent again. */
export function usePublishing() {
  let before: string[] | undefined
  let inDoubt = ''
  // Sign-in leads to the start of the app, so whoever needs it is led there before the work.
  underReview().catch(() => {})
  const isOut = (now?: string[]) => !!before && !!now?.some(id => !before!.includes(id))

  async function publish(text: string, send: () => Promise<unknown>) {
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

  /** The forum shows the post; whoever is led to sign-in hears why. */
  return async (...post: Parameters<typeof publish>) => {
    await publish(...post).catch(fault => {
      if (isSignedOut(fault)) {
        dropToken()
        toast(String(fault.cause) || 'token失效，请重新登录')
      }
      throw fault
    })
    fire('hot.html', 'pageRefresh')
  }
}
