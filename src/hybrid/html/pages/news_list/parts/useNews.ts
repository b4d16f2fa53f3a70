import type { ApiResponse, Id } from '@/api/records'
import type { OlderArticle } from '@/areas/news/older/records'
import { useLoaded, useServer, useTask } from '@/composables/requests'
import { toast } from '@/platform/dialogs'

/** Whether the resident has liked or collected the article. Stands beside the answer's `data`. */
interface Marks {
  like_status?: boolean
  collect_status?: boolean
}

interface ReadNews extends OlderArticle, Marks {
  likes: number
  comments: number
}

type Answer = ApiResponse & Marks & { data: ReadNews }

/** An article of the older news, with its likes and favourites. If the server doesn't tell whether the resident has liked or
 * collected it, taps do nothing. */
export function useNews(news_id: Id) {
  const { get, post } = useServer()
  const { record: news, ...loading } = useLoaded<ReadNews>(async signal => {
    const by = ({ success, data }: ApiResponse) => !!success && !!(data as ReadNews | null)?.title
    const options = { whole: true, by, otherwise: '获取详情失败', signal } as const
    const { data, like_status, collect_status } = await get<Answer>('news/news_detail/getDetailById', { news_id }, options)
    return { ...data, like_status, collect_status }
  }, false)

  const send = (action: string) => post(`news/news/${action}`, { article_id: news_id })

  async function setLike({ like_status, likes }: ReadNews) {
    if (like_status == null) return
    await send(like_status ? 'cancelLike' : 'setLike')
    Object.assign(news.value!, { like_status: !like_status, likes: (Number(likes) || 0) + (like_status ? -1 : 1) })
  }

  async function setCollect({ collect_status }: ReadNews) {
    if (collect_status == null) return
    await send(collect_status ? 'cancelCollect' : 'setCollect')
    news.value!.collect_status = !collect_status
    return () => void toast(collect_status ? '取消收藏成功' : '收藏成功，可在个人中心我的收藏查看TA', { time: 1000 })
  }

  return { news, ...loading, like: useTask(setLike, false).run, collect: useTask(setCollect, false).run }
}
