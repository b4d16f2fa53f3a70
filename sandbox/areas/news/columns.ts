/*
 * Serves the columns of the news: the list with a resident's own follow marks, the articles page
 * by page, and following itself. The stories are published once, when the module loads, and then
 * matched to their columns by index. What a resident follows is kept in the set `columns`, which
 * `doSubscriber` changes and the other endpoints consult.
 */
import type { Channel } from '@/areas/news/records'
import { done, openToGuests, refused, signedIn, type Endpoints } from '../../city/frame'
import { heyin, nuanzhou, type Resident } from '../../city/residents'
import { publishMore } from './articles'
import { pageAfter } from './channels'
import { columnStories } from './columnStories'

declare module '../../city/residents' {
  interface Resident {
    /** The `channal_id` of each column that the resident follows. */
    columns: Set<number>
  }
}

/** Titles of the columns. The names are those of their cover files. */
const titles = {
  lake: '澄湾观察',
  taste: '老街味道',
  health: '健康有约',
  weekend: '周末去哪儿',
  photos: '城市影像',
  travel: '出行早知道',
  craft: '身边的手艺',
  night: '潮声夜读',
  homes: '社区里的人',
  school: '云杉课堂',
  field: '田间来信',
  law: '普法一刻钟',
}

export type ColumnName = keyof typeof titles

/**
 * Ids come from the position in `titles`: 'lake' gets 900 and 52001, 'photos', the fifth, 904 and
 * 52005. Add new columns at the end: one in the middle would shift the later ids, while
 * `initialColumns` names channels by fixed numbers.
 */
const columns = Object.entries(titles).map(([name, title], index) => ({
  id: 900 + index,
  channal_id: 52001 + index,
  channal_name: title,
  channal_type: 0 as const,
  front_cover: `upload/columns/${name}.svg`,
}))

const columnOf = (name: ColumnName) => columns[Object.keys(titles).indexOf(name)]

/**
 * The columns' articles, with ids from 8900 down. They name their column, and a video stands in `content` in place of
 * `extraJson`.
 */
const columnArticles = publishMore(
  columnStories.map(({ story }) => story),
  8900,
).map(({ article: { extraJson, ...article }, ...piece }, index) => {
  // `publishMore` keeps the order of the stories, so the same index finds the row that an article
  // came from.
  const { channal_id, channal_name, front_cover } = columnOf(columnStories[index].column)
  return { ...piece, article: { ...article, channal_id, channal_name, front_cover, content: extraJson } }
})

/** Ids of the columns that a resident follows at first. */
export const initialColumns = (like: string): Set<number> =>
  new Set({ [heyin]: [52001, 52002, 52003, 52004, 52005], [nuanzhou]: [52003, 52009] }[like])

/**
 * Without a resident the comparison yields `undefined`, so a guest sees each column as not
 * followed.
 */
const shownTo = (resident?: Resident): Channel[] =>
  columns.map(column => ({ ...column, subscriber_flag: resident?.columns.has(column.channal_id) ? 1 : 0 }))

export const columnEndpoints: Endpoints = {
  'channal_articles/article/mySubscriber': openToGuests(['type'], ({ resident, fields }) =>
    fields.type === '1' && !resident ? refused('请先登录', 201) : done(shownTo(resident)),
  ),
  'channal_articles/article/subscriberList': openToGuests(['pageSize', 'page'], ({ resident, fields }) => {
    const { channal_id, type } = fields
    if (type === '1' && !resident) return refused('请先登录', 201)
    // Type 1 asks for the followed columns, and `resident!` holds because guests were refused
    // above. Otherwise a `channal_id` such as '52003' picks one column, and a missing or empty one
    // lets all through.
    const isAsked = (column: number) =>
      type === '1' ? resident!.columns.has(column) : !channal_id || column === Number(channal_id)
    // Filtering comes before paging, since the cursor counts positions in the filtered list.
    const { rows, orderIndex } = pageAfter(
      columnArticles.filter(({ article }) => isAsked(article.channal_id)),
      fields,
    )
    return done(rows, { orderIndex })
  }),
  'channal_articles/article/getSubscriberInfo': openToGuests(['channal_id', 'type'], ({ resident, fields }) => {
    const column = shownTo(resident).find(({ channal_id }) => channal_id === Number(fields.channal_id))
    return column ? done(undefined, column) : refused('该栏目不存在')
  }),
  'channal_articles/article/doSubscriber': signedIn(['type', 'channal_id'], ({ resident, fields }) => {
    const id = Number(fields.channal_id)
    if (!columns.some(({ channal_id }) => channal_id === id)) return refused('该栏目不存在')
    // Any type but '1' unfollows. Repeating either request changes nothing, because the ids are in
    // a set.
    if (fields.type === '1') resident.columns.add(id)
    else resident.columns.delete(id)
    return done()
  }),
}
