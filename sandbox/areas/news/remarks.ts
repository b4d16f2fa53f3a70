import type { Control } from '../../city/areas'
import { heyin, type Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { portraitOf, portraits } from './readers'
import { talk } from './talk'

/** Readers' comments on articles. */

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
  /** The reply that this one answers. */
  to?: Remark
  /** Under review: hidden from everybody. */
  waits?: boolean
}

export const readerPortraits = portraits([...talk.matchAll(/^ *(.+?)[>：]/gm)].map(([, name]) => name))

const articles = new Map<number, Remark[]>()
let numbers = 0
const newId = (article: number) => article * 100_000 + ++numbers
export const articleOf = (id: number | string) => Math.floor(Number(id) / 100_000)

/** An article's comments, the newest first. Each article gets a different part of `talk`. */
export function remarksOn(article: number): Remark[] {
  const known = articles.get(article)
  if (known) return known
  const all = talk.trim().split(/\n(?! )/)
  const count = article % 5 ? 4 + ((article * 7) % (all.length - 4)) : all.length
  const first = article % all.length
  const remarks = [...all.slice(first), ...all.slice(0, first)].slice(0, count).map((lines, place) => {
    const [text, ...replies] = lines.split('\n')
    const remark = recall(text, article, place)
    for (const reply of replies) remark.replies.push(recall(reply, article, place, remark.replies))
    return remark
  })
  articles.set(article, remarks)
  return remarks
}

function recall(text: string, article: number, place: number, before: Remark[] = []): Remark {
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
    time: daysAgo(1 + Math.floor(place / 4), `${21 - (place % 4) * 3}:${10 + before.length * 3}`),
    likes: id % 4 ? (id * 5) % 23 : 0,
    replies: [],
    to: before.findLast(({ nickname }) => nickname === answered),
    ...known,
  }
}

export const shown = (remarks: Remark[]) => remarks.filter(({ waits }) => !waits)

/** All lists of an article: its comments, and the replies to each comment. */
const listsOf = (article: number) => [remarksOn(article), ...remarksOn(article).map(({ replies }) => replies)]

export const find = (id: number | string = '') =>
  listsOf(articleOf(id))
    .flat()
    .find(remark => remark.id === Number(id))

export function drop(remark: Remark) {
  for (const list of listsOf(articleOf(remark.id))) if (list.includes(remark)) list.splice(list.indexOf(remark), 1)
}

export function write({ number, profile }: Resident, content: string, article: number, below?: Remark, to?: Remark) {
  const { nickname, headimgurl } = profile
  const written = { by: number, nickname, headimgurl, content, likes: 0, replies: [], to, waits: true }
  const remark: Remark = { id: newId(article), time: timeText(new Date()), ...written }
  if (below) below.replies.push(remark)
  else remarksOn(article).unshift(remark)
  return remark
}

/** Approves waiting comments, either those of `username` or all. */
export const publishComments: Control = ({ fields: { username } }) => {
  for (const remark of [...articles.keys()].flatMap(listsOf).flat()) if (!username || remark.by === username) remark.waits = false
}
