import { openWindow } from '@/api/opening/openers'
import type { Id } from '@/api/records'
import { hybrid } from '@/api/requests'
import { stored } from '@/api/server'
import type { CultureActivity, CultureRow } from '@/areas/culture/records'
import type { OlderArticle } from '@/areas/news/older/records'
import { textOf } from '@/shared/texts'

/** The lists of the city's culture and sports life. Each endpoint is spelled in a way of its own. */
export interface Kind {
  title: string
  rows: string
  /** What parts the rows. */
  types?: string
  /** The page of one of them, and what that is opened with. */
  page: string
  given?: (id: CultureRow['id']) => object
  /** What a row tells below its title, in place of readers and day. */
  notes?: (row: CultureRow) => string[]
  /** Where one of them is told whole. */
  text?: string
}

/** The day once, if it ends on the day on which it begins. */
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

/** What a list shows of one of them. */
export const rowOf = (kind: Kind, row: CultureRow & { status?: unknown }) => ({
  news: { ...row, title: titleOf(row), path: undefined, update_time: undefined },
  notes: kind.notes?.(row),
  film: kind === kinds.videos,
  over: kind === kinds.activities && row.status == 4 ? '已结束' : '',
})

/** How this office is asked, and tells success. */
export const asked = { tokenRequest: false } as const

export const openPiece = ({ page, given }: Kind, { id }: CultureRow) =>
  openWindow(page, { extras: given?.(id) ?? { detail_id: id } })

/** Names by their numbers, or records; 0 stands for all, which the page has by itself. */
export async function getTypes({ types }: Kind, signal: AbortSignal) {
  if (!types) return []
  type Type = string | { id: Id; name: string }
  const found = await hybrid.get<Record<string, Type>>(types, {}, { ...asked, say: () => {}, signal })
  return Object.entries(found ?? {})
    .map(([number, type]) =>
      type instanceof Object ? { value: textOf(type.id), text: textOf(type.name) } : { value: number, text: textOf(type) },
    )
    .filter(({ value, text }) => value !== '0' && text)
}

interface Text extends Omit<CultureRow, 'id'> {
  source?: string
  content?: string
  /** In place of `content`, of troupes and associations. */
  detail?: string
}

/** One of them, as a page of text shows it. */
export async function getText(kind: Kind, id: CultureRow['id'], signal: AbortSignal): Promise<OlderArticle> {
  const userId = kind === kinds.activities ? stored('jk_user_id') : undefined
  const told = await hybrid.get<Text>(kind.text ?? '', { id, userId }, { ...asked, needs: true, signal })
  return {
    title: told.title ?? told.name ?? '',
    create_time: told.create_time,
    publisher: told.source,
    content: told.content ?? told.detail ?? '',
  }
}
