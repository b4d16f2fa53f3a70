import { adverts } from './adverts'
import type { Piece } from './articles'
import { contents, sent } from './channels'

const strips = adverts.map(([channel]) => channel)

/** Every article once, the newest first. */
const all: Piece[] = [
  ...new Map(
    [...contents]
      .filter(([channel]) => !strips.includes(channel))
      .flatMap(([channel, pieces]) => pieces.map(piece => [piece.id, { ...piece, article: sent(piece.article, channel) }])),
  ).values(),
].sort((one, other) => other.article.publishTime!.localeCompare(one.article.publishTime!))

const normal = (text: string) => text.trim().toLowerCase()

/** Articles whose title or text contains the words. */
export const find = (words: string) =>
  all.filter(({ article, story }) => normal([article.title, ...story.text].join('\n')).includes(normal(words)))
