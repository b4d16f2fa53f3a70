/*
 * Builds independently loading blocks for the front page, each from a request and a filter that
 * drops incomplete rows. All go through `useBlock`, which lets the lower ones wait for one shared
 * promise before they request anything. The caller gets both groups, a `refresh` for them and the
 * function that releases the lower group.
 */
import { reactive } from 'vue'
import type { PublicRequest } from '@/api/prefetch'
import { failQuietly, maybeList } from '@/api/answers'
import type { MenuGroup } from '@/api/records'
import { newer } from '@/api/requests'
import { picturesOf } from '@/areas/news/articles'
import { useReloadedFollows } from '@/areas/news/columns'
import * as page from '@/areas/news/frontPage'
import type { Article, Channel } from '@/areas/news/records'
import { useLoaded, useServer } from '@/composables/requests'
import { read } from '@/platform/storage'

const request = <T>([path, fields]: PublicRequest, signal: AbortSignal) =>
  newer.get<T[]>(path, fields, { tokenRequest: false, signal })

/**
 * The blocks of the front page around its articles. The `upper` ones stand on the first screen and load at once, the `lower` ones
 * load after `loadLower`. If a reload fails, the block keeps its content, and no message shows.
 */
export function useBlocks() {
  const { get } = useServer()
  let loadLower!: () => void
  // A promise settles only once, so further calls of `loadLower` do nothing, and later reloads of
  // the lower blocks pass the wait at once.
  const lowerStart = new Promise<void>(resolve => (loadLower = resolve))

  const useBlock = <T>(
    load: (signal: AbortSignal) => Promise<T[] | undefined>,
    start?: Promise<void>,
    isComplete: (row: T) => boolean = () => true,
  ) =>
    useLoaded(async signal => {
      await start
      // Without a list the result is undefined rather than an empty array, which keeps "nothing
      // loaded" distinct from "no rows".
      return maybeList(await load(signal).catch(failQuietly))?.filter(isComplete)
    }, false)
  // An article needs a title or at least one picture, otherwise its row would appear blank.
  const useArticles = (query: PublicRequest, start?: Promise<void>) =>
    useBlock<Article>(
      signal => request(query, signal),
      start,
      article => !!article.title || picturesOf(article).length > 0,
    )

  const upper = reactive({
    banners: useArticles(page.banners),
    activities: useBlock<Channel>(
      signal => request(page.activities, signal),
      undefined,
      ({ channal_name }) => !!channal_name,
    ),
    menu: useBlock<MenuGroup>(signal => request(page.menu, signal)),
    adverts: useArticles(page.adverts),
    recommended: useArticles(page.recommendedNews),
  })

  // The token is looked up at each load, so a reload after signing in sends `type` 1 instead of 0.
  const getColumns = (signal: AbortSignal) =>
    get<Channel[]>('channal_articles/article/mySubscriber', { type: read('jk_user_token') ? 1 : 0 }, { signal })
  const columns = useBlock(getColumns, lowerStart)
  // `reactive` unwraps the refs inside the blocks, which is why `refresh` reads
  // `lower.videos.record` without `.value`.
  const lower = reactive({
    columns,
    moreAdverts: useArticles(page.moreAdverts, lowerStart),
    lastAdverts: useArticles(page.lastAdverts, lowerStart),
    videos: useArticles(page.videos, lowerStart),
  })

  useReloadedFollows(columns)

  function refresh() {
    // The videos are skipped only once they have a record, so a refresh can still fetch them after
    // a failed first load.
    for (const block of Object.values({ ...upper, ...lower }))
      // A reload would interrupt a playing video.
      if (block !== lower.videos || !lower.videos.record) block.reload()
  }

  return { upper, lower, refresh, loadLower }
}
