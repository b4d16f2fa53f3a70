import { reactive } from 'vue'
import { ifAnswered, ifAvailable, listOf, unansweredText } from '@/api/answers'
import type { Id } from '@/api/records'
import { ofResident } from '@/api/residents'
import { confirmUnsure } from '@/components/tellUnsure'
import { useServer, useTask, useWaitForFront } from '@/composables/requests'
import { ask, toast } from '@/platform/dialogs'
import { announce, onEvent } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { usePage } from '@/platform/pages'
import { restoreEmoji, textOf } from '@/shared/texts'
import type { ArticleDetail, Comment } from './records'

/** Sending, deleting and synchronising the comments of articles. */

/** 1: a comment on the article, 2: a reply to such a comment. */
export type Level = 1 | 2

declare module '@/platform/events' {
  interface AppEvents {
    articleCollected: Collectable
    /** `id` is that of an article or, with a level, of a comment. */
    liked: { id: Id; level?: Level; is_liked: number; likes: number }
    /** Without an id: the deletion failed or went unanswered, so lists have to reload. */
    commentDeleted: { level: Level; id?: Comment['id'] }
  }
}

export type Collectable = Pick<ArticleDetail, 'article_id' | 'is_collect'>

/** By what the comments are about. For `video`, which includes pictures, the server uses other fields, and the page other texts. */
export const commentRules = {
  article: {
    /** The server that has the writers' portraits. */
    portraits: 'main',
    time: (comment: Partial<Comment>) => comment.update_time,
    replyCount: (comment: Comment) => comment.sec_comments?.count,
    allReplies: (count: number) => `查看全部${count}条回复>`,
    /** Whether residents can reply to their own comments. */
    canAnswerOwn: false,
    thanks: '提交成功，请等待审核',
  },
  video: {
    portraits: 'pictures',
    time: (comment: Partial<Comment>) => comment.update_time_text,
    replyCount: (comment: Comment) => comment.comments,
    allReplies: (count: number) => `查看全部${count}条对话>`,
    canAnswerOwn: true,
    thanks: '评论成功，等待审核中',
  },
} as const

export type Medium = keyof typeof commentRules

interface Draft {
  text: string
  /** The reply that the text answers; `undefined` if it answers the comment that began the thread, or the article. */
  answered?: Pick<Comment, 'id' | 'nickname'>
}

const drafts = new WeakMap<object, Record<Id, Draft>>()

/** The comment that is being written. It survives the remount of its page after a guest's sign-in. */
export function useCommentDraft(article: Id) {
  const { params } = usePage()
  const pageDrafts = drafts.get(params) ?? {}
  drafts.set(params, pageDrafts)
  return (pageDrafts[article] ??= reactive<Draft>({ text: '' }))
}

interface NewComment extends Fields {
  article_id: Id
  content: string
}

interface OwnComment extends NewComment {
  update_time: string
}

/**
 * Comments whose sending went unanswered, each with the times of the reader's earlier comments of the same text; `null` if those
 * weren't available. Stored, because the reader may retry after a restart.
 */
const unanswered = ofResident<Record<string, string[] | null>>('unanswered_comments', {})
const MAX_UNANSWERED = 20

/**
 * Sends a comment without duplicates. The server accepts the same text twice and hides comments under review, so a retry first
 * looks for the unanswered first try in the reader's own list of comments, or else asks the reader. Returns whether that try had
 * arrived.
 */
export function useCommentSending(path: string) {
  const { get, post } = useServer()
  const waitForFront = useWaitForFront()

  async function timesOf({ article_id, content }: NewComment) {
    const own = await get<OwnComment[]>('news/news/getUserComment', { page_cnt: 5 })
    const isSame = (comment: OwnComment) =>
      comment.article_id == article_id && restoreEmoji(comment.content).trim() === content.trim()
    return listOf(own)
      .filter(isSame)
      .map(({ update_time }) => textOf(update_time))
  }

  return async (comment: NewComment) => {
    const key = JSON.stringify([path, comment])
    /** Read anew each time, because another page may be sending a comment too. */
    const others = () => Object.entries(unanswered.read()).filter(([other]) => other !== key)
    const forget = () => unanswered.keep(Object.fromEntries(others()))
    const isSecondTry = key in unanswered.read()
    const times = await (isSecondTry ? ifAnswered : ifAvailable)(timesOf(comment))
    const earlierTimes = unanswered.read()[key]
    const hasArrived = !!earlierTimes && !!times?.some(time => !earlierTimes.includes(time))
    if (!hasArrived) {
      const isUnsure = isSecondTry && (!times || (!earlierTimes && times.length))
      if (isUnsure) {
        await waitForFront()
        await confirmUnsure('评论')
      }
      // The app may be killed before the answer comes.
      await unanswered.keep(Object.fromEntries([...others(), [key, earlierTimes ?? times ?? null]].slice(-MAX_UNANSWERED)))
      await post(path, comment).catch(async fault => {
        if (!unansweredText(fault)) await forget()
        throw fault
      })
    }
    await forget()
    return hasArrived
  }
}

/** Deletes a comment and tells all lists of comments. Then, once the calling page is in front, `after` runs. */
export function useCommentDeletion(after?: () => void) {
  const { post } = useServer()
  return useTask(async (comment: Comment, level: Level) => {
    if (!(await ask('确认要删除评论吗?'))) return
    const { id } = comment
    try {
      await post('channal_articles/article/delComment', { type: level, comment_id: id })
    } catch (fault) {
      announce('commentDeleted', { level })
      throw fault
    }
    announce('commentDeleted', { level, id })
    return () => {
      toast('删除成功')
      after?.()
    }
  }, false)
}

interface List {
  rows: Comment[]
  renewing: boolean
  reload(): unknown
  remove(row: Comment): void
}

/** Updates a list of comments or replies after deletions and likes on any page. */
export function useCommentChanges(list: () => List | null | undefined, level: Level) {
  onEvent('commentDeleted', deleted => {
    if (deleted.level < level) return
    const row = deleted.level === level && deleted.id != null && list()?.rows.find(row => row?.id == deleted.id)
    if (row) list()?.remove(row)
    // The server counts pages by rows, so after a removal the next page would skip a row.
    list()?.reload()
  })
  // A reload that started before the like would undo it on the page.
  onEvent('liked', () => void (list()?.renewing && list()?.reload()))
}
