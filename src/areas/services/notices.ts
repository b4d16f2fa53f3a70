import type { Id } from '@/api/records'
import { hybrid } from '@/api/requests'
import { textOf } from '@/shared/texts'

/** Public notices of the government, in three channels. */

interface NoticeRow {
  id: Id
  title: string
  /** Already formatted for display. */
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
  /** Path for `shareNews`, without the notice's id at its end. */
  shared: string
}

export const channels = {
  civil: {
    title: '公务员招考',
    rows: 'home/recruit/getCivil',
    notice: ['post', 'home/recruit/getCivilDetail'],
    page: 'executive_housekeeper/civil_detail',
    shared: 'recruit/civil/id/',
  },
  institution: {
    title: '事业单位招考',
    rows: 'home/recruit/getGovernment',
    notice: ['get', 'home/recruit/getGovernmentDetail'],
    page: 'executive_housekeeper/insititution_detail',
    shared: 'recruit/government/id/',
  },
  statistics: {
    title: '统计公报',
    rows: 'home/statistic/getList',
    notice: ['get', 'home/statistic/getDetail'],
    page: 'executive_housekeeper/statisitical_detail',
    shared: 'statistic/detail/id/',
  },
} satisfies Record<string, Channel>

const isNotice = (member: unknown) => !!textOf((member as NoticeRow | null)?.title)

/** The notices are members of the answer object, beside its status fields. */
export async function getNotices({ rows }: Channel, signal: AbortSignal) {
  const answer = await hybrid.get(rows, {}, { whole: true, tokenRequest: false, signal })
  return Object.values(answer).filter(isNotice) as NoticeRow[]
}

export const getNotice = ({ notice: [method, path] }: Channel, id: string, signal: AbortSignal) =>
  hybrid[method]<Notice>(path, { id }, { whole: true, needs: 'content', tokenRequest: false, signal })
