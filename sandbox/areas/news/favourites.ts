/*
 * Lists, saves and removes a resident's favourite articles, all through the array
 * `resident.favourites`. Saving and removing put a new array there instead of changing the old
 * one.
 */
import type { FavouriteItem } from '@/areas/news/records'
import { done, pageOf, refused, signedIn, type Endpoints } from '../../city/frame'
import { daysAgo, timeText } from '../../times'
import { longArticles, published, type Piece } from './articles'

const favouriteOf = ({ id, article }: Piece, update_time: string): FavouriteItem => ({
  id,
  title: article.title,
  update_time,
  articleType: article.articleType,
  globalId: String(article.globalId),
  channal_id: article.channal_id,
  href: article.href,
})

export const initialFavourites = () =>
  longArticles.slice(0, 15).map((piece, index) => favouriteOf(piece, daysAgo(index * 3, '20:15')))

export const favouriteEndpoints: Endpoints = {
  'channal_articles/article/getUserCollect': signedIn(['page', 'pageSize'], ({ resident, fields }) =>
    done(pageOf(resident.favourites, fields)),
  ),
  'channal_articles/article/setCollect': signedIn(['article_id'], ({ resident, fields }) => {
    // `published` is keyed by global id, but the request brings the plain id, so the values are
    // searched.
    const piece = [...published.values()].find(({ id }) => id === Number(fields.article_id))
    if (!piece) return refused('这篇文章已下线')
    // Dropping an earlier entry first keeps the article from being listed twice; saving it again
    // moves it to the top with a new time.
    const others = resident.favourites.filter(({ id }) => id !== piece.id)
    resident.favourites = [favouriteOf(piece, timeText(new Date())), ...others]
    return done()
  }),
  'channal_articles/article/cancelCollect': signedIn(['article_id'], ({ resident, fields }) => {
    // One request can remove several: '12,15' drops both, and ids that aren't in the list are
    // ignored.
    const ids = fields.article_id.split(',')
    resident.favourites = resident.favourites.filter(({ id }) => !ids.includes(String(id)))
    return done()
  }),
}
