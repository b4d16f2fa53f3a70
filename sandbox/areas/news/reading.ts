/*
 * Lets guests browse channels, search, and open articles, by passing the request's fields to the
 * lookups of other modules and wrapping what they find.
 */
import { done, openToGuests, pageOf, refused, type Endpoints } from '../../city/frame'
import { detailOf, published } from './articles'
import { articlesOf, channelOf, children, pageAfter } from './channels'
import { asReadBy } from './comments'
import { findArticles } from './search'

/**
 * In `cateList` the request's fields are spread after the default, so a page size sent by the app
 * replaces the 100. A `pid` without children gives an empty list.
 */
export const readingEndpoints: Endpoints = {
  'channal_articles/article/cateList': openToGuests(['pid'], ({ fields }) =>
    done(pageOf(children.get(Number(fields.pid)) ?? [], { pageSize: '100', ...fields }), {
      front_cover: channelOf(Number(fields.pid))?.front_cover,
    }),
  ),
  'channal_articles/article/articleList': openToGuests(['channal_id', 'pageSize'], ({ fields }) => {
    const { rows, orderIndex } = articlesOf(Number(fields.channal_id), fields)
    return done(rows, { orderIndex })
  }),
  'channal_articles/article/searchList': openToGuests(['pageSize', 'keywords'], ({ fields }) => {
    // This `pageAfter` comes from `channels` and returns an `orderIndex`; the function of the same
    // name in older.ts pages by time.
    const { rows, orderIndex } = pageAfter(findArticles(fields.keywords), fields)
    return done(rows, { orderIndex })
  }),
  'channal_articles/article/articleDetail': openToGuests(['globalId', 'articleType', 'channalId'], ({ resident, fields }) => {
    // The map is keyed by global id, so an article that isn't in it is refused.
    const piece = published.get(fields.globalId)
    return piece ? done(asReadBy(resident, detailOf(piece))) : refused('这篇文章已下线')
  }),
  // The token for links to the live platform.
  'broadcast/service/getToken': openToGuests([], () => done(undefined, { guangdian_user_token: 'live-2026' })),
}
