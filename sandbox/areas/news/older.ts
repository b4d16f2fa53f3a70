/*
 * Serves two article lists, text news and video news, with details, comments, likes and
 * favourites. The text lists are cut from the shared articles when the module loads and get their
 * own times, which `pageAfter` uses as the cursor from page to page. Video dates are worked out
 * for each request, and there the id is the cursor. Likes and favourites use the handlers of the
 * main article endpoints, and comments the same store, so both sides see one state. Only `reads`
 * is kept here, in memory, and starts empty with the process.
 */
import { main, outside } from '../../addresses'
import type { Area } from '../../city/areas'
import { done, openToGuests, refused, signedIn, type Endpoints } from '../../city/frame'
import { daysAgo } from '../../times'
import { detailOf, longArticles, markupOf, published, shortArticles, type Piece } from './articles'
import { asReadBy, commentEndpoints } from './comments'
import { favouriteEndpoints } from './favourites'
import { addRemark, remarksOn, withoutWaiting } from './remarks'
import { sceneFile, type Scene } from './scenes'

/** Endpoints of the lists "新闻动态" and "视频新闻". They show the same articles as the news channels. */

/** Texts (10), pictures (30) and videos (40). Some are in no list, but a resident's own comments link to them. */
const readableArticles = () => [...published.values()].filter(({ article }) => [10, 30, 40].includes(article.articleType))

/** How often each article was opened from these lists since the start. */
const reads = new Map<number, number>()
/**
 * Without `reads` the number is fixed for each id and lies between 800 and 9799: 9560 gives 800 +
 * 2720 = 3520. `foundNews` calls this once at load, so its numbers leave out later reads.
 */
const viewsOf = (id: number) => 800 + ((id * 37) % 9000) + (reads.get(id) ?? 0)

/** Three articles a day. The first five are recommended. */
const withListTimes = (pieces: Piece[]) =>
  pieces.map((piece, index) => ({
    piece,
    update_time: daysAgo(1 + Math.floor(index / 3), `${19 - (index % 3) * 4}:20`).slice(0, 16),
    is_recommend: index < 5 ? 1 : 0,
  }))

/**
 * Judges by the source, not the subject: '司法局', '民政局' and '政务服务中心' make a notice, and a story
 * without a source isn't one. Lists 2 and 3 use this test in opposite ways, so they share no
 * article.
 */
const isNotice = ({ story }: Piece) => /司法|民政|政务/.test(story.from ?? '')
/** By `type`: 1 top stories, 2 local news, 3 notices of offices. */
const kinds: Record<string, ReturnType<typeof withListTimes>> = {
  1: withListTimes(longArticles.filter(({ article }) => article.articleType === 10)),
  2: withListTimes(shortArticles.filter(piece => !isNotice(piece)).slice(0, 60)),
  3: withListTimes(shortArticles.filter(isNotice).slice(0, 7)),
}
/**
 * Flattened in the order of the keys, top stories first. `olderOpenings` takes its sample article
 * from the first row.
 */
const allListed = Object.values(kinds).flat()

/** The page that follows the row with that `update_time`, and the page's last row. */
function pageAfter<R extends { update_time: string }>(rows: R[], time: string | undefined, count: string) {
  // Without a time the page starts at the top. An unknown time gives -1 + 1 = 0, which is the
  // first page again. Searching from the end passes all rows with that time, so none of them comes
  // twice.
  const start = time ? rows.findLastIndex(({ update_time }) => update_time === time) + 1 : 0
  const page = rows.slice(start, start + Number(count))
  return { page, last: page.at(-1) }
}

/** In these lists articles have relative picture paths, and name their source. */
const withSource = (content: string) =>
  `${content.replaceAll('http://city.localhost:PORT/platform', '')}<p>本文同时刊于<a href="${outside('paper/index.html')}"><b>Quistel日报</b></a></p>`

const news: Endpoints = {
  'news/news/getNewsList': openToGuests(['page_cnt', 'is_recommend', 'type'], ({ fields }) => {
    // An unknown `type` gives an empty list instead of an error.
    const { page, last } = pageAfter(kinds[fields.type] ?? [], fields.update_time, fields.page_cnt)
    const rows = page.map(({ piece: { id, article, story }, update_time }) => ({
      id,
      path: sceneFile(story.scenes[0]),
      title: article.title,
      views: viewsOf(id),
      update_time,
    }))
    // The time of the last row is what `pageAfter` needs in `fields.update_time` to continue. On
    // an empty page there is no last row, and both values are undefined.
    return done(rows, { update_time: last?.update_time, is_recommend: last?.is_recommend })
  }),
  'news/news_detail/getDetailById': openToGuests(['news_id'], ({ resident, fields }) => {
    const id = Number(fields.news_id)
    const piece = readableArticles().find(piece => piece.id === id)
    if (!piece) return refused('这条新闻已下线')
    // Counted before `viewsOf` runs below, so the number in the answer includes this reading. A
    // refused id isn't counted.
    reads.set(id, (reads.get(id) ?? 0) + 1)
    const { likes, is_like, is_collect, comment_list } = asReadBy(resident, detailOf(piece))
    const { title, articleFrom: publisher, publishTime } = piece.article
    // Takes the time from the lists, so that the detail page agrees with them. An article in no
    // list falls back to its own publishing time.
    const update_time = allListed.find(row => row.piece === piece)?.update_time ?? publishTime
    const record = { title, publisher, update_time, views: viewsOf(id), likes }
    return done(
      { ...record, comments: comment_list?.count, content: withSource(markupOf(piece.story)) },
      { like_status: is_like === 1, collect_status: is_collect === 1 },
    )
  }),
  'news/news/getComment': openToGuests(['page_cnt', 'article_id'], ({ fields }) => {
    // Only the comments themselves are listed, without their replies. They keep the order of
    // `remarksOn`, the newest first, which the paging below continues.
    const remarks = withoutWaiting(remarksOn(Number(fields.article_id))).map(({ nickname, headimgurl, content, time }) => ({
      nickname,
      headimgurl,
      content,
      update_time: time.slice(0, 16),
    }))
    const { page, last } = pageAfter(remarks, fields.update_time, fields.page_cnt)
    return done(page, { update_time: last?.update_time })
  }),
  'news/news/getUserComment': signedIn(['page_cnt'], ({ resident, fields }) => {
    // `addRemark` signs a comment with the resident's number, while those parsed from `talk` carry
    // `heyin` or a reader's name. Checking `like` too finds the invented comments that belong to
    // this resident.
    const own = [resident.number, resident.like]
    const comments = readableArticles().flatMap(({ id, article, story }) =>
      remarksOn(id)
        .flatMap(remark => [remark, ...remark.replies])
        .filter(({ by }) => own.includes(by))
        .map(({ content, time }) => ({
          content,
          update_time: time,
          article_id: id,
          title: article.title,
          path: sceneFile(story.scenes[0]),
        })),
    )
    // The comments were gathered article by article, so they have to be sorted, the newest first,
    // before `pageAfter` cuts a page. Comparing them as text relies on times that begin with the
    // year and have a fixed width.
    comments.sort((one, other) => (one.update_time < other.update_time ? 1 : -1))
    const { page, last } = pageAfter(comments, fields.update_time, fields.page_cnt)
    return done(page, { update_time: last?.update_time })
  }),
  'news/news/setComment': signedIn(['article_id', 'content'], ({ resident, fields: { article_id, content } }) => {
    // Checked before `addRemark`, so a refused comment is never stored.
    if (/加微信|代开|刷单/.test(content)) return refused('您的评论含有敏感词，请修改后再提交')
    // Here comments appear without a review.
    addRemark(resident, content, Number(article_id)).waits = false
    return done()
  }),
  'news/news/setLike': commentEndpoints['channal_articles/article/setLike'],
  'news/news/cancelLike': commentEndpoints['channal_articles/article/cancelLike'],
  'news/news/setCollect': favouriteEndpoints['channal_articles/article/setCollect'],
  'news/news/cancelCollect': favouriteEndpoints['channal_articles/article/cancelCollect'],
}

const videoScenes: Scene[] = [
  'lake-dawn',
  'forest-day',
  'lanterns-night',
  'market-dusk',
  'teaHills-dawn',
  'oldTown-dusk',
  'bus-day',
]

/**
 * Only the first scene counts, because `videoNews` names the video file after it.
 */
const newsWithVideo = shortArticles.filter(({ story }) => videoScenes.includes(story.scenes[0]))

/** The evening news: one video a day. */
const videoNews = () =>
  newsWithVideo.map(({ id, article, story }, index) => ({
    id,
    title: article.title,
    time: daysAgo(index).slice(0, 10),
    source: 'Quistel电视台',
    views: viewsOf(id),
    front_cover: sceneFile(story.scenes[0]),
    path: `upload/news/${story.scenes[0]}.webm`,
  }))

const videos: Endpoints = {
  'news/qs_news/getList': openToGuests(['type1', 'type2', 'total'], ({ fields: { type1, type2, lastId, total } }) => {
    // `type1` holds the first and last day of a range, separated by a comma and both included.
    // `type2` is the beginning of a date, so a year and month keep just that month. If either is
    // empty, it excludes nothing.
    const [from, to] = type1.split(',')
    const matching = videoNews().filter(({ time }) => (!type1 || (from <= time && time <= to)) && time.startsWith(type2))
    // Continues after the video with that id. An unknown id gives -1 + 1 = 0 and starts from the
    // top again.
    const start = lastId ? matching.findIndex(({ id }) => id === Number(lastId)) + 1 : 0
    return done(matching.slice(start, start + Number(total)))
  }),
  'news/qs_news/getDetail': openToGuests(['id'], ({ fields }) => {
    const video = videoNews().find(({ id }) => id === Number(fields.id))
    return video ? done(video) : refused('这条视频已下线')
  }),
}

/** Results for the app's search. */
export const foundNews = allListed.map(({ piece: { id, article, story }, update_time }) => ({
  id,
  img: main(sceneFile(story.scenes[0])),
  path: sceneFile(story.scenes[0]),
  img_width: 800,
  img_height: 500,
  title: article.title,
  create_time: update_time,
  views: viewsOf(id),
}))

export const olderEndpoints: Endpoints = { ...news, ...videos }

/** The web pages behind shared links. */
export const olderPages: Area['pages'] = Object.fromEntries([
  ...allListed.map(({ piece: { id, article } }) => [
    `share/news/detail/id/${id}`,
    { title: article.title, text: `${article.summary} 打开 Morvane，阅读全文。` },
  ]),
  ...newsWithVideo.map(({ id, article: { title } }) => [
    `share/news/video/id/${id}`,
    { title, text: '打开 Morvane，观看完整视频。' },
  ]),
])

/**
 * Both samples are read while the module loads, so `allListed` and `newsWithVideo` must not be
 * empty, or the import fails.
 */
export const olderOpenings: Area['openings'] = {
  '/hybrid/html/pages/news_list/detail': { given: { detail_id: allListed[0].piece.id } },
  '/hybrid/html/pages/news_list/video_detail': { given: { detail_id: newsWithVideo[0].id } },
}
