/*
 * Describes three lists as `OwnEntries`: reviewed posts, posts under review and favourites. Each
 * combines a paged request from `pagesOf` with its own summary, opening and removal. The first
 * request asks for 8 entries and later ones for 3, and `pageSize` has to match these numbers,
 * because a shorter page counts as the last.
 */
import { openWindow } from '@/api/opening/openers'
import { hybrid } from '@/api/requests'
import { deletePost } from '@/areas/forum/ownPosts'
import type { ForumPost } from '@/areas/forum/records'
import { cursorPages } from '@/composables/paging'
import { toast } from '@/platform/dialogs'
import { restoreEmoji } from '@/shared/texts'
import type { OwnEntries } from './ownThings'

/** Lists of the resident's own posts in the forum, and of the favourite ones. */

const pagesOf = (action: string, fields = {}) => ({
  pageSize: [8, 3] as [number, number],
  load: cursorPages<ForumPost>(`card/card/${action}`, { page_cnt: 8, ...fields }, { later: { page_cnt: 3 } }),
})

const summaryOf = ({ title, path, update_time }: ForumPost) => ({ title: restoreEmoji(title), path, time: update_time })
/**
 * The loose comparison accepts both 1 and '1'.
 */
const isApproved = ({ status }: ForumPost) => status == 1

/**
 * Does nothing for a post without an id.
 */
export const openPost = ({ article_id }: ForumPost) =>
  article_id && openWindow('my/post-detail', { extras: { postId: article_id } })

/** The hint how to delete a post. `name` is the store key for the app version in which it was last closed. */
const guide = { name: 'old_wgtNew', text: '向左滑动，可以删除帖子' }

const removal: OwnEntries<ForumPost>['removal'] = {
  button: '删除',
  title: '删除确认',
  question: '确认删除该条帖子吗？',
  waiting: '删除中...',
  done: '删除成功',
  send: deletePost,
}

export const reviewedPosts = (): OwnEntries<ForumPost> => ({
  ...pagesOf('getUserCard', { need_deal: 0 }),
  // This list mixes approved and rejected posts, so any status other than 1 shows as rejected,
  // even a missing one.
  summaryOf: post => ({ ...summaryOf(post), review: isApproved(post) ? 'approved' : 'rejected' }),
  open: post => (isApproved(post) ? openPost(post) : toast('审核失败,不能查看帖子详情')),
  guide,
  removal,
})

export const postsUnderReview = (): OwnEntries<ForumPost> => ({
  ...pagesOf('getUserCard', { need_deal: 1 }),
  summaryOf: post => ({ ...summaryOf(post), review: 'waiting' }),
  // No post opens from this list, whatever its `status`.
  open: () => toast('审核成功后,才能查看帖子详情'),
  guide,
  removal,
})

export const favouritePosts = (): OwnEntries<ForumPost> => ({
  ...pagesOf('getUserCollect'),
  summaryOf,
  open: openPost,
  removal: {
    button: '取消\n收藏',
    title: '取消收藏',
    question: '确认取消收藏该条帖子吗？',
    waiting: '取消收藏中...',
    // Ends only the favourite through its own request, whereas the other two lists send
    // `deletePost`.
    send: ({ article_id: aid }) => hybrid.get('h5/Card/collect', { aid, status: 0 }, { instead: '操作失败' }),
  },
})
