/*
 * Searches the articles of all channels except those for adverts. The list is built once on
 * loading, keyed by article id, so an article in several channels appears once, in the form of the
 * last channel that has it.
 */
import { adverts } from './adverts'
import type { Piece } from './articles'
import { asListed, contents } from './channels'

const advertChannels = adverts.map(([channel]) => channel)

/** Every article once, the newest first. */
const all: Piece[] = [
  ...new Map(
    [...contents]
      .filter(([channel]) => !advertChannels.includes(channel))
      .flatMap(([channel, pieces]) => pieces.map(piece => [piece.id, { ...piece, article: asListed(piece.article, channel) }])),
  ).values(),
].sort((one, other) => other.article.publishTime!.localeCompare(one.article.publishTime!))

/**
 * Applied to the text and to the words alike, so case does not matter and a search for blanks
 * alone finds every article.
 */
const normalise = (text: string) => text.trim().toLowerCase()

/** Articles whose title or text contains the words. */
export const findArticles = (words: string) =>
  all.filter(({ article, story }) => normalise([article.title, ...story.text].join('\n')).includes(normalise(words)))
