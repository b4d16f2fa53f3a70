import { listOf } from '@/api/answers'
import { openWindow, serverPage } from '@/api/opening/openers'
import type { Id, MenuEntry } from '@/api/records'
import { hybrid } from '@/api/requests'
import { openEntry } from '@/api/opening/targets'
import { FORUM_TAB, showOlderTab } from '@/areas/shell/older'
import type { LoadPage } from '@/composables/paging'
import { toast } from '@/platform/dialogs'
import { countUse } from '@/platform/companies/statistics'
import { top } from '@/platform/views'
import { restoreEmoji } from '@/shared/texts'

/** The kinds of results of the app's search: how each is shown and opened. */

/** Unlike in menus, `path` is the target and `oldPath` the fallback. */
interface FoundService extends Omit<MenuEntry, 'img' | 'newPath' | 'token' | 'certificate'> {
  icon?: string
  title?: string
  oldPath?: string
}

interface FoundPost {
  id: Id
  title: string
  /** Path of the cover on the main server. */
  path?: string
  /** Name of the author. */
  uid?: string
  create_time?: string
  comments?: number | string
}

interface FoundNews extends Omit<FoundPost, 'uid' | 'comments'> {
  /** Picture for sharing. */
  img?: string
  views?: number | string
}

interface FoundVideo {
  id: Id
  type?: number | string
  /** A complete address, not a path. */
  cover_url?: string
  desc?: string
}

interface FoundAffair {
  id: Id
  business_name: string
}

export interface Summary {
  title?: string
  icon?: string
  cover?: string
  facts?: (string | undefined)[]
  /** Number of readers or comments, with its icon. */
  count?: [icon: string, number: number | string | undefined]
}

export interface SearchKind {
  code: number
  label: string
  heading: string
  summaryOf(found: object): Summary
  open(found: object): unknown
}

const kind = <T extends object>(
  code: number,
  label: string,
  heading: string,
  summaryOf: (found: T) => Summary,
  open: (found: T) => unknown,
) => ({ code, label, heading, summaryOf, open }) as SearchKind

/** Opens the main server's page of a post or video. */
function openForumPage(page: string, extras: object) {
  const link = serverPage(`forum/${page}`)
  return openWindow('index/main_search_detail', { extras: { link, urlId: `${page}.html`, ...extras } })
}

function openService({ path, oldPath, title, ...service }: FoundService) {
  countUse('model_pv', { module: service.name })
  if (!path) return toast('暂请期待')
  // The forum is a tab of the older tab shell, over which the search has opened.
  if (path.endsWith('forum/forum.html')) {
    showOlderTab(FORUM_TAB)
    return top()?.close()
  }
  return openEntry({ ...service, name: title || service.name, newPath: path, path: oldPath }, { fromHybrid: true })
}

export const kinds = [
  kind<FoundService>(1, '应用', '相关应用', ({ name, icon }) => ({ title: name, icon }), openService),
  kind<FoundPost>(
    2,
    '论坛',
    '相关论坛',
    ({ title, path, uid, create_time, comments }) => ({
      title: restoreEmoji(title),
      cover: path,
      facts: [uid, create_time],
      count: ['comment', comments],
    }),
    ({ id }) => openForumPage('hot_detail', { postId: id }),
  ),
  kind<FoundNews>(
    3,
    '新闻',
    '相关新闻',
    ({ title, path, create_time, views }) => ({ title, cover: path, facts: [create_time], count: ['eye', views] }),
    ({ id }) => openWindow('news_list/detail', { extras: { detail_id: id } }),
  ),
  kind<FoundVideo>(
    4,
    '视频',
    '相关视频',
    ({ desc, cover_url }) => ({ title: desc || (cover_url && '视频'), cover: cover_url }),
    ({ id, type }) => openForumPage('small_video_detail', { videoId: id, videoType: type }),
  ),
  kind<FoundAffair>(
    5,
    '行政',
    '相关行政办事',
    ({ business_name }) => ({ title: business_name }),
    ({ id }) => openWindow('executive_housekeeper/main_detail', { extras: { pageId: id } }),
  ),
]

export const VIDEOS = 4
export const kindOf = (code: number | string) => kinds.find(kind => kind.code === Number(code))

interface Section {
  second_type: number | string
  list: object[]
}

const options = { tokenRequest: false } as const

/** The first results of each kind. Kinds without results are left out. */
export async function searchAll(name: string, signal: AbortSignal) {
  const answer = await hybrid.get<Record<string, Section>>('search/SearchAll/index', { name }, { ...options, signal })
  const sections = Object.values(answer ?? {})
  return kinds.flatMap(kind => {
    const list = listOf(sections.find(section => Number(section?.second_type) === kind.code)?.list)
    return list.length ? { kind, list } : []
  })
}

export const searchPages =
  (second_type: number, name: string, pageSize: number): LoadPage<object> =>
  async (page, _, signal) => {
    const fields = { name, page, pageSize, second_type }
    return (await hybrid.get<object[]>('search/SearchAll/AllDetail', fields, { ...options, signal })) ?? []
  }
