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
  /** HTML. */
  content: string
}

export interface Channel {
  title: string
  listPath: string
  detail: [method: 'get' | 'post', path: string]
  /** The page that shows a notice. */
  page: string
  /** Path of the page that is shared, without the notice's id at its end. */
  sharePath: string
}

export const channels = {
  civil: {
    title: '公务员招考',
    listPath: 'home/recruit/getCivil',
    detail: ['post', 'home/recruit/getCivilDetail'],
    page: 'executive_housekeeper/civil_detail',
    sharePath: 'recruit/civil/id/',
  },
  institution: {
    title: '事业单位招考',
    listPath: 'home/recruit/getGovernment',
    detail: ['get', 'home/recruit/getGovernmentDetail'],
    page: 'executive_housekeeper/insititution_detail',
    sharePath: 'recruit/government/id/',
  },
  statistics: {
    title: '统计公报',
    listPath: 'home/statistic/getList',
    detail: ['get', 'home/statistic/getDetail'],
    page: 'executive_housekeeper/statisitical_detail',
    sharePath: 'statistic/detail/id/',
  },
} satisfies Record<string, Channel>

const isNotice = (member: unknown) => !!textOf((member as NoticeRow | null)?.title)

/** The notices are members of the answer object, beside its status fields. */
export async function getNotices({ listPath }: Channel, signal: AbortSignal) {
  const answer = await hybrid.get(listPath, {}, { whole: true, tokenRequest: false, signal })
  return Object.values(answer).filter(isNotice) as NoticeRow[]
}

export const getNotice = ({ detail: [method, path] }: Channel, id: string, signal: AbortSignal) =>
  hybrid[method]<Notice>(path, { id }, { whole: true, needs: 'content', tokenRequest: false, signal })
