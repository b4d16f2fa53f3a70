/*
 * Answers the requests of the forum's web pages and defines the pages that make them. A request
 * passes through wrappers that find the post and, for changes, demand a signed-in resident;
 * `shownPost` then shapes the answer for drawing. Guests can read, and the same page script serves
 * the different pages through the `kind` in their markup.
 */
import { main } from '../../addresses'
import type { Area } from '../../city/areas'
import type { City } from '../../city/city'
import { done, refused, type Call, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'
import { fullAddress, findPost, inForum, nameOf, posts, topics, IN_REVIEW, type Post } from './posts'

/** Endpoints of the forum's web pages. `forum.js` draws these pages from the answers. */

type PageCall = Call & { resident?: Resident }

/**
 * Used for posts and comments alike. The slice drops the year and whatever follows the minutes,
 * leaving a form like "MM-DD hh:mm".
 */
const textOf = ({ by, content, time }: Pick<Post, 'by' | 'content' | 'time'>, city: City) => ({
  name: nameOf(by, city),
  content,
  time: time.slice(5, 16),
})

/**
 * The shape that `draw` in the page script expects. Stored addresses of pictures and sounds are
 * completed here, but `film` is passed on as it is. For a guest `collected` is false.
 */
const shownPost = (post: Post, { city, resident }: PageCall) => ({
  ...textOf(post, city),
  id: post.id,
  topic: topics.find(({ id }) => id === post.topic)?.name,
  picture: post.picture && fullAddress(post.picture),
  sound: post.sound && main(post.sound),
  film: post.film,
  inReview: post.status === IN_REVIEW,
  collected: !!resident?.collectedPosts.has(post.id),
  comments: post.comments.map(comment => textOf(comment, city)),
})

/** Lists of posts, by the `type` that the page asks for. */
const lists: Record<string, (call: PageCall) => Post[]> = {
  // For a guest the optional chain gives undefined, so the list is empty rather than refused.
  collect: ({ resident }) => posts.filter(({ id }) => resident?.collectedPosts.has(id)),
  publish: ({ resident }) => posts.filter(({ by }) => by === resident?.number),
  /** The resident's own posts show even before they are approved, except those copied from another account. */
  '': ({ resident }) => {
    // Filtering `posts` again, instead of appending to `all`, keeps the resident's waiting posts
    // at their place in the common order.
    const all = inForum()
    return posts.filter(post => all.includes(post) || (post.by === resident?.number && post.status === IN_REVIEW && !post.copied))
  },
}

/** Unlike the app, web pages don't sign their requests. */
const forAnybody = (answer: (call: PageCall) => object) => ({ needs: [], withoutSignature: true, answer })

/**
 * Looks the post up by the field `id`, so the handlers below can rely on having one.
 */
const forPost = (answer: (post: Post, call: PageCall) => object) =>
  forAnybody(call => {
    const post = findPost(call.fields.id)
    return post ? answer(post, call) : refused('内容已被作者删除')
  })

/**
 * `act` changes the state and returns nothing. The post is shaped afterwards, so the answer
 * already contains the new comment or mark.
 */
const forSignedIn = (act: (post: Post, resident: Resident, call: PageCall) => void) =>
  forPost((post, call) => {
    if (!call.resident) return refused('请先登录')
    act(post, call.resident, call)
    return done(shownPost(post, call))
  })

export const forumEndpoints: Endpoints = {
  'forum/topics/list': forAnybody(() => done(topics)),
  'forum/posts/list': forAnybody(call => {
    const { type = '', topic, films } = call.fields
    // An unknown `type` falls back to the general list. `films` has three states: missing or empty
    // keeps everything, '1' keeps posts with a film and '0' those without, since the text '0' is
    // truthy.
    const found = (lists[type] ?? lists[''])(call)
      .filter(post => !topic || post.topic === Number(topic))
      .filter(({ film }) => !films || !!film === (films === '1'))
    return done(found.map(post => shownPost(post, call)))
  }),
  'forum/posts/commented': forAnybody(call => {
    // Starts from the resident's own posts, whatever their status, and keeps those with at least
    // one comment.
    const commented = lists.publish(call).filter(({ comments }) => comments.length)
    return done(commented.map(post => shownPost(post, call)))
  }),
  'forum/post/detail': forPost((post, call) => done(shownPost(post, call))),
  'forum/post/collect': forSignedIn(({ id }, { collectedPosts }) => void (collectedPosts.delete(id) || collectedPosts.add(id))),
  'forum/post/comment': forSignedIn((post, { number: by }, { fields: { content = '' } }) => {
    // A blank comment is dropped without a refusal: the answer is the unchanged post. New comments
    // go to the end, so they are shown in the order of writing.
    if (content.trim()) post.comments.push({ by, content, time: timeText(new Date()) })
  }),
}

/** `untitled` pages leave it to the app to show their title. */
const page = (title: string, kind: string, { untitled = false } = {}) => ({
  title,
  untitled,
  text: `<link rel="stylesheet" href="/platform/static/forum.css"><script type="module" src="/platform/static/forum.js"></script><div data-forum="${kind}"></div>`,
})

/**
 * The second argument of `page` must be a kind that `show` in the page script knows. Both detail
 * pages use 'one', since posts and videos are drawn alike. The page for praise is fixed text and
 * loads no script.
 */
export const forumPages: Area['pages'] = {
  // The forum as a channel of the tab "爱生活".
  'static/h5/page/hot.html': page('Pictorn', 'all', { untitled: true }),
  'static/h5/page/forum/forum.html': page('论坛', 'all'),
  'static/h5/page/forum/hot_list.html': page('贴子', 'posts', { untitled: true }),
  'static/h5/page/forum/small_video_list.html': page('小视频', 'films', { untitled: true }),
  'static/h5/page/forum/comment_list.html': page('评论', 'commented'),
  'static/h5/page/forum/praise_list.html': { title: '获赞', text: '还没有人为您的帖子点赞。' },
  'static/h5/page/forum/select_topic.html': page('选择标签', 'topics'),
  'static/h5/page/forum/hot_detail.html': page('帖子', 'one'),
  'static/h5/page/forum/small_video_detail.html': page('小视频', 'one'),
}
