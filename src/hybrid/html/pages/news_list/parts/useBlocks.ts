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
 * What stands on the front page beside its articles. What cannot be had keeps what it showed, and says nothing: the rest of the
 * page stands. What lies below the first screen waits for `askForRest`.
 */
export function useBlocks() {
  const { get } = useServer()
  let askForRest!: () => void
  const turn = new Promise<void>(resolve => (askForRest = resolve))

  const useBlock = <T>(
    ask: (signal: AbortSignal) => Promise<T[] | undefined>,
    turn?: Promise<void>,
    shows: (row: T) => boolean = () => true,
  ) =>
    useLoaded(async signal => {
      await turn
      return rowsOf(await ask(signal).catch(quietly))?.filter(shows)
    }, false)
  const useArticles = (question: Question, turn?: Promise<void>) =>
    useBlock<Article>(
      signal => ask(question, signal),
      turn,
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
  const columns = useBlock(getColumns, turn)
  const rest = reactive({
    columns,
    moreAdverts: useArticles(page.moreAdverts, turn),
    lastAdverts: useArticles(page.lastAdverts, turn),
    videos: useArticles(page.videos, turn),
  })

  useFollowing(columns)

  function refresh() {
    for (const block of Object.values({ ...first, ...rest }))
      // One of the videos may be playing.
      if (block !== rest.videos || !rest.videos.record) block.reload()
  }

  return { first, rest, refresh, askForRest }
}
