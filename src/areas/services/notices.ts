import { accepted, dataOf } from '@/api/answers'
import { myAjax } from '@/api/hybridClient'
import type { ApiResponse } from '@/api/records'
import { textOf } from '@/shared/texts'

/** What the government announces, by channel. */

export interface NoticeRow {
  id: number | string
  title: string
  /** To be shown as it comes. */
  time: string
}

export interface Notice {
  title: string
  time: string
  publisher: string
  /** Markup. */
  content: string
}

export interface Channel {
  title: string
  rows: string
  notice: [method: 'get' | 'post', path: string]
  /** The page that shows a notice. */
  page: string
  /** Before a notice's id, where others read it. */
  shared: string
}

export const channels = {
  civil: {
    title: '公务员招考',
    rows: 'home/recruit/getCivil',
    notice: ['post', 'home/recruit/getCivilDetail'],
    page: 'executive_housekeeper/civil_detail',
    shared: 'share/recruit/civil/id/',
  },
  institution: {
    title: '事业单位招考',
    rows: 'home/recruit/getGovernment',
    notice: ['get', 'home/recruit/getGovernmentDetail'],
    page: 'executive_housekeeper/insititution_detail',
    shared: 'share/recruit/government/id/',
  },
  statistics: {
    title: '统计公报',
    rows: 'home/statistic/getList',
    notice: ['get', 'home/statistic/getDetail'],
    page: 'executive_housekeeper/statisitical_detail',
    shared: 'share/statistic/detail/id/',
  },
} satisfies Record<string, Channel>

const isNotice = (member: unknown) => !!textOf((member as NoticeRow | null)?.title)

/** The notices are members of the answer itself. */
export const getNotices = async ({ rows }: Channel, signal: AbortSignal) =>
  Object.values(accepted(await myAjax(rows, 'get', {}, { signal }))).filter(isNotice) as NoticeRow[]

export async function getNotice({ notice: [method, path] }: Channel, id: string, signal: AbortSignal) {
  const answer = await myAjax<ApiResponse & Notice>(path, method, { id }, { signal })
  return dataOf<Notice>({ ...answer, data: answer }, { needs: 'content' })
}
