import type { ArticleDetail, Comment } from '@/areas/news/records'
import type { Area } from '../../city/areas'
import { done, pageOf, refused, signedIn, type Call, type Family } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { portraitOf, portraits } from './readers'
import { talk } from './talk'

declare module '../../city/residents' {
  interface Resident {
    /** What they like: "article 7100", "comment 7100012". */
    likes: Set<string>
  }
}

interface Said {
  /** Begins with the article's. */
  id: number
  /** A resident's number, or a reader's name. */
  by: string
  nickname: string
  headimgurl?: string
  content: string
  time: string
  likes: number
  replies: Said[]
  to?: Said
  /** Under review, it shows to nobody. */
  waits?: boolean
}

const readers = [...talk.matchAll(/^ *(.+?)[>：]/gm)].map(([, name]) => name)
export const readerPortraits = portraits(readers)

/** The talk's comments, each with its replies. */
const remarks = talk.trim().split(/\n(?! )/)

const articles = new Map<number, Said[]>()

/** An article's comments, the newest first. Each article has another part of the talk, some of them little. */
function commentsOn(article: number): Said[] {
  const known = articles.get(article)
  if (known) return known
  const comments: Said[] = []
  articles.set(article, comments)
  const count = article % 5 ? 4 + ((article * 7) % (remarks.length - 4)) : remarks.length
  const first = article % remarks.length
  for (const [place, remark] of [...remarks.slice(first), ...remarks.slice(0, first)].slice(0, count).entries()) {
    const [text, ...replies] = remark.split('\n')
    const comment = recall(text, article, place)
    comments.push(comment)
    for (const reply of replies) comment.replies.push(recall(reply, article, place, comment.replies))
  }
  return comments
}

let numbers = 0

function recall(text: string, article: number, place: number, before: Said[] = []): Said {
  const [, name, answered, content] = text.match(/^ *(.+?)(?:>(.+?))?：(.*)$/)!
  const number = ++numbers
  return {
    id: article * 100_000 + number,
    by: name === '禾音' ? heyin : name,
    nickname: name,
    // Some have none.
    headimgurl: name === '听雨' ? '' : name === '禾音' ? 'upload/portraits/heyin.svg' : portraitOf(name),
    content,
    time: daysAgo(1 + Math.floor(place / 4), `${21 - (place % 4) * 3}:${10 + before.length * 3}`),
    likes: (number * 11) % 4 ? (number * 5) % 23 : 0,
    replies: [],
    to: before.findLast(({ nickname }) => nickname === answered),
  }
}

const shown = (said: Said[]) => said.filter(({ waits }) => !waits)

function find(id: string | undefined, among: Said[] = commentsOn(Math.floor(Number(id) / 100_000))): Said | undefined {
  return (
    among.find(said => said.id === Number(id)) ?? among.flatMap(({ replies }) => replies).find(said => said.id === Number(id))
  )
}

/** As a resident sees it, with the first of its replies. */
function commentFor(resident: Resident, said: Said, replies = 0): Comment {
  const isLiked = resident.likes.has(`comment ${said.id}`)
  const answers = shown(said.replies)
  return {
    id: said.id,
    headimgurl: said.headimgurl,
    nickname: said.nickname,
    is_me: said.by === resident.number ? 1 : 0,
    is_liked: isLiked ? 1 : 0,
    like: said.likes + (isLiked ? 1 : 0),
    content: said.content,
    update_time: said.time.slice(0, 16),
    update_time_text: said.time.slice(5, 16),
    comments: answers.length,
    sec_comments: { count: answers.length, data: answers.slice(0, replies).map(answer => commentFor(resident, answer)) },
    rid: said.to?.id ?? '',
    reply: said.to && { nickname: said.to.nickname },
  }
}

const GONE = '该评论已删除'

function write({ resident, fields }: Call<'content'> & { resident: Resident }, article: number, among: Said[], to?: Said) {
  if (!fields.content.trim()) return refused('请输入评论内容')
  if (/加微信|代开|刷单/.test(fields.content)) return refused('您的评论含有敏感词，请修改后再提交', 20024)
  const { nickname, headimgurl } = resident.profile
  const time = timeText(new Date())
  const id = article * 100_000 + ++numbers
  const said = {
    id,
    by: resident.number,
    nickname,
    headimgurl,
    content: fields.content,
    time,
    likes: 0,
    replies: [],
    to,
    waits: true,
  }
  if (among === articles.get(article)) among.unshift(said)
  else among.push(said)
  return done()
}

const like = (what: 'article' | 'comment', on: boolean) =>
  signedIn([`${what}_id`], ({ resident, fields }) => {
    const name = `${what} ${fields[`${what}_id`]}`
    if (on) resident.likes.add(name)
    else resident.likes.delete(name)
    return done()
  })

export const commentEndpoints: Family = {
  'channal_articles/article/getComment': signedIn(['article_id', 'page', 'pageSize'], ({ resident, fields }) =>
    done(pageOf(shown(commentsOn(Number(fields.article_id))), fields).map(said => commentFor(resident, said, 3))),
  ),
  'channal_articles/article/getCommentDetail': signedIn(['comment_id'], ({ resident, fields }) => {
    const said = find(fields.comment_id)
    return said ? done(commentFor(resident, said, 10)) : refused(GONE)
  }),
  'channal_articles/article/getSecComment': signedIn(['comment_id', 'page', 'pageSize'], ({ resident, fields }) => {
    const said = find(fields.comment_id)
    return said ? done(pageOf(shown(said.replies), fields).map(reply => commentFor(resident, reply))) : refused(GONE)
  }),
  'channal_articles/article/commentAdd': signedIn(['article_id', 'content'], call => {
    const article = Number(call.fields.article_id)
    return write(call, article, commentsOn(article))
  }),
  'channal_articles/article/commentSecAdd': signedIn(['article_id', 'cid', 'content'], call => {
    const { article_id, cid, rid } = call.fields
    const said = find(cid)
    return said ? write(call, Number(article_id), said.replies, find(rid, said.replies)) : refused(GONE)
  }),
  'channal_articles/article/delComment': signedIn(['type', 'comment_id'], ({ resident, fields }) => {
    const said = find(fields.comment_id)
    if (!said) return refused(GONE)
    if (said.by !== resident.number) return refused('只能删除自己的评论')
    const comments = commentsOn(Math.floor(said.id / 100_000))
    for (const list of [comments, ...comments.map(({ replies }) => replies)])
      if (list.includes(said)) list.splice(list.indexOf(said), 1)
    return done()
  }),
  'channal_articles/article/setLike': like('article', true),
  'channal_articles/article/cancelLike': like('article', false),
  'channal_articles/article/setCommentLike': like('comment', true),
  'channal_articles/article/cancelCommentLike': like('comment', false),
  'channal_articles/article/share': signedIn(['article_id'], () => done()),
}

/** An article with what its readers have made of it, and who asks. */
export function asReadBy(resident: Resident | undefined, article: ArticleDetail): ArticleDetail {
  const { article_id } = article
  const isLiked = resident?.likes.has(`article ${article_id}`)
  return {
    ...article,
    likes: article.likes + (isLiked ? 1 : 0),
    is_like: isLiked ? 1 : 0,
    is_collect: resident?.favourites.some(({ id }) => id == article_id) ? 1 : 0,
    comment_list: { count: shown(commentsOn(Number(article_id))).length },
  }
}

/** What those see who get a link from a reader. */
export const sharePages: Area['pages'] = Object.fromEntries(
  ['news', 'video', 'images'].map(kind => [
    `static/h5/page/${kind}_share.html`,
    { title: 'Quistel新闻', text: '朋友和您分享了一条新闻。打开 Morvane，阅读全文，参与评论。' },
  ]),
)

/** The newsroom lets through what waits, of one resident or of all. */
export function publishComments({ fields: { username } }: { fields: Record<string, string | undefined> }) {
  for (const said of [...articles.values()].flat().flatMap(comment => [comment, ...comment.replies]))
    if (!username || said.by === username) said.waits = false
}

const [longest] = commentsOn(7100).toSorted((one, other) => other.replies.length - one.replies.length)

export const articleVisits: Area['visits'] = {
  '/pages/publish/NewsDetail': { given: { param: { globalId: 'qs-10-7100', channelId: 23965, articleType: 10 } } },
  '/pages/publish/CommentDetail': { given: { commentId: longest.id, articleId: 7100, isCollect: 0 } },
}
