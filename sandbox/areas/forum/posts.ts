import { main } from '../../addresses'
import type { City } from '../../city/city'
import { heyin, type Newcomer, type Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { sceneFile, type Scene } from '../news/scenes'

/** The forum's posts and their comments. New posts wait for a review. */

export const IN_REVIEW = 0
const APPROVED = 1
const REJECTED = 2

export const topics = ['湖边', '茶山', '夜市', '老街', '邻里', '声音'].map((name, index) => ({ id: 301 + index, name }))

/** A post or a comment. */
interface ForumText {
  /** A resident's number, or a name. */
  by: string
  /** Emoji are stored as HTML entities, like "&#128512;". */
  content: string
  time: string
}

export interface Post extends ForumText {
  id: number
  topic: number
  /** A path of the main server, or the complete address of a video's cover. */
  picture?: string
  /** A path of the main server. */
  sound?: string
  /** The complete address of a video. */
  film?: string
  status: number
  comments: ForumText[]
  /** A test resident's copy of a post. The forum shows only the original. */
  copied?: boolean
}

/** The latest first. */
export const posts: Post[] = []

let lastId = 0
export function addPost(post: Omit<Post, 'id' | 'time' | 'status' | 'comments'> & Partial<Post>) {
  const added: Post = { id: ++lastId, time: timeText(new Date()), status: IN_REVIEW, comments: [], ...post }
  const index = posts.findIndex(({ time }) => time <= added.time)
  posts.splice(index < 0 ? posts.length : index, 0, added)
  return added
}

export const findPost = (id: number | string = '') => posts.find(post => post.id === Number(id))
export const removePost = (post: Post) => void posts.splice(posts.indexOf(post), 1)
export const inForum = () => posts.filter(({ status, copied }) => status === APPROVED && !copied)

/** The complete address of a file: some are paths of the main server. */
export const fullAddress = (address: string) => (address.startsWith('http') ? address : main(address))

export const nameOf = (by: string, { residents }: City) =>
  [...residents.values()].find(({ number }) => number === by)?.profile.nickname ?? by

/** Posts with a picture or, without a `scene`, with a recording. Comments begin with their author, as in `by`. */
const pictureAndSoundPosts: [by: string, topic: number, scene: Scene | '', content: string, ...comments: string[]][] = [
  ['弄弦的阿衡', 306, '', '潮汐巷口有位老先生，每天傍晚弹一支曲子。今天录下来了，送给加班的你。'],
  [
    '南风',
    302,
    'teaHills-night',
    '茶山上的露营地，晚上冷不冷？',
    '护林员小陆：十月底去的，夜里六度，营地有热水和毛毯。',
    `${heyin}：带上厚袜子&#128512;`,
  ],
  ['听雨人', 306, '', '老屋檐下的雨。戴上耳机，像回到外婆家的午后。', `${heyin}：听着听着就睡着了`],
  [
    '芦苇荡',
    301,
    'lake-day',
    '求推荐：适合带老人走的环湖路线',
    '摆渡人：从澄湾码头往西走，全程没有台阶，每三百米有一张长椅。',
    `${heyin}：傍晚去，风小一些`,
  ],
  [
    '一勺糖',
    303,
    'market-night',
    '夜市哪家的豆腐脑最好吃',
    '方阿姨：石桥豆制品坊，九点以后去，老板会多给一勺。',
    `${heyin}：同问，加不加香菜？`,
  ],
  ['塔下卖茶的周姐', 306, '', '起风了，望潮塔的风铃响了一下午，客人都舍不得走。'],
  [
    '小满',
    305,
    'bus-dusk',
    '公交卡丢了，司机师傅追了半条街还给我',
    '6路车队：应该的，下次上车前看看口袋。',
    `${heyin}：这位师傅我也遇到过！`,
  ],
  [
    '不带伞',
    304,
    'oldTown-dawn',
    '老街下雨天拍照的三个好位置',
    '小满：钟楼台阶、望潮书店二楼、青石巷口。',
    `${heyin}：青石巷口那张真好看`,
  ],
]
const sounds = ['lute', 'rain', 'bells'].map(name => `static/sounds/${name}.mp3`)

const videoPosts: [by: string, topic: number, scene: Scene, content: string][] = [
  ['采茶人', 302, 'teaHills-dawn', '一分钟看完茶山日出'],
  ['云杉林护林员小陆', 302, 'forest-day', '巡山第九年，今天的雾特别好看。'],
  ['方阿姨', 304, 'oldTown-dusk', '老街的灯一盏一盏亮起来'],
  ['摆渡人', 301, 'lake-dawn', '湖上的雾，像谁在煮茶'],
  ['一勺糖', 303, 'market-dusk', '夜市收摊以后'],
]

const commentFrom = (text: string, days: number): ForumText => {
  const [by, content] = text.split('：')
  return { by, content, time: daysAgo(days, '21:40') }
}

for (const [index, [by, topic, scene, content, ...comments]] of pictureAndSoundPosts.entries()) {
  const [picture, sound] = scene ? [sceneFile(scene)] : [undefined, sounds.shift()]
  const parsed = comments.map(text => commentFrom(text, index))
  addPost({ by, topic, content, picture, sound, time: daysAgo(index, '20:15'), status: APPROVED, comments: parsed })
}
for (const [index, [by, topic, scene, content]] of videoPosts.entries())
  addPost({
    by,
    topic,
    content,
    picture: sceneFile(scene),
    film: main(`upload/news/${scene}.webm`),
    time: daysAgo(1 + index, '18:30'),
    status: APPROVED,
  })

const ownPosts: [scene: Scene | '', status: number, content: string][] = [
  ['lake-dusk', IN_REVIEW, '今天的晚霞&#128525;，湖边站满了人'],
  ['', IN_REVIEW, '有没有一起晨跑的邻居？六点半，澄湾码头见'],
  ['oldTown-day', APPROVED, '青石巷的桂花开了，走过去一身香'],
  ['', APPROVED, '捡到一把蓝色雨伞，放在望潮书店的前台了'],
  ['market-dawn', APPROVED, '早市第一锅豆浆，五点四十出锅'],
  ['', REJECTED, '转卖音乐会门票两张，加价不多'],
  ['teaHills-day', APPROVED, '跟着外婆采了一上午茶，才装满半个篮子'],
  ['', APPROVED, '请问老城区哪里可以修收音机？'],
  ['bus-day', APPROVED, '6路车新换的座椅，是软的&#128512;'],
  ['lanterns-night', APPROVED, '自己扎的兔子灯，耳朵有点歪'],
  ['', APPROVED, '谢谢昨晚帮我推车的两位年轻人'],
  ['forest-dawn', APPROVED, '云杉林步道下雨后有点滑，慢慢走'],
]

/** A new resident's posts, and the ids of their favourites. */
export function initialPosts({ number, like }: Newcomer) {
  if (like !== heyin) return { collectedPosts: new Set<number>() }
  for (const [index, [scene, status, content]] of ownPosts.entries())
    addPost({
      by: number,
      topic: topics[index % topics.length].id,
      content,
      picture: scene && sceneFile(scene),
      time: daysAgo(index * 3, '19:05'),
      status,
      copied: number !== heyin,
    })
  const collected = posts.filter(({ by }) => ['南风', '听雨人', '小满', '摆渡人', '方阿姨'].includes(by))
  return { collectedPosts: new Set(collected.map(({ id }) => id)) }
}

/** A resident's comments with their posts, the latest first. Includes those of the account whose data was copied. */
export const commentsOf = ({ number, like }: Resident) =>
  posts
    .flatMap(post => post.comments.filter(({ by }) => by === number || by === like).map(comment => ({ ...comment, post })))
    .sort((one, other) => (one.time < other.time ? 1 : -1))

/** Approves a resident's waiting posts, or rejects them if there is a reason. */
export function decidePosts({ number }: Resident, reason?: string) {
  for (const post of posts) if (post.by === number && post.status === IN_REVIEW) post.status = reason ? REJECTED : APPROVED
}
