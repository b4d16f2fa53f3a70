import { ref } from 'vue'
import { unansweredText } from '@/api/answers'
import { dropToken, RequestFailure } from '@/api/server'
import { deletePost, getOwnPosts, reloadForum } from '@/areas/forum/ownPosts'
import type { ForumPost } from '@/areas/forum/records'
import { useUnmountSignal, useServer, useHeldTask } from '@/composables/requests'
import { ask, toast } from '@/platform/dialogs'
import type { Fields } from '@/platform/network'
import { onBack } from '@/platform/pages'
import { useView } from '@/platform/views'
import { restoreEmoji } from '@/shared/texts'
import { pause } from '@/shared/times'

/** The post that the resident has written. */
export interface Draft {
  /** Encoded for the server. */
  text: string
  topic: number | string
  media: File
}

interface Steps<M> {
  /** Uploads the recording or video. */
  upload(draft: Draft, showProgress: (text: string) => void): Promise<M>
  /** The request that publishes the post. `uploaded` is what `upload` has returned. */
  request(draft: Draft, uploaded: M): [path: string, fields: Fields]
}

/** Whether sign-in has opened. */
const isSignedOut = (fault: unknown) => fault instanceof RequestFailure && fault.cause !== undefined && !fault.message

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
  const [listed, written] = [title, text].map(one => restoreEmoji(one).trim())
  return listed === written || (listed.length >= COMPARED_LENGTH && written.startsWith(listed.replace(/(…|\.{3})$/, '')))
}

/**
 * Publishes a post without duplicates. After a lost answer, and before every retry, it looks for the post among the resident's
 * own. If the resident has changed the draft since, the new post may replace the first one. Leaving during the upload needs a
 * confirmation.
 */
export function usePublishing<M>({ upload, request }: Steps<M>) {
  const { close } = useView()
  const { post } = useServer()
  const unmountSignal = useUnmountSignal()
  const progress = ref('')
  /** Ids of the posts that the resident had before the latest try. */
  let earlierIds: string[] | undefined
  /** What the latest try has sent, if it went unanswered. */
  let unanswered: Draft | undefined
  /** Posts that a new one replaces. They are deleted only once the new one is published, because it may still be refused. */
  const outdated: ForumPost[] = []
  let successText = '发布成功'
  let isUploading = false
  /** The question whether to leave, while it is open. */
  let leaveQuestion: Promise<boolean> | undefined

  // Leads to sign-in now if the session has expired, not after the resident has written and recorded.
  loadOwnPosts().catch(() => {})

  /** The post that a try with this draft has published. */
  const findPublished = (draft: Draft, posts?: ForumPost[]) =>
    earlierIds && posts?.find(row => !earlierIds!.includes(String(row.article_id)) && matchesText(row, draft))

  /** Returns whether the post is published; `false` if the resident has cancelled at a question. */
  async function publish(draft: Draft) {
    const posts = await loadOwnPosts()
    const firstPost = unanswered && findPublished(unanswered, posts)
    if (firstPost && isSame(unanswered!, draft)) {
      await deleteOutdated()
      return true
    }
    const isUnsure = unanswered && !(earlierIds && posts)
    if (firstPost && !(await ask('刚才的帖子已经发布，内容是修改前的。要换成现在的内容吗？', { yes: '替换' }))) return false
    if (isUnsure && !(await ask('刚才的帖子可能已经发布，请先在“我的帖子”中核对。确定再发布一次吗？'))) return false

    isUploading = true
    const uploaded = await upload(draft, text => (progress.value = text))
    isUploading = false
    unmountSignal.throwIfAborted()
    progress.value = '正在发布...'
    if (firstPost) outdated.push(firstPost)
    earlierIds = posts?.map(({ article_id }) => String(article_id)) ?? earlierIds
    unanswered = undefined
    const instead = ({ error_msg }: { error_msg?: string }) => (error_msg ? `发布失败：${error_msg}` : '发布失败')
    await post(...request(draft, uploaded), { instead }).catch(async fault => {
      if (!unansweredText(fault)) throw fault
      unanswered = draft
      if (!(await hasArrived(draft))) throw fault
    })
    await deleteOutdated()
    return true
  }

  async function deleteOutdated() {
    for (const replaced of outdated)
      await deletePost(replaced).catch(() => (successText = '发布成功，但修改前的帖子未能删除，请到“我的帖子”中删除'))
  }

  /** Looks twice, because a server may still be at work after its gateway has timed out. */
  async function hasArrived(draft: Draft) {
    if (findPublished(draft, await loadOwnPosts())) return true
    await pause(3000)
    return !!findPublished(draft, await loadOwnPosts())
  }

  const { run } = useHeldTask(async (draft: Draft) => {
    progress.value = ''
    const isPublished = await publish(draft).catch(async fault => {
      await leaveQuestion
      isUploading = false
      if (isSignedOut(fault)) {
        dropToken()
        toast(String(fault.cause) || 'token失效，请重新登录')
      }
      throw fault
    })
    if (!isPublished) return
    reloadForum()
    return async () => {
      await leaveQuestion
      toast(successText)
      close()
    }
  }, progress)

  // Registered after the handler of `useHeldTask`, because the back key calls the latest handler first.
  onBack(async () => {
    if (!isUploading) return false
    leaveQuestion = ask('帖子还在上传，现在离开就不会发布。确定离开吗？', { no: '继续发布', yes: '离开' })
    const leaves = await leaveQuestion
    leaveQuestion = undefined
    if (leaves && isUploading) close()
    return true
  })

  return run
}
