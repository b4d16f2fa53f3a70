import type { Article, ArticleDetail } from '@/areas/news/records'
import { main } from '../../addresses'
import { daysAgo } from '../../times'
import { headlines } from './headlines'
import { sceneFile, type Scene } from './scenes'
import { stories, type Story } from './stories'

/** A published article, as lists send it, with the story that it was made from. */
export interface Piece {
  /** The `article_id`. */
  id: number
  article: Article
  story: Story
}

const picture = (scene: Scene) => main(sceneFile(scene))
const sound = main('upload/news/spoken.mp3')
/** Each video is a slow pan over the scene that it is named after. */
const videoOf = ({ scenes: [scene] }: Story) => ({ url: main(`upload/news/${scene}.webm`), imageUrl: picture(scene) })

/** `type` 10: text, 30: pictures, 40: video. `show` 20: one small picture, 80 and 90: three pictures. */
function publish(story: Story, id: number, publishTime: string): Piece {
  const { type = 10, show = 20, title, from = '', scenes, text, href } = story
  const article = {
    globalId: `qs-${type}-${id}`,
    channal_id: 0,
    articleType: type,
    showType: show,
    title,
    articleFrom: from,
    publishTime,
    thumbnailsJson: scenes.slice(0, show === 80 || show === 90 ? 3 : 1).map(picture),
    extraJson: type === 40 ? videoOf(story) : null,
    href,
    summary: text[0],
  }
  return { id, article, story }
}

export const longArticles = stories.map((story, index) => publish(story, 7100 - index, daysAgo(Math.floor(index / 3), '08:30')))
export const shortArticles = headlines.map((story, index) =>
  publish(story, 6999 - index, daysAgo(Math.floor(index / 6), '17:00')),
)

/** Everything ever published, by its global id. */
export const published = new Map([...longArticles, ...shortArticles].map(piece => [piece.article.globalId, piece]))

/** Publishes further articles, such as adverts and videos. Their ids count down from `firstId`. */
export function publishMore(stories: Story[], firstId: number): Piece[] {
  const pieces = stories.map((story, index) => publish(story, firstId - index, daysAgo(index, '12:00')))
  for (const piece of pieces) published.set(piece.article.globalId, piece)
  return pieces
}

export function markupOf({ text, scenes, raw }: Story) {
  const paragraphs = raw ? text : text.map(paragraph => `<p>${paragraph}</p>`)
  const pictures = scenes.map(scene => `<p><img src="${picture(scene)}"></p>`)
  return paragraphs.map((paragraph, index) => paragraph + (pictures[index] ?? '')).join('')
}

function contentOf({ article: { articleType }, story }: Piece) {
  if (articleType === 40) return JSON.stringify(videoOf(story))
  if (articleType !== 30) return markupOf(story)
  return JSON.stringify(story.scenes.map((scene, index) => ({ imageUrl: picture(scene), summary: story.text[index] ?? '' })))
}

/** The answer for an article's page, without the reader's own likes and favourites. */
export const detailOf = (piece: Piece): ArticleDetail => {
  const { id, article, story } = piece
  return {
    article_id: id,
    title: article.title,
    articleFrom: article.articleFrom,
    publish_time: article.publishTime,
    read_num: 800 + ((id * 37) % 9000),
    likes: (id * 13) % 240,
    is_like: 0,
    is_collect: 0,
    content: contentOf(piece),
    audio: story.spoken ? sound : '',
    shareImg: article.thumbnailsJson?.[0],
    summary: article.summary,
  }
}
