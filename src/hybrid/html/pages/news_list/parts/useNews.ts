import type { ApiResponse, Id } from '@/api/records'
import type { PlainArticle } from '@/areas/news/older/records'
import { useReloadedMarks } from '@/areas/news/useArticle'
import { useLoaded, useServer, useTask } from '@/composables/requests'
import { toast } from '@/platform/dialogs'

/** Whether the resident has liked or collected the article. The answer has these fields beside `data`. */
interface Marks {
  like_status?: boolean
  collect_status?: boolean
}

interface NewsDetail extends PlainArticle, Marks {
  likes: number
  comments: number
}

type Answer = ApiResponse & Marks & { data: NewsDetail }

/**
 * An article of "新闻动态", which residents can like and collect. Taps do nothing if the server doesn't tell whether the resident
 * has already done so.
 */
export function useNews(news_id: Id) {
  const { get, post } = useServer()
  const { record: news, ...loading } = useLoaded<NewsDetail>(async signal => {
    const by = ({ success, data }: ApiResponse) => !!success && !!(data as NewsDetail | null)?.title
    const options = { whole: true, by, otherwise: '获取详情失败', signal } as const
    const { data, like_status, collect_status } = await get<Answer>('news/news_detail/getDetailById', { news_id }, options)
    return { ...data, like_status, collect_status }
  }, false)

  useReloadedMarks(loading, () => [news.value?.like_status, news.value?.collect_status])

  const send = (action: string) => post(`news/news/${action}`, { article_id: news_id })

  async function setLike({ like_status, likes }: NewsDetail) {
    if (like_status == null) return
    await send(like_status ? 'cancelLike' : 'setLike')
    Object.assign(news.value!, { like_status: !like_status, likes: (Number(likes) || 0) + (like_status ? -1 : 1) })
  }

  async function setCollect({ collect_status }: NewsDetail) {
    if (collect_status == null) return
    await send(collect_status ? 'cancelCollect' : 'setCollect')
    news.value!.collect_status = !collect_status
    return () => void toast(collect_status ? '取消收藏成功' : '收藏成功，可在个人中心我的收藏查看TA', { time: 1000 })
  }

  return { news, ...loading, like: useTask(setLike, false).run, collect: useTask(setCollect, false).run }
}
