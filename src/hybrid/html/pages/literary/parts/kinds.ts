import { openWindow } from '@/api/opening/openers'
import type { Id } from '@/api/records'
import { hybrid } from '@/api/requests'
import { stored } from '@/api/server'
import type { CultureActivity, CultureRow } from '@/areas/culture/records'
import type { OlderArticle } from '@/areas/news/older/records'
import { textOf } from '@/shared/texts'

/** The lists of culture and sports. The endpoints' differing capitals are the server's. */
export interface Kind {
  title: string
  rows: string
  /** Endpoint of the rows' types. */
  types?: string
  /** The page of a single entry, and its parameters if they aren't `detail_id`. */
  page: string
  given?: (id: CultureRow['id']) => object
  /** Texts below a row's title, in place of the number of readers and the date. */
  notes?: (row: CultureRow) => string[]
  /** Endpoint of a single entry. */
  text?: string
}

/** Names the date only once if the activity ends on the day on which it begins. */
function periodOf(start: string, end: string) {
  const [day] = start.split(' ')
  return `${start}-${day && end.startsWith(`${day} `) ? end.slice(day.length + 1) : end}`
}

const timeAndPlace = ({ start_time, end_time, address, create_time }: Partial<CultureActivity>) => [
  `时间：${periodOf(textOf(start_time), textOf(end_time))}`,
  `地点：${textOf(address)}`,
  `发布：${textOf(create_time)}`,
]

export const kinds = {
  activities: {
    title: '活动报名',
    rows: 'physical/activities/getlist',
    types: 'physical/activities/gettype',
    page: 'literary/activity_detail',
    notes: timeAndPlace,
    text: 'physical/activities/getDetail/',
  },
  notices: {
    title: '活动预告',
    rows: 'physical/notice/getlist',
    types: 'physical/activities/getType',
    page: 'literary/forecast_detail',
    notes: ({ create_time }) => [`活动时间：${textOf(create_time)}`],
    text: 'physical/notice/getDetail/',
  },
  news: {
    title: '文体动态',
    rows: 'physical/News/getlist',
    types: 'physical/News/gettype',
    page: 'literary/news_detail',
    text: 'physical/News/getdetail',
  },
  videos: {
    title: '文体视频',
    rows: 'physical/videos/getList',
    types: 'physical/videos/getType',
    page: 'literary/video_detail',
  },
  troupes: {
    title: '文体剧团',
    rows: 'physical/Venues/getlist',
    types: 'physical/Venues/gettype',
    page: 'literary/detail',
    given: detailId => ({ detailId, detailType: 'venue' }),
    notes: () => [],
    text: 'physical/Venues/getdetail',
  },
  associations: {
    title: '文体协会',
    rows: 'physical/Union/getlist',
    page: 'literary/detail',
    given: detailId => ({ detailId, detailType: 'gym' }),
    notes: () => [],
    text: 'physical/Union/getdetail',
  },
} satisfies Record<string, Kind>

export const titleOf = ({ title, name }: CultureRow) => title ?? name ?? ''

/** Props of a row's `NewsRow`. */
export const rowOf = (kind: Kind, row: CultureRow & { status?: unknown }) => ({
  news: { ...row, title: titleOf(row), path: undefined, update_time: undefined },
  notes: kind.notes?.(row),
  film: kind === kinds.videos,
  over: kind === kinds.activities && row.status == 4 ? '已结束' : '',
})

/** Options of all requests about culture and sports. */
export const guestOptions = { tokenRequest: false } as const

export const openPiece = ({ page, given }: Kind, { id }: CultureRow) =>
  openWindow(page, { extras: given?.(id) ?? { detail_id: id } })

/** The types for a list's tabs. The server sends names or records by their numbers. 0 means all, a tab that the page adds itself. */
export async function getTypes({ types }: Kind, signal: AbortSignal) {
  if (!types) return []
  type Type = string | { id: Id; name: string }
  const found = await hybrid.get<Record<string, Type>>(types, {}, { ...guestOptions, say: () => {}, signal })
  return Object.entries(found ?? {})
    .map(([number, type]) =>
      type instanceof Object ? { value: textOf(type.id), text: textOf(type.name) } : { value: number, text: textOf(type) },
    )
    .filter(({ value, text }) => value !== '0' && text)
}

interface Text extends Omit<CultureRow, 'id'> {
  source?: string
  content?: string
  /** The text of troupes and associations, in place of `content`. */
  detail?: string
}

/** Loads a single entry for a `TextPage`. */
export async function getText(kind: Kind, id: CultureRow['id'], signal: AbortSignal): Promise<OlderArticle> {
  const userId = kind === kinds.activities ? stored('jk_user_id') : undefined
  const told = await hybrid.get<Text>(kind.text ?? '', { id, userId }, { ...guestOptions, needs: true, signal })
  return {
    title: told.title ?? told.name ?? '',
    create_time: told.create_time,
    publisher: told.source,
    content: told.content ?? told.detail ?? '',
  }
}
