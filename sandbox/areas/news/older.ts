import { main, outside } from '../../addresses'
import type { Area } from '../../city/areas'
import { done, open, refused, signedIn, type Family } from '../../city/frame'
import { daysAgo } from '../../times'
import { brief, detailOf, markupOf, published, told, type Piece } from './articles'
import { asReadBy, commentEndpoints } from './comments'
import { favouriteEndpoints } from './favourites'
import { remarksOn, shown, write } from './remarks'
import { sceneFile, type Scene } from './scenes'

/** The same articles, for the endpoints of the older news pages. */

/** Includes articles that the older pages don't list, because a resident's own comments link to them. */
const commented = () => [...published.values()].filter(({ article }) => [10, 30, 40].includes(article.articleType))

const reads = new Map<number, number>()
const viewsOf = (id: number) => 800 + ((id * 37) % 9000) + (reads.get(id) ?? 0)

/** Three articles a day. The first five are recommended. */
const listed = (pieces: Piece[]) =>
  pieces.map((piece, place) => ({
    piece,
    update_time: daysAgo(1 + Math.floor(place / 3), `${19 - (place % 3) * 4}:20`).slice(0, 16),
    is_recommend: place < 5 ? 1 : 0,
  }))

const isRule = ({ story }: Piece) => /司法|民政|政务/.test(story.from ?? '')
/** By `type`: 1 top stories, 2 local news, 3 notices of offices. */
const kinds: Record<string, ReturnType<typeof listed>> = {
  1: listed(told.filter(({ article }) => article.articleType === 10)),
  2: listed(brief.filter(piece => !isRule(piece)).slice(0, 60)),
  3: listed(brief.filter(isRule).slice(0, 7)),
}
const all = Object.values(kinds).flat()

/** The page after the row with that `update_time`, and its last row. */
function after<R extends { update_time: string }>(rows: R[], time: string | undefined, count: string) {
  const start = time ? rows.findLastIndex(({ update_time }) => update_time === time) + 1 : 0
  const page = rows.slice(start, start + Number(count))
  return { page, last: page.at(-1) }
}

/** Older texts have relative picture paths and name their source. */
const textOf = (content: string) =>
  `${content.replaceAll('http://city.localhost:PORT/platform', '')}<p>本文同时刊于<a href="${outside('paper/index.html')}"><b>Quistel日报</b></a></p>`

const news: Family = {
  'news/news/getNewsList': open(['page_cnt', 'is_recommend', 'type'], ({ fields }) => {
    const { page, last } = after(kinds[fields.type] ?? [], fields.update_time, fields.page_cnt)
    const rows = page.map(({ piece: { id, article, story }, update_time }) => ({
      id,
      path: sceneFile(story.scenes[0]),
      title: article.title,
      views: viewsOf(id),
      update_time,
    }))
    return done(rows, { update_time: last?.update_time, is_recommend: last?.is_recommend })
  }),
  'news/news_detail/getDetailById': open(['news_id'], ({ resident, fields }) => {
    const id = Number(fields.news_id)
    const piece = commented().find(piece => piece.id === id)
    if (!piece) return refused('这条新闻已下线')
    reads.set(id, (reads.get(id) ?? 0) + 1)
    const { likes, is_like, is_collect, comment_list } = asReadBy(resident, detailOf(piece))
    const { title, articleFrom: publisher, publishTime } = piece.article
    const update_time = all.find(listed => listed.piece === piece)?.update_time ?? publishTime
    const record = { title, publisher, update_time, views: viewsOf(id), likes }
    return done(
      { ...record, comments: comment_list?.count, content: textOf(markupOf(piece.story)) },
      { like_status: is_like === 1, collect_status: is_collect === 1 },
    )
  }),
  'news/news/getComment': open(['page_cnt', 'article_id'], ({ fields }) => {
    const remarks = shown(remarksOn(Number(fields.article_id))).map(({ nickname, headimgurl, content, time }) => ({
      nickname,
      headimgurl,
      content,
      update_time: time.slice(0, 16),
    }))
    const { page, last } = after(remarks, fields.update_time, fields.page_cnt)
    return done(page, { update_time: last?.update_time })
  }),
  'news/news/getUserComment': signedIn(['page_cnt'], ({ resident, fields }) => {
    const own = [resident.number, resident.like]
    const said = commented().flatMap(({ id, article, story }) =>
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
    said.sort((one, other) => (one.update_time < other.update_time ? 1 : -1))
    const { page, last } = after(said, fields.update_time, fields.page_cnt)
    return done(page, { update_time: last?.update_time })
  }),
  'news/news/setComment': signedIn(['article_id', 'content'], ({ resident, fields: { article_id, content } }) => {
    if (/加微信|代开|刷单/.test(content)) return refused('您的评论含有敏感词，请修改后再提交')
    write(resident, content, Number(article_id)).waits = false
    return done()
  }),
  'news/news/setLike': commentEndpoints['channal_articles/article/setLike'],
  'news/news/cancelLike': commentEndpoints['channal_articles/article/cancelLike'],
  'news/news/setCollect': favouriteEndpoints['channal_articles/article/setCollect'],
  'news/news/cancelCollect': favouriteEndpoints['channal_articles/article/cancelCollect'],
}

const filmed: Scene[] = ['lake-dawn', 'forest-day', 'lanterns-night', 'market-dusk', 'teaHills-dawn', 'oldTown-dusk', 'bus-day']

const filmedNews = brief.filter(({ story }) => filmed.includes(story.scenes[0]))

/** The evening news: one video a day. */
const films = () =>
  filmedNews.map(({ id, article, story }, place) => ({
    id,
    title: article.title,
    time: daysAgo(place).slice(0, 10),
    source: 'Quistel电视台',
    views: viewsOf(id),
    front_cover: sceneFile(story.scenes[0]),
    path: `upload/news/${story.scenes[0]}.webm`,
  }))

const videos: Family = {
  'news/qs_news/getList': open(['type1', 'type2', 'total'], ({ fields: { type1, type2, lastId, total } }) => {
    const [from, to] = type1.split(',')
    const chosen = films().filter(({ time }) => (!type1 || (from <= time && time <= to)) && time.startsWith(type2))
    const start = lastId ? chosen.findIndex(({ id }) => id === Number(lastId)) + 1 : 0
    return done(chosen.slice(start, start + Number(total)))
  }),
  'news/qs_news/getDetail': open(['id'], ({ fields }) => {
    const film = films().find(({ id }) => id === Number(fields.id))
    return film ? done(film) : refused('这条视频已下线')
  }),
}

/** Results for the app's search. */
export const foundNews = all.map(({ piece: { id, article, story }, update_time }) => ({
  id,
  img: main(sceneFile(story.scenes[0])),
  path: sceneFile(story.scenes[0]),
  img_width: 800,
  img_height: 500,
  title: article.title,
  create_time: update_time,
  views: viewsOf(id),
}))

export const olderEndpoints: Family = { ...news, ...videos }

/** The web pages behind shared links. */
export const olderPages: Area['pages'] = Object.fromEntries([
  ...all.map(({ piece: { id, article } }) => [
    `share/news/detail/id/${id}`,
    { title: article.title, text: `${article.summary} 打开 Morvane，阅读全文。` },
  ]),
  ...filmedNews.map(({ id, article: { title } }) => [
    `share/news/video/id/${id}`,
    { title, text: '打开 Morvane，观看完整视频。' },
  ]),
])

export const olderOpenings: Area['openings'] = {
  '/hybrid/html/pages/news_list/detail': { given: { detail_id: all[0].piece.id } },
  '/hybrid/html/pages/news_list/video_detail': { given: { detail_id: filmedNews[0].id } },
}
