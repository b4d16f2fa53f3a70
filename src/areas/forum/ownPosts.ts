import { listOf, unlessDone } from '@/api/answers'
import { hybrid } from '@/api/requests'
import { fire } from '@/platform/events'
import type { ForumPost } from './records'

const LATEST = 100

/** The resident's latest posts, reviewed or not. */
export async function getOwnPosts() {
  /** `need_deal`: 1 for posts under review, 0 for reviewed ones. */
  const getPosts = (need_deal: 0 | 1) => hybrid.get<ForumPost[]>('card/card/getUserCard', { page_cnt: LATEST, need_deal })
  return (await Promise.all([getPosts(1), getPosts(0)])).flatMap(listOf)
}

/** Tells the forum's list of posts to reload. */
export const reloadForum = () => fire('hot.html', 'pageRefresh')

/** Also succeeds if another phone has already deleted the post. */
export async function deletePost({ article_id }: ForumPost) {
  async function isGone() {
    const posts = await getOwnPosts()
    // A full page proves nothing: the post may be on the next one.
    return posts.length < LATEST && !posts.some(post => String(post.article_id) === String(article_id))
  }
  await hybrid.get('h5/Card/cardDel', { id: article_id }, { instead: '删除失败' }).catch(unlessDone(isGone))
  reloadForum()
}
