/*
 * Pages through the signed-in resident's favourites and removes several of them at once.
 */
import { done, pageOf, signedIn, type Family } from './frame'

export const favourites: Family = {
  'channal_articles/article/getUserCollect': signedIn(['page', 'pageSize'], ({ resident, fields }) =>
    done(pageOf(resident.favourites, fields)),
  ),
  'channal_articles/article/cancelCollect': signedIn(['article_id'], ({ resident, fields }) => {
    const ids = fields.article_id.split(',')
    // Ids compare as strings: "12,7" drops 12 and 7, and unknown ids are ignored.
    resident.favourites = resident.favourites.filter(({ id }) => !ids.includes(String(id)))
    return done()
  }),
}
