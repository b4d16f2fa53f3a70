import { openWindow } from '@/api/opening/openers'
import type { ActivitySignup } from '@/areas/culture/records'
import { cancelSignup, getSignups, isForum } from '@/areas/culture/signups'
import { toast } from '@/platform/dialogs'
import type { OwnThings, Review } from './ownThings'

type Listed = ActivitySignup & { review: Review }

const reviewOf = ({ status }: ActivitySignup) => (status == 1 ? 'approved' : 'rejected')

const sizeAfter = (last?: Listed) => (last ? 3 : 8)

async function getWaiting(last: Listed | undefined, signal: AbortSignal): Promise<Listed[]> {
  const from = { page_cnt: sizeAfter(last), create_time: last?.create_time }
  return (await getSignups('getAuditing', { ...from, signal })).map(signup => ({ ...signup, review: 'waiting' }))
}

async function getReviewed(signal: AbortSignal): Promise<Listed[]> {
  return (await getSignups('getAudited', { signal })).map(signup => ({ ...signup, review: reviewOf(signup) }))
}

const shared = {
  pageSize: [1, 1],
  show: signup => ({ ...signup, mark: isForum(signup) ? signup.icon : undefined }),
  open(signup) {
    if (signup.review === 'waiting') return toast('报名审核后,才能查看活动详情')
    if (signup.review === 'rejected') return toast('审核失败,不能查看活动详情')
    const page = isForum(signup) ? 'my/server-activity-detail' : 'literary/activity_detail'
    return openWindow(page, { name: String(signup.activity_id), extras: { detail_id: signup.activity_id } })
  },
  guide: { name: 'old_wgtActivity', text: '向左滑动，可以取消报名' },
  removal: {
    button: '取消\n报名',
    title: '取消报名',
    question: '确认取消报名吗？',
    waiting: '取消报名中...',
    done: '取消报名成功！',
    send: cancelSignup,
  },
} satisfies Omit<OwnThings<Listed>, 'load'>

export const underReview: OwnThings<Listed> = { ...shared, load: (_page, last, signal) => getWaiting(last, signal) }

/** Sign-ups under review come first, then the latest reviewed ones. */
export const signups: OwnThings<Listed> = {
  ...shared,
  async load(_page, last, signal) {
    if (last && last.review !== 'waiting') return []
    const waiting = await getWaiting(last, signal)
    return waiting.length < sizeAfter(last) ? [...waiting, ...(await getReviewed(signal))] : waiting
  },
}
