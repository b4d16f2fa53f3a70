/*
 * Serves a resident's notices in three categories, 1 deals, 2 logistics and 3 services, along with
 * the separate list of posts. Reading, marking as read and switching a category all work on the
 * same `resident.notices`, so a change made by one endpoint appears in the next overview.
 */
import type { DealNotifyInfo, NoticeCategory } from '@/areas/messages/records'
import type { Notices } from './content/notices'
import { done, pageOf, refused, signedIn, type Family } from './frame'
import type { Resident } from './residents'

/**
 * A `type` that names no category yields `undefined`, which callers have to handle.
 */
const category = (resident: Resident, type: string) => resident.notices[Number(type) as NoticeCategory]

/**
 * `count` is the length of the whole list, not of the page: with 23 rows, page 3 of size 10
 * returns 3 rows and `count` 23.
 */
const list = <C extends NoticeCategory>(which: C) =>
  signedIn(['page', 'pageSize'], ({ resident, fields }) => {
    const rows: Notices[C]['list'][number][] = resident.notices[which].list
    return done(pageOf(rows, fields), { count: rows.length })
  })

/**
 * The messages are the first of each list, and are left out of the JSON when a list is empty.
 */
function overview({ notices: { 1: deals, 2: logistics, 3: services } }: Resident): DealNotifyInfo {
  return {
    count: deals.unread + logistics.unread + services.unread,
    deal_count: deals.unread,
    logistics_count: logistics.unread,
    service_count: services.unread,
    deal_status: deals.status,
    logistics_status: logistics.status,
    service_status: services.status,
    deal_message: deals.list[0],
    logistics_message: logistics.list[0],
    service_message: services.list[0],
  }
}

export const messages: Family = {
  'my/DealNotify/info': signedIn([], ({ resident }) => done(overview(resident))),
  'my/DealNotify/getList': list(1),
  'my/DealNotify/getLogisticsMessages': list(2),
  'my/DealNotify/getServiceMessages': list(3),
  'my/DealNotify/sign': signedIn(['type'], ({ resident, fields }) => {
    // A tapped push message names itself alone; its type is not a category.
    const signed = !fields.message_id && category(resident, fields.type)
    if (signed) signed.unread = 0
    return done()
  }),
  'my/DealNotify/getNotifyEnable': signedIn(['type'], ({ resident, fields }) => {
    const asked = category(resident, fields.type)
    return asked ? done({ status: asked.status }) : refused('没有这类消息')
  }),
  'my/DealNotify/switchNotify': signedIn(['type', 'status'], ({ resident, fields }) => {
    const switched = category(resident, fields.type)
    if (!switched) return refused('没有这类消息')
    // Any value but '1' switches the category off.
    switched.status = fields.status === '1' ? 1 : 0
    return done()
  }),
  'my/Notify/index': signedIn(['page', 'pageSize'], ({ resident, fields }) => done(pageOf(resident.posts, fields))),
}
