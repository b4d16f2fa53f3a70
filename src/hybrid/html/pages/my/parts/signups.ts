import { ifAnswered } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import type { ActivitySignup } from '@/areas/culture/records'
import { cancelSignup, getSignups, isForumActivity } from '@/areas/culture/signups'
import { toast } from '@/platform/dialogs'
import type { OwnEntries, Review } from './ownThings'

interface SignupEntry extends ActivitySignup {
  review: Review
  /** Those under review couldn't be loaded at first, so they follow the reviewed ones. */
  isSwapped?: boolean
}

const reviewOf = ({ status }: ActivitySignup) => (status == 1 ? 'approved' : 'rejected')

/** Size of the page that follows the entry `last`. */
const sizeAfter = (last?: SignupEntry) => (last ? 3 : 8)

async function getWaiting(last: SignupEntry | undefined, signal: AbortSignal): Promise<SignupEntry[]> {
  const fields = { page_cnt: sizeAfter(last), create_time: last?.create_time }
  return (await getSignups('getAuditing', { ...fields, signal })).map(signup => ({ ...signup, review: 'waiting' }))
}

async function getReviewed(signal: AbortSignal): Promise<SignupEntry[]> {
  return (await getSignups('getAudited', { signal })).map(signup => ({ ...signup, review: reviewOf(signup) }))
}

const common = {
  // For the first page and the later ones: only an empty page counts as the last. `sizeAfter` has the number to ask for.
  pageSize: [1, 1],
  summaryOf: signup => ({ ...signup, kindIcon: isForumActivity(signup) ? signup.icon : undefined }),
  open(signup) {
    if (signup.review === 'waiting') return toast('报名审核后,才能查看活动详情')
    if (signup.review === 'rejected') return toast('审核失败,不能查看活动详情')
    const page = isForumActivity(signup) ? 'my/server-activity-detail' : 'literary/activity_detail'
    return openWindow(page, { name: String(signup.activity_id), extras: { detail_id: signup.activity_id } })
  },
  // `name` is the store key for the app version in which this hint was last closed.
  guide: { name: 'old_wgtActivity', text: '向左滑动，可以取消报名' },
  removal: {
    button: '取消\n报名',
    title: '取消报名',
    question: '确认取消报名吗？',
    waiting: '取消报名中...',
    done: '取消报名成功！',
    send: cancelSignup,
  },
} satisfies Omit<OwnEntries<SignupEntry>, 'load'>

export const signupsUnderReview: OwnEntries<SignupEntry> = { ...common, load: (_page, last, signal) => getWaiting(last, signal) }

const swapped = (entries: SignupEntry[]) => entries.map(entry => ({ ...entry, isSwapped: true }))

/** Sign-ups under review come first, then the latest reviewed ones. If either can't be loaded, the others show, and it is retried. */
export const signups: OwnEntries<SignupEntry> = {
  ...common,
  async load(_page, last, signal) {
    const lastWaiting = last?.review === 'waiting' ? last : undefined
    if (last?.isSwapped) return swapped(await getWaiting(lastWaiting, signal))
    if (last && !lastWaiting) return []
    const question = getWaiting(last, signal)
    const waiting = last ? await question : await ifAnswered(question)
    if (waiting?.length) return waiting
    const reviewed = await getReviewed(signal)
    if (waiting) return reviewed
    return reviewed.length ? swapped(reviewed) : question
  },
}
