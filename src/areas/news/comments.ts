import { doubtOf, listOf, Refusal } from '@/api/answers'
import type { Id } from '@/api/records'
import { ofResident } from '@/api/residents'
import { useServer, useTask } from '@/composables/requests'
import { ask, toast } from '@/platform/dialogs'
import { announce, onEvent } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { entitiesToUtf16, textOf } from '@/shared/texts'
import type { ArticleDetail, Comment } from './records'

/** What readers do with an article's comments, on every page that shows them. */

/** 1: a comment on the article, 2: a reply below one. */
export type Level = 1 | 2

declare module '@/platform/events' {
  interface AppEvents {
    articleCollected: Collectable
    /** An article or, with a level, a comment. */
    liked: { id: Id; level?: Level; is_liked: number; likes: number }
    /** Without an id, nobody knows whether one is gone. */
    commentDeleted: { level: Level; id?: Comment['id'] }
  }
}

/** What comments and favourites need to know of the article. */
export type Collectable = Pick<ArticleDetail, 'article_id' | 'is_collect'>

/** Below videos and pictures the server says some things in other fields, and the page in other words. */
export const forms = {
  article: {
    portraits: 'main',
    time: (comment: Partial<Comment>) => comment.update_time,
    replies: (comment: Comment) => comment.sec_comments?.count,
    all: (count: number) => `查看全部${count}条回复>`,
    answersOwn: false,
    thanks: '提交成功，请等待审核',
  },
  video: {
    portraits: 'pictures',
    time: (comment: Partial<Comment>) => comment.update_time_text,
    replies: (comment: Comment) => comment.comments,
    all: (count: number) => `查看全部${count}条对话>`,
    answersOwn: true,
    thanks: '评论成功，等待审核中',
  },
} as const

export type Form = keyof typeof forms

interface Said extends Fields {
  article_id: Id
  content: string
}

interface OwnComment extends Said {
  update_time: string
}

/**
 * Comments that the server may have or not, each with the times at which the reader had said the same before. They outlive page
 * and app, for who comes back writes them again.
 */
const open = ofResident<Record<string, string[]>>('unanswered_comments', {})
const MOST = 20

/**
 * Sends what a reader says about an article. The server takes the same words twice, and shows nobody what is under review; but
 * the reader's own list has it. So what may have arrived is looked for there. `true`: it was there.
 */
export function useSaying(path: string) {
  const { get, post } = useServer()

  async function timesOf({ article_id, content }: Said) {
    const own = await get<OwnComment[]>('news/news/getUserComment', { page_cnt: 5 }).catch((fault): undefined => {
      if (!(fault instanceof Refusal)) throw fault
    })
    const isSame = (said: OwnComment) => said.article_id == article_id && entitiesToUtf16(said.content).trim() === content.trim()
    return listOf(own)
      .filter(isSame)
      .map(({ update_time }) => textOf(update_time))
  }

  return async (said: Said) => {
    const sent = JSON.stringify([path, said])
    const times = await timesOf(said)
    const { [sent]: before, ...others } = open.read()
    const isThere = !!before && times.some(time => !before.includes(time))
    if (!isThere) {
      // The app may be killed before the answer comes.
      await open.keep(Object.fromEntries([...Object.entries(others), [sent, before ?? times]].slice(-MOST)))
      await post(path, said).catch(async fault => {
        if (!doubtOf(fault)) await open.keep(others)
        throw fault
      })
    }
    await open.keep(others)
    return isThere
  }
}

/** Every list of comments hears of it. `after` is for the page on which it was tapped, if that still stands. */
export function useDeletion(after?: () => void) {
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
  })
}

interface List {
  rows: Comment[]
  renewing: boolean
  reload(): unknown
  remove(row: Comment): void
}

/** Keeps a page's list of comments, or of replies, true to what is done with them there and on pages above it. */
export function useChanges(list: () => List | null | undefined, level: Level) {
  onEvent('commentDeleted', gone => {
    if (gone.level < level) return
    const row = gone.level === level && gone.id != null && list()?.rows.find(row => row?.id == gone.id)
    if (row) list()?.remove(row)
    // From the first page on: the next one would leave a row out.
    list()?.reload()
  })
  // Rows that were asked for before would take the like back.
  onEvent('liked', () => void (list()?.renewing && list()?.reload()))
}
