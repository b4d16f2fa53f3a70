/*
 * Keeps each resident's messages: notices in the categories 1 (deals), 2 (logistics) and 3
 * (services), and announcements. Deals aren't pushed in when money moves; `noticesOf` fetches them
 * from the wallet's bills when the overview or a list is read. Unread counts grow there and return
 * to zero through `sign`.
 */
import type { DealNotifyInfo, NoticeCategory, NoticeMessage } from '@/areas/messages/records'
import type { Area } from '../../city/areas'
import { done, pageOf, refused, signedIn, type Endpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { dealOf, notices, noNotices, announcements, type Notices } from './notices'

/**
 * Adds this area's fields to the type of a resident. Their values come from `resident` in the
 * export below, so both have to change together.
 */
declare module '../../city/residents' {
  interface Resident {
    notices: Notices
    announcements: NoticeMessage[]
  }
}

/** Adds to the deals what the wallet has paid and received since (its `bills`). */
function noticesOf({ notices, wallet }: Resident) {
  const deals = notices[1]
  // The newest deal comes first and bears the id of its bill. With 7 on top and bills 9, 8 and 7,
  // the bills 9 and 8 are added and `unread` grows by 2; a second call adds nothing. An empty list
  // gives 0, so that bills count from the start. This needs rising bill ids and bills sorted
  // newest first.
  const lastBillId = Number(deals.list[0]?.order_id ?? 0)
  const newBills = wallet?.bills.filter(({ id }) => id > lastBillId) ?? []
  deals.list.unshift(...newBills.map(dealOf))
  deals.unread += newBills.length
  return notices
}

/**
 * The cast hides that an unknown `type` gives undefined, so callers have to check the result.
 */
const categoryOf = (resident: Resident, type: string) => resident.notices[Number(type) as NoticeCategory]

const listOf = <C extends NoticeCategory>(category: C) =>
  signedIn(['page', 'pageSize'], ({ resident, fields }) => {
    // Goes through `noticesOf` so that new bills are in the list before it is counted and cut into
    // pages.
    const rows: Notices[C]['list'][number][] = noticesOf(resident)[category].list
    return done(pageOf(rows, fields), { count: rows.length })
  })

/**
 * The first entry of each list serves as its preview, and is undefined if the list is empty.
 * Reading the overview leaves the unread counts alone.
 */
function overview(resident: Resident): DealNotifyInfo {
  const { 1: deals, 2: logistics, 3: services } = noticesOf(resident)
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

const endpoints: Endpoints = {
  'my/DealNotify/info': signedIn([], ({ resident }) => done(overview(resident))),
  'my/DealNotify/getList': listOf(1),
  'my/DealNotify/getLogisticsMessages': listOf(2),
  'my/DealNotify/getServiceMessages': listOf(3),
  'my/DealNotify/sign': signedIn(['type'], ({ resident, fields }) => {
    // A tapped push message sends its id, and a `type` that isn't a category.
    const category = !fields.message_id && categoryOf(resident, fields.type)
    if (category) category.unread = 0
    return done()
  }),
  'my/DealNotify/getNotifyEnable': signedIn(['type'], ({ resident, fields }) => {
    const category = categoryOf(resident, fields.type)
    return category ? done({ status: category.status }) : refused('没有这类消息')
  }),
  'my/DealNotify/switchNotify': signedIn(['type', 'status'], ({ resident, fields }) => {
    const category = categoryOf(resident, fields.type)
    if (!category) return refused('没有这类消息')
    // "1" switches the notices on, any other value off.
    category.status = fields.status === '1' ? 1 : 0
    return done()
  }),
  'my/Notify/index': signedIn(['page', 'pageSize'], ({ resident, fields }) => done(pageOf(resident.announcements, fields))),
}

export default {
  main: endpoints,
  pages: {
    'static/h5/page/livelihood/business_process.html': {
      title: '办件进度',
      text: '您的申请已办结，证件可到云杉社区服务站领取。',
    },
  },
  openings: {
    '/hybrid/html/pages/message/index': {},
    // `type` 2: notices about parcels.
    '/hybrid/html/pages/message/msgset': { given: { type: 2 } },
    '/hybrid/html/pages/my/message_list': {},
  },
  resident: ({ like }) =>
    like === heyin ? { notices: notices(), announcements: announcements() } : { notices: noNotices(), announcements: [] },
} satisfies Area
