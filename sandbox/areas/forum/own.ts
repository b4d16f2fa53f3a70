/*
 * Serves the app's lists of a resident's own posts, comments and favourites, and lets them delete
 * or collect posts. Each list is filtered from the shared `posts` on request, then cut by
 * `pageAfter`, whose answer carries the time from which the next request continues.
 */
import type { ForumPost, UserComment } from '@/areas/forum/records'
import { done, refused, signedIn, type Call, type Endpoints } from '../../city/frame'
import { commentsOf, findPost, posts, removePost, IN_REVIEW, type Post } from './posts'

/** Endpoints for a resident's own posts, comments and favourites in the forum. */

const summaryOf = ({ id, content, picture, status, time }: Post): ForumPost => ({
  article_id: id,
  title: content,
  path: picture,
  status,
  update_time: time.slice(0, 16),
})

/** The page that follows the row with that `update_time`, and the time of the page's last row. */
function pageAfter<R extends { time: string }>(all: R[], { update_time, page_cnt }: Call['fields'], show: (row: R) => object) {
  // Continues after the last row with that time, so rows sharing it aren't repeated. If no row has
  // it, -1 + 1 gives 0 and the list starts over.
  const start = update_time ? all.findLastIndex(({ time }) => time === update_time) + 1 : 0
  const rows = all.slice(start, start + Number(page_cnt))
  // The cursor is the full `time`, while the rows show it cut to 16 characters; only the full one
  // matches in the next request. An empty page has no cursor.
  return done(rows.map(show), { update_time: rows.at(-1)?.time })
}

export const ownEndpoints: Endpoints = {
  'card/card/getUserCard': signedIn(['page_cnt', 'need_deal'], ({ resident, fields }) => {
    const inReview = fields.need_deal === '1'
    // '1' selects posts in review; any other value selects those already decided.
    const own = posts.filter(({ by, status }) => by === resident.number && (status === IN_REVIEW) === inReview)
    return pageAfter(own, fields, summaryOf)
  }),
  'card/card/getUserComment': signedIn(['page_cnt'], ({ resident, fields }) => {
    const comments = commentsOf(resident)
    // The order of the spread counts: the comment's text and time replace those of the post, while
    // `article_id`, `title` and `path` still lead to the post.
    const show = ({ content, time, post }: (typeof comments)[number]): UserComment => ({
      ...summaryOf(post),
      content,
      update_time: time,
    })
    return pageAfter(comments, fields, show)
  }),
  'card/card/getUserCollect': signedIn(['page_cnt'], ({ resident, fields }) => {
    // Rows keep the order of `posts`, not the order in which they were collected.
    const collected = posts.filter(({ id }) => resident.collectedPosts.has(id))
    return pageAfter(collected, fields, summaryOf)
  }),
  'h5/Card/cardDel': signedIn(['id'], ({ resident, fields }) => {
    const post = findPost(fields.id)
    // Also covers a missing post, whose `by` is undefined. Somebody else's post gets the same
    // refusal as one that doesn't exist.
    if (post?.by !== resident.number) return refused('没有找到这条帖子')
    removePost(post)
    return done()
  }),
  'h5/Card/collect': signedIn(['aid', 'status'], ({ resident, fields }) => {
    const post = findPost(fields.aid)
    if (!post) return refused('帖子已被作者删除')
    // Sets the state rather than toggling it, so a repeated request changes nothing.
    resident.collectedPosts[fields.status === '1' ? 'add' : 'delete'](post.id)
    return done()
  }),
}
