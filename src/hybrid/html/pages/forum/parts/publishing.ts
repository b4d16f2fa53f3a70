import { ref } from 'vue'
import { unansweredText } from '@/api/answers'
import { dropToken, RequestFailure } from '@/api/server'
import { deletePost, getOwnPosts } from '@/areas/forum/ownPosts'
import type { ForumPost } from '@/areas/forum/records'
import { useUnmountSignal, useServer, useHeldTask } from '@/composables/requests'
import { ask, toast } from '@/platform/dialogs'
import { fire } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { onBack } from '@/platform/pages'
import { useView } from '@/platform/views'
import { entitiesToUtf16 } from '@/shared/texts'
import { pause } from '@/shared/times'

/** The post that the resident has written. */
export interface Draft {
  /** Encoded for the server. */
  text: string
  topic: number | string
  media: File
}

interface Steps<M> {
  /** Uploads the recording or video. `say` shows the progress. */
  upload(draft: Draft, say: (progress: string) => void): Promise<M>
  /** Path and fields of the request that publishes the post. */
  entry(draft: Draft, kept: M): [path: string, fields: Fields]
}

const isSignedOut = (fault: unknown) => fault instanceof RequestFailure && fault.cause !== undefined

/** The resident's posts; `undefined` if they can't be loaded. */
const loadOwnPosts = () =>
  getOwnPosts().catch(fault => {
    if (isSignedOut(fault)) throw fault
    return undefined
  })

const isSame = (one: Draft, other: Draft) => one.text === other.text && one.topic === other.topic && one.media === other.media

/** Lists may shorten long texts. A matching beginning of this length identifies a post. */
const COMPARED_LENGTH = 20

function matchesText({ title }: ForumPost, { text }: Draft) {
  const [told, whole] = [title, text].map(written => entitiesToUtf16(written).trim())
  return told === whole || (told.length >= COMPARED_LENGTH && whole.startsWith(told.replace(/(…|\.{3})$/, '')))
}

/**
 * Publishes a post without duplicates. After a lost answer, and before every retry, it looks for the post among the resident's
 * own. If the text has changed since, the resident may replace the first post. Leaving during the upload needs a confirmation.
 */
export function usePublishing<M>({ upload, entry }: Steps<M>) {
  const { close } = useView()
  const { post } = useServer()
  const ending = useUnmountSignal()
  const progress = ref('')
  /** Ids of the resident's posts before the last try. */
  let before: string[] | undefined
  let unanswered: Draft | undefined
  /** Replaced posts. They are deleted only after the new one is out, which may still be refused. */
  const outdated: ForumPost[] = []
  let successText = '发布成功'
  let isUploading = false
  let question: Promise<boolean> | undefined

  // Leads to sign-in now if the session has expired, not after the resident has written and recorded.
  loadOwnPosts().catch(() => {})

  const find = (draft: Draft, posts?: ForumPost[]) =>
    before && posts?.find(one => !before!.includes(String(one.article_id)) && matchesText(one, draft))

  /** Returns whether the post is out; false if the resident has cancelled at a question. */
  async function publish(draft: Draft) {
    const posts = await loadOwnPosts()
    const earlier = unanswered && find(unanswered, posts)
    if (earlier && isSame(unanswered!, draft)) return clearAway()
    const isUnsure = unanswered && !(before && posts)
    if (earlier && !(await ask('刚才的帖子已经发布，内容是修改前的。要换成现在的内容吗？', { yes: '替换' }))) return false
    if (isUnsure && !(await ask('刚才的帖子可能已经发布，请先在“我的帖子”中核对。确定再发布一次吗？'))) return false

    isUploading = true
    const kept = await upload(draft, text => (progress.value = text)).finally(() => (isUploading = false))
    ending.throwIfAborted()
    progress.value = '正在发布...'
    if (earlier) outdated.push(earlier)
    before = posts?.map(({ article_id }) => String(article_id)) ?? before
    unanswered = undefined
    const instead = ({ error_msg }: { error_msg?: string }) => (error_msg ? `发布失败：${error_msg}` : '发布失败')
    await post(...entry(draft, kept), { instead }).catch(async fault => {
      if (!unansweredText(fault)) throw fault
      unanswered = draft
      if (!(await hasArrived(draft))) throw fault
    })
    return clearAway()
  }

  async function clearAway() {
    for (const old of outdated)
      await deletePost(old).catch(() => (successText = '发布成功，但修改前的帖子未能删除，请到“我的帖子”中删除'))
    return true
  }

  /** Looks twice, because a server may still be at work after its gateway has timed out. */
  async function hasArrived(draft: Draft) {
    if (find(draft, await loadOwnPosts())) return true
    await pause(3000)
    return !!find(draft, await loadOwnPosts())
  }

  const { run } = useHeldTask(async (draft: Draft) => {
    progress.value = ''
    const isOut = await publish(draft).catch(fault => {
      if (isSignedOut(fault)) {
        dropToken()
        toast(String(fault.cause) || 'token失效，请重新登录')
      }
      throw fault
    })
    if (!isOut) return
    fire('hot.html', 'pageRefresh')
    return async () => {
      await question
      toast(successText)
      close()
    }
  }, progress)

  // Registered after the task's own handler, because the latest handler is called first.
  onBack(async () => {
    if (!isUploading) return false
    question = ask('帖子还在上传，现在离开就不会发布。确定离开吗？', { no: '继续发布', yes: '离开' })
    const leaves = await question
    question = undefined
    if (leaves && isUploading) close()
    return true
  })

  return run
}
