/*
 * Answers requests about comments and likes, and adds a reader's own marks to articles. The
 * remarks module keeps the comments; here they are freed of those under review, cut into pages and
 * rewritten for the resident who asks. Likes of articles and comments share one set per resident.
 * Stored totals are left alone, and the reader's own like is added only when an answer is built.
 */
import type { ArticleDetail, Comment } from '@/areas/news/records'
import type { Area } from '../../city/areas'
import { done, pageOf, refused, signedIn, type Call, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { addRemark, articleOf, findRemark, remarksOn, removeRemark, withoutWaiting, type Remark } from './remarks'

declare module '../../city/residents' {
  interface Resident {
    /** Keys like "article 7100" or "comment 710000012". */
    likes: Set<string>
  }
}

/** A stored comment (`Remark`) as a resident sees it, with its first `previewLength` replies. Replies under review are hidden. */
function commentFor(resident: Resident, remark: Remark, previewLength = 0): Comment {
  const { id, by, nickname, headimgurl, content, likes, time, to } = remark
  // Added to the stored number below: with 12 stored likes, a resident who liked the comment sees
  // 13, and others see 12.
  const isLiked = resident.likes.has(`comment ${id}`) ? 1 : 0
  // Filtered before the preview is cut, so a reply under review neither takes a place in it nor
  // enters the counts.
  const visibleReplies = withoutWaiting(remark.replies)
  // The inner call leaves `previewLength` at 0, so its own preview is empty and the recursion ends
  // after one level.
  const preview = visibleReplies.slice(0, previewLength).map(reply => commentFor(resident, reply))
  return {
    id,
    headimgurl,
    nickname,
    is_me: by === resident.number ? 1 : 0,
    is_liked: isLiked,
    like: likes + isLiked,
    content,
    update_time: time.slice(0, 16),
    update_time_text: time.slice(5, 16),
    comments: visibleReplies.length,
    sec_comments: { count: visibleReplies.length, data: preview },
    rid: to?.id ?? '',
    reply: to && { nickname: to.nickname },
  }
}

/** Adds likes, comments and the reader's own marks to an article. */
export function asReadBy(resident: Resident | undefined, article: ArticleDetail): ArticleDetail {
  const { article_id, likes } = article
  const isLiked = resident?.likes.has(`article ${article_id}`) ? 1 : 0
  // The loose `==` also matches an id held as text with the same id held as a number. `Number`
  // below serves the same end for the lookup of comments.
  const isCollected = resident?.favourites.some(({ id }) => id == article_id) ? 1 : 0
  const count = withoutWaiting(remarksOn(Number(article_id))).length
  return { ...article, likes: likes + isLiked, is_like: isLiked, is_collect: isCollected, comment_list: { count } }
}

/** An endpoint for a comment that must exist. */
const aboutRemark = <F extends string>(needs: F[], answer: (remark: Remark, call: Call<F> & { resident: Resident }) => object) =>
  signedIn(needs, call => {
    // Some requests name the comment `comment_id`, others `cid`. `??` moves on to `cid` only if
    // the first is absent, not if it is empty.
    const remark = findRemark(call.fields.comment_id ?? call.fields.cid)
    return remark ? answer(remark, call) : refused('该评论已删除')
  })

/**
 * `add` is passed as a function so that it runs only after both checks. A text with '刷单' is
 * refused with the code 20024, and nothing is stored.
 */
function acceptComment(text: string, add: () => void) {
  if (!text) return refused('请输入评论内容')
  if (/加微信|代开|刷单/.test(text)) return refused('您的评论含有敏感词，请修改后再提交', 20024)
  add()
  return done()
}

const likeEndpoint = (what: 'article' | 'comment', on: boolean) =>
  signedIn([`${what}_id`], ({ resident, fields }) => {
    // The key must be spelled as `commentFor` and `asReadBy` look it up, such as "article 7100".
    // Being in a set, a second like doesn't count twice, and taking back a missing one does
    // nothing.
    resident.likes[on ? 'add' : 'delete'](`${what} ${fields[`${what}_id`]}`)
    return done()
  })

/**
 * A list of comments previews three replies each, a single comment ten. A new reply is filed under
 * the article of the comment it answers, found by `articleOf`, whatever `article_id` the request
 * names.
 */
export const commentEndpoints: Endpoints = {
  'channal_articles/article/getComment': signedIn(['article_id', 'page', 'pageSize'], ({ resident, fields }) =>
    done(pageOf(withoutWaiting(remarksOn(Number(fields.article_id))), fields).map(remark => commentFor(resident, remark, 3))),
  ),
  'channal_articles/article/getCommentDetail': aboutRemark(['comment_id'], (remark, { resident }) =>
    done(commentFor(resident, remark, 10)),
  ),
  'channal_articles/article/getSecComment': aboutRemark(['comment_id', 'page', 'pageSize'], ({ replies }, { resident, fields }) =>
    done(pageOf(withoutWaiting(replies), fields).map(reply => commentFor(resident, reply))),
  ),
  'channal_articles/article/commentAdd': signedIn(['article_id', 'content'], ({ resident, fields: { article_id, content } }) =>
    acceptComment(content, () => addRemark(resident, content, Number(article_id))),
  ),
  'channal_articles/article/commentSecAdd': aboutRemark(['article_id', 'cid', 'content'], (remark, { resident, fields }) =>
    acceptComment(fields.content, () =>
      addRemark(resident, fields.content, articleOf(remark.id), remark, findRemark(fields.rid)),
    ),
  ),
  'channal_articles/article/delComment': aboutRemark(['type', 'comment_id'], (remark, { resident }) => {
    // The same comparison sets `is_me` in `commentFor`. It has to come before the removal, as
    // `aboutRemark` checks only that the comment exists.
    if (remark.by !== resident.number) return refused('只能删除自己的评论')
    removeRemark(remark)
    return done()
  }),
  'channal_articles/article/setLike': likeEndpoint('article', true),
  'channal_articles/article/cancelLike': likeEndpoint('article', false),
  'channal_articles/article/setCommentLike': likeEndpoint('comment', true),
  'channal_articles/article/cancelCommentLike': likeEndpoint('comment', false),
  'channal_articles/article/share': signedIn(['article_id'], () => done()),
}

/** The web pages behind shared links. */
export const sharePages: Area['pages'] = Object.fromEntries(
  ['news', 'video', 'images'].map(kind => [
    `static/h5/page/${kind}_share.html`,
    { title: 'Quistel新闻', text: '朋友和您分享了一条新闻。打开 Morvane，阅读全文，参与评论。' },
  ]),
)

/**
 * Runs while the module loads, so article 7100 must have a comment by then; otherwise reading
 * `longestThread.id` below throws. `toSorted` works on a copy and leaves the order of the given
 * list as it was. Replies under review count here too.
 */
const [longestThread] = remarksOn(7100).toSorted((one, other) => other.replies.length - one.replies.length)

/**
 * The `globalId` follows the pattern in `publish`, type and then id, so it must agree with the
 * `articleType` beside it.
 */
export const articleOpenings: Area['openings'] = {
  '/pages/publish/NewsDetail': { given: { param: { globalId: 'qs-10-7100', channelId: 23965, articleType: 10 } } },
  '/pages/publish/CommentDetail': { given: { commentId: longestThread.id, articleId: 7100, isCollect: 0 } },
}
