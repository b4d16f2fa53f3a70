import { openWindow } from '@/api/opening/openers'
import type { Id } from '@/api/records'
import { hybrid } from '@/api/requests'
import { stored } from '@/api/server'
import type { CultureActivity, CultureRow } from '@/areas/culture/records'
import type { PlainArticle } from '@/areas/news/older/records'
import { textOf } from '@/shared/texts'

/** A list of culture and sports. The server spells its endpoints with differing capitals. */
export interface Kind {
  title: string
  rowsPath: string
  /** Endpoint of the types that the rows can be filtered by. */
  typesPath?: string
  /** The page of a single entry. */
  page: string
  /** Parameters of that page. Without this function it gets `detail_id`. */
  extrasOf?: (id: CultureRow['id']) => object
  /** Texts below a row's title, in place of the number of readers and the date. */
  notes?: (row: CultureRow) => string[]
  /** Endpoint of a single entry. */
  detailPath?: string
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
    rowsPath: 'physical/activities/getlist',
    typesPath: 'physical/activities/gettype',
    page: 'literary/activity_detail',
    notes: timeAndPlace,
    detailPath: 'physical/activities/getDetail/',
  },
  notices: {
    title: '活动预告',
    rowsPath: 'physical/notice/getlist',
    typesPath: 'physical/activities/getType',
    page: 'literary/forecast_detail',
    notes: ({ create_time }) => [`活动时间：${textOf(create_time)}`],
    detailPath: 'physical/notice/getDetail/',
  },
  news: {
    title: '文体动态',
    rowsPath: 'physical/News/getlist',
    typesPath: 'physical/News/gettype',
    page: 'literary/news_detail',
    detailPath: 'physical/News/getdetail',
  },
  videos: {
    title: '文体视频',
    rowsPath: 'physical/videos/getList',
    typesPath: 'physical/videos/getType',
    page: 'literary/video_detail',
  },
  troupes: {
    title: '文体剧团',
    rowsPath: 'physical/Venues/getlist',
    typesPath: 'physical/Venues/gettype',
    page: 'literary/detail',
    extrasOf: detailId => ({ detailId, detailType: 'venue' }),
    notes: () => [],
    detailPath: 'physical/Venues/getdetail',
  },
  associations: {
    title: '文体协会',
    rowsPath: 'physical/Union/getlist',
    page: 'literary/detail',
    extrasOf: detailId => ({ detailId, detailType: 'gym' }),
    notes: () => [],
    detailPath: 'physical/Union/getdetail',
  },
} satisfies Record<string, Kind>

export const titleOf = ({ title, name }: CultureRow) => title ?? name ?? ''

/** Props of the `NewsRow` that shows a row, with its `front_cover` and `create_time`. `over` is a label on the cover. */
export const newsRowOf = (kind: Kind, row: CultureRow & { status?: unknown }) => ({
  news: { ...row, title: titleOf(row), path: undefined, update_time: undefined },
  notes: kind.notes?.(row),
  film: kind === kinds.videos,
  over: kind === kinds.activities && row.status == 4 ? '已结束' : '',
})

/** Options of requests that need no session. */
export const guestOptions = { tokenRequest: false } as const

export const openDetail = ({ page, extrasOf }: Kind, { id }: CultureRow) =>
  openWindow(page, { extras: extrasOf?.(id) ?? { detail_id: id } })

/**
 * The types for a list's tabs. The server sends them by number, each as a name or as a record. Number 0 means all types; the page
 * adds that tab itself.
 */
export async function getTypes({ typesPath }: Kind, signal: AbortSignal) {
  if (!typesPath) return []
  type Type = string | { id: Id; name: string }
  const found = await hybrid.get<Record<string, Type>>(typesPath, {}, { ...guestOptions, say: () => {}, signal })
  return Object.entries(found ?? {})
    .map(([number, type]) =>
      type instanceof Object ? { value: textOf(type.id), text: textOf(type.name) } : { value: number, text: textOf(type) },
    )
    .filter(({ value, text }) => value !== '0' && text)
}

interface CultureDetail extends Omit<CultureRow, 'id'> {
  source?: string
  content?: string
  /** The text of troupes and associations, in place of `content`. */
  detail?: string
}

/** Loads a single entry for a `TextPage`. */
export async function getText(kind: Kind, id: CultureRow['id'], signal: AbortSignal): Promise<PlainArticle> {
  const userId = kind === kinds.activities ? stored('jk_user_id') : undefined
  const detail = await hybrid.get<CultureDetail>(kind.detailPath ?? '', { id, userId }, { ...guestOptions, needs: true, signal })
  return {
    title: detail.title ?? detail.name ?? '',
    create_time: detail.create_time,
    publisher: detail.source,
    content: detail.content ?? detail.detail ?? '',
  }
}
