import { watch } from 'vue'
import { handleImgUrl } from '@/components/pictures'
import { useLoaded, useServer, useTask } from '@/composables/requests'
import { share } from '@/components/share'
import { onEvent } from '@/platform/events'
import { read } from '@/platform/storage'
import { baseUrl } from '@/settings'
import type { Article, ArticleDetail } from './records'

/** Parameters of an article's page. */
export interface ArticleParams {
  globalId?: Article['globalId']
  articleType?: Article['articleType'] | string
  channalId?: Article['channal_id'] | string
}

/**
 * Loads an article again after a sign-in, because the server doesn't tell guests what the resident likes and collects. If one of these
 * `marks` changes during a reload, that starts again, because its answer may be outdated.
 */
export function useReloadedMarks(
  { loading, reload }: Pick<ReturnType<typeof useLoaded>, 'loading' | 'reload'>,
  marks: () => unknown[],
) {
  onEvent('signedIn', reload)
  watch(marks, () => void (loading.value && reload()))
}

/** Loads an article for its own page, and shares it. Guests can do both. */
export function useArticle(
  { globalId = '', articleType = '', channalId = '' }: ArticleParams,
  sharePage: 'news_share' | 'video_share' | 'images_share',
) {
  const params = { globalId, articleType, channalId }
  const isLogin = () => !!read('jk_user_token')
  const { get, post } = useServer()

  const { record, loading, failed, reason, reload } = useLoaded(async signal => {
    if (Object.values(params).includes('')) return
    const options = { needs: 'article_id', tokenRequest: isLogin(), signal } as const
    return get<ArticleDetail>('channal_articles/article/articleDetail', params, options)
  }, false)

  useReloadedMarks({ loading, reload }, () => [record.value?.is_like, record.value?.is_collect])

  const { run: shareArticle } = useTask(
    ({ article_id }: ArticleDetail) => post('channal_articles/article/share', { article_id }),
    false,
  )

  async function showShare() {
    const article = record.value
    if (!article) return
    const link = `${baseUrl}static/h5/page/${sharePage}.html?${new URLSearchParams(params as Record<string, string>)}`
    const isShared = await share(
      { title: article.title, link, picture: handleImgUrl(article.shareImg) || '/static/logo.png' },
      'article',
    )
    if (isShared && isLogin()) shareArticle(article)
  }

  return { article: record, loading, failed, reason, reload, showShare }
}
