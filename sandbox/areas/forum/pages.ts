import { main } from '../../addresses'
import type { Area } from '../../city/areas'
import type { City } from '../../city/city'
import { done, refused, type Call, type Family } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'
import { completed, findPost, inForum, nameOf, posts, topics, WAITING, type Post } from './posts'

/** Endpoints of the forum's web pages. `forum.js` draws these pages from the answers. */

type Asking = Call & { resident?: Resident }

const tell = ({ by, content, time }: Pick<Post, 'by' | 'content' | 'time'>, city: City) => ({
  name: nameOf(by, city),
  content,
  time: time.slice(5, 16),
})

const shown = (post: Post, { city, resident }: Asking) => ({
  ...tell(post, city),
  id: post.id,
  topic: topics.find(({ id }) => id === post.topic)?.name,
  picture: post.picture && completed(post.picture),
  sound: post.sound && main(post.sound),
  film: post.film,
  waits: post.status === WAITING,
  kept: !!resident?.keeps.has(post.id),
  comments: post.comments.map(comment => tell(comment, city)),
})

const kinds: Record<string, (asking: Asking) => Post[]> = {
  collect: ({ resident }) => posts.filter(({ id }) => resident?.keeps.has(id)),
  publish: ({ resident }) => posts.filter(({ by }) => by === resident?.number),
  /** The resident's own posts show even before they are approved. */
  '': ({ resident }) => {
    const all = inForum()
    return posts.filter(post => all.includes(post) || (post.by === resident?.number && post.status === WAITING && !post.copied))
  },
}

const forPages = (answer: (asking: Asking) => object) => ({ needs: [], unsigned: true, answer })

const about = (answer: (post: Post, asking: Asking) => object) =>
  forPages(asking => {
    const post = findPost(asking.fields.id)
    return post ? answer(post, asking) : refused('内容已被作者删除')
  })

const bySignedIn = (act: (post: Post, resident: Resident, asking: Asking) => void) =>
  about((post, asking) => {
    if (!asking.resident) return refused('请先登录')
    act(post, asking.resident, asking)
    return done(shown(post, asking))
  })

export const forumEndpoints: Family = {
  'forum/topics/list': forPages(() => done(topics)),
  'forum/posts/list': forPages(asking => {
    const { type = '', topic, films } = asking.fields
    const found = (kinds[type] ?? kinds[''])(asking)
      .filter(post => !topic || post.topic === Number(topic))
      .filter(({ film }) => !films || !!film === (films === '1'))
    return done(found.map(post => shown(post, asking)))
  }),
  'forum/posts/answers': forPages(asking => {
    const answered = kinds.publish(asking).filter(({ comments }) => comments.length)
    return done(answered.map(post => shown(post, asking)))
  }),
  'forum/post/detail': about((post, asking) => done(shown(post, asking))),
  'forum/post/keep': bySignedIn(({ id }, { keeps }) => void (keeps.delete(id) || keeps.add(id))),
  'forum/post/answer': bySignedIn((post, { number: by }, { fields: { content = '' } }) => {
    if (content.trim()) post.comments.push({ by, content, time: timeText(new Date()) })
  }),
}

const page = (title: string, kind: string, untitled = false) => ({
  title,
  untitled,
  text: `<link rel="stylesheet" href="/platform/static/forum.css"><script type="module" src="/platform/static/forum.js"></script><div data-forum="${kind}"></div>`,
})

export const forumPages: Area['pages'] = {
  'static/h5/page/hot.html': page('Pictorn', 'all', true),
  'static/h5/page/forum/forum.html': page('论坛', 'all'),
  'static/h5/page/forum/hot_list.html': page('贴子', 'posts', true),
  'static/h5/page/forum/small_video_list.html': page('小视频', 'films', true),
  'static/h5/page/forum/comment_list.html': page('评论', 'answers'),
  'static/h5/page/forum/praise_list.html': { title: '获赞', text: '还没有人为您的帖子点赞。' },
  'static/h5/page/forum/select_topic.html': page('选择标签', 'topics'),
  'static/h5/page/forum/hot_detail.html': page('帖子', 'one'),
  'static/h5/page/forum/small_video_detail.html': page('小视频', 'one'),
}
