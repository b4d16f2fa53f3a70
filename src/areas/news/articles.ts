import { listOf } from '@/api/answers'
import type { Article } from './records'

/** Where an article's pictures stand: a large one or a row below the title, or one at its side. "title" has none. */
type Shape = 'video' | 'title' | 'large' | 'row' | 'side'

const shapes: Record<number, Shape> = { 0: 'title', 40: 'large', 50: 'large', 110: 'large', 80: 'row', 90: 'row' }

/** The layout of an article in a list. For videos `showType` is ignored. */
export const shapeOf = ({ articleType, showType }: Article): Shape =>
  articleType == 40 ? 'video' : (shapes[Number(showType ?? NaN)] ?? 'side')

export const picturesOf = ({ thumbnailsJson }: Article) => listOf(thumbnailsJson)

export function videoOf(article: Article) {
  const { url: src, imageUrl } = { ...article.content, ...article.extraJson }
  return { src, poster: picturesOf(article)[0] ?? article.content?.imageUrl ?? imageUrl }
}

/** The date part of a date-time text. */
export const dayOf = (time: unknown) => String(time ?? '').slice(0, 10)
