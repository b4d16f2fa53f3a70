import type { Control } from '../../city/areas'
import { heyin, type Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { portraitOf, portraits } from './readers'
import { talk } from './talk'

/** Readers' comments on articles, as the city stores them. */

export interface Remark {
  /** Begins with the digits of the article's id. */
  id: number
  /** A resident's number, or a reader's name. */
  by: string
  nickname: string
  headimgurl?: string
  content: string
  time: string
  likes: number
  replies: Remark[]
  /** The reply that this reply answers. */
  to?: Remark
  /** The comment is under review, and hidden from everybody. */
  waits?: boolean
}

/** The picture files of everybody who has written a comment. */
export const readerPortraits = portraits([...talk.matchAll(/^ *(.+?)[>：]/gm)].map(([, name]) => name))

const remarksByArticle = new Map<number, Remark[]>()
let lastNumber = 0
const newId = (article: number) => article * 100_000 + ++lastNumber
export const articleOf = (id: number | string) => Math.floor(Number(id) / 100_000)

/** An article's comments, the newest first. Each article gets a different part of `talk`, the invented comments. */
export function remarksOn(article: number): Remark[] {
  const known = remarksByArticle.get(article)
  if (known) return known
  const threads = talk.trim().split(/\n(?! )/)
  const count = article % 5 ? 4 + ((article * 7) % (threads.length - 4)) : threads.length
  const first = article % threads.length
  const remarks = [...threads.slice(first), ...threads.slice(0, first)].slice(0, count).map((lines, index) => {
    const [text, ...replies] = lines.split('\n')
    const remark = remarkFrom(text, article, index)
    for (const reply of replies) remark.replies.push(remarkFrom(reply, article, index, remark.replies))
    return remark
  })
  remarksByArticle.set(article, remarks)
  return remarks
}

/** Parses a line of `talk`. The times go back a day after every four comments. */
function remarkFrom(text: string, article: number, index: number, earlierReplies: Remark[] = []): Remark {
  const [, nickname, answered, content] = text.match(/^ *(.+?)(?:>(.+?))?：(.*)$/)!
  const id = newId(article)
  const known: Partial<Remark> =
    { 禾音: { by: heyin, headimgurl: 'upload/portraits/heyin.svg' }, 听雨: { headimgurl: '' } }[nickname] ?? {}
  return {
    id,
    by: nickname,
    nickname,
    headimgurl: portraitOf(nickname),
    content,
    time: daysAgo(1 + Math.floor(index / 4), `${21 - (index % 4) * 3}:${10 + earlierReplies.length * 3}`),
    likes: id % 4 ? (id * 5) % 23 : 0,
    replies: [],
    to: earlierReplies.findLast(({ nickname }) => nickname === answered),
    ...known,
  }
}

export const withoutWaiting = (remarks: Remark[]) => remarks.filter(({ waits }) => !waits)

/** All lists of an article: its comments, and the replies to each comment. */
const listsOf = (article: number) => [remarksOn(article), ...remarksOn(article).map(({ replies }) => replies)]

export const findRemark = (id: number | string = '') =>
  listsOf(articleOf(id))
    .flat()
    .find(remark => remark.id === Number(id))

export function removeRemark(remark: Remark) {
  for (const list of listsOf(articleOf(remark.id))) if (list.includes(remark)) list.splice(list.indexOf(remark), 1)
}

/** Adds a resident's comment, which waits for a review, to an article or `below` another comment. */
export function addRemark({ number, profile }: Resident, content: string, article: number, below?: Remark, to?: Remark) {
  const { nickname, headimgurl } = profile
  const written = { by: number, nickname, headimgurl, content, likes: 0, replies: [], to, waits: true }
  const remark: Remark = { id: newId(article), time: timeText(new Date()), ...written }
  if (below) below.replies.push(remark)
  else remarksOn(article).unshift(remark)
  return remark
}

/** Approves waiting comments, either those of `username` or all. */
export const publishComments: Control = ({ fields: { username } }) => {
  for (const remark of [...remarksByArticle.keys()].flatMap(listsOf).flat())
    if (!username || remark.by === username) remark.waits = false
}
