import { ref } from 'vue'
import { doubtOf } from '@/api/answers'
import { dropToken, RequestFailure } from '@/api/server'
import { deletePost, getOwnPosts } from '@/areas/forum/ownPosts'
import type { ForumPost } from '@/areas/forum/records'
import { useEnding, useServer, useHeldTask } from '@/composables/requests'
import { ask, toast } from '@/platform/dialogs'
import { fire } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { onBack } from '@/platform/pages'
import { useView } from '@/platform/views'
import { entitiesToUtf16 } from '@/shared/texts'
import { pause } from '@/shared/times'

/** What is to be published. */
export interface Draft {
  /** As it travels. */
  text: string
  topic: number | string
  media: File
}

interface Steps<M> {
  /** Brings the recording or film to who keeps it. `say` tells how far it is. */
  upload(draft: Draft, say: (progress: string) => void): Promise<M>
  /** Where the post is then sent, and as what. */
  entry(draft: Draft, kept: M): [path: string, fields: Fields]
}

const isSignedOut = (fault: unknown) => fault instanceof RequestFailure && fault.cause !== undefined

/** Nothing when they can't be had. */
const look = () =>
  getOwnPosts().catch(fault => {
    if (isSignedOut(fault)) throw fault
    return undefined
  })

const isSame = (one: Draft, other: Draft) => one.text === other.text && one.topic === other.topic && one.media === other.media

/** So much of a text is hardly ever said twice; lists may tell no more of a longer one. */
const LONG = 20

function tells({ title }: ForumPost, { text }: Draft) {
  const [told, whole] = [title, text].map(written => entitiesToUtf16(written).trim())
  return told === whole || (told.length >= LONG && whole.startsWith(told.replace(/(…|\.{3})$/, '')))
}

/**
 * Publishes a post once. One whose answer gets lost is looked for, and again before it is sent a second time; who has changed it
 * since then may put the new one in its place. Whoever goes back during the upload is asked.
 */
export function usePublishing<M>({ upload, entry }: Steps<M>) {
  const { close } = useView()
  const { post } = useServer()
  const ending = useEnding()
  const progress = ref('')
  /** Ids of the posts that stood before the last try. */
  let before: string[] | undefined
  let unanswered: Draft | undefined
  /** Posts that go once the new one stands: it may still be refused. */
  const outdated: ForumPost[] = []
  let says = '发布成功'
  let isUploading = false
  let question: Promise<boolean> | undefined

  // Who has to sign in does so before the work.
  look().catch(() => {})

  const find = (draft: Draft, posts?: ForumPost[]) =>
    before && posts?.find(one => !before!.includes(String(one.article_id)) && tells(one, draft))

  /** Whether the post is out: who is asked something may leave it at that. */
  async function publish(draft: Draft) {
    const posts = await look()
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
      if (!doubtOf(fault)) throw fault
      unanswered = draft
      if (!(await hasArrived(draft))) throw fault
    })
    return clearAway()
  }

  async function clearAway() {
    for (const old of outdated)
      await deletePost(old).catch(() => (says = '发布成功，但修改前的帖子未能删除，请到“我的帖子”中删除'))
    return true
  }

  /** A server may still be at work when its gateway has given up. */
  async function hasArrived(draft: Draft) {
    if (find(draft, await look())) return true
    await pause(3000)
    return !!find(draft, await look())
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
      toast(says)
      close()
    }
  }, progress)

  // After the task's own, so that it is asked first.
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
