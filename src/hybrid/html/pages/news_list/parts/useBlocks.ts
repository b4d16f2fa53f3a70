import { reactive } from 'vue'
import type { Question } from '@/api/prefetch'
import { quietly, rowsOf } from '@/api/answers'
import type { MenuGroup } from '@/api/records'
import { newer } from '@/api/requests'
import { picturesOf } from '@/areas/news/articles'
import { useFollowing } from '@/areas/news/columns'
import * as page from '@/areas/news/frontPage'
import type { Article, Channel } from '@/areas/news/records'
import { useLoaded, useServer } from '@/composables/requests'
import { read } from '@/platform/storage'

const ask = <T>([path, fields]: Question, signal: AbortSignal) => newer.get<T[]>(path, fields, { tokenRequest: false, signal })

/**
 * The blocks of the front page around its articles. A failed reload keeps a block's content and shows no message. Blocks below
 * the first screen load after `askForRest`.
 */
export function useBlocks() {
  const { get } = useServer()
  let askForRest!: () => void
  const restStarts = new Promise<void>(resolve => (askForRest = resolve))

  const useBlock = <T>(
    ask: (signal: AbortSignal) => Promise<T[] | undefined>,
    restStarts?: Promise<void>,
    shows: (row: T) => boolean = () => true,
  ) =>
    useLoaded(async signal => {
      await restStarts
      return rowsOf(await ask(signal).catch(quietly))?.filter(shows)
    }, false)
  const useArticles = (question: Question, restStarts?: Promise<void>) =>
    useBlock<Article>(
      signal => ask(question, signal),
      restStarts,
      article => !!article.title || picturesOf(article).length > 0,
    )

  const first = reactive({
    banners: useArticles(page.banners),
    activities: useBlock<Channel>(
      signal => ask(page.activities, signal),
      undefined,
      ({ channal_name }) => !!channal_name,
    ),
    menu: useBlock<MenuGroup>(signal => ask(page.menu, signal)),
    adverts: useArticles(page.adverts),
    recommended: useArticles(page.recommended),
  })

  const getColumns = (signal: AbortSignal) =>
    get<Channel[]>('channal_articles/article/mySubscriber', { type: read('jk_user_token') ? 1 : 0 }, { signal })
  const columns = useBlock(getColumns, restStarts)
  const rest = reactive({
    columns,
    moreAdverts: useArticles(page.moreAdverts, restStarts),
    lastAdverts: useArticles(page.lastAdverts, restStarts),
    videos: useArticles(page.videos, restStarts),
  })

  useFollowing(columns)

  function refresh() {
    for (const block of Object.values({ ...first, ...rest }))
      // A reload would interrupt a playing video.
      if (block !== rest.videos || !rest.videos.record) block.reload()
  }

  return { first, rest, refresh, askForRest }
}
