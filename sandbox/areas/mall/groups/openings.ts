/*
 * Prepares example parameters for the group-buying pages, and the web pages behind invitations.
 * The first activity and its first product supply ids, title and picture, which flow into
 * `extrasByPage` and from there, with full paths, into `groupOpenings`. All of it is worked out
 * once, on import, so there has to be an activity with a product by then.
 */
import { GROUP_BUYING } from '@/areas/orders/services'
import type { Area } from '../../../city/areas'
import { inDays } from '../../../times'
import { activities } from './activities'

/** Parameters for the test that opens every page, and the web pages that invite friends. */

const [{ id: activityId, title, products }] = activities
const { id: goodId, goods } = products[0]
const picture = `http://city.localhost:PORT/pictures/${goods.pictures[0]}`

/** The team that the first resident has started. */
const teamId = 5101
/**
 * Fields that several pages share. `pay_order` sets `teamId` back to undefined after the spread,
 * as its buyer joins no existing team.
 */
const team = { activityId, teamId, title, content: title, teamLimitCount: 3 }
/**
 * The ids are written out in this address, so they have to change along with `teamId` and the id
 * of the first activity.
 */
const link = `http://city.localhost:PORT/platform/static/h5/page/group_activity/activity_team_share.html?activityId=41&teamId=5101`
/**
 * An empty time leaves just the date, and `trim` removes the space around it. From yesterday to 59
 * days ahead makes the 60 days that vouchers last.
 */
const voucher = { coupon_name: '湖畔双人下午茶', effect_date: inDays(-1, '').trim(), expired_date: inDays(59, '').trim() }

/** `buyType` 2: in a team. `type` 1: paid from the wallet. `finishFlag` "0": the team is still open. */
const extrasByPage = {
  'group_activity/activity_index': { activityId },
  'group_activity/activity_team': { activityId, teamId },
  'group_activity/good_detail': { goodId },
  'group_activity/pay_order': { ...team, teamId: undefined, goodIds: `${goodId}`, buyType: 2, actPic: picture },
  'group_activity/pay_success': {
    ...team,
    serviceId: GROUP_BUYING,
    orderId: 61019,
    buyType: 2,
    actPic: picture,
    leaderFlag: true,
    type: 1,
    pay_name: '拼团',
    pay_money: '39.80',
    shop_name: '禾下粮铺',
    order_number: 'QS61019',
  },
  'group_activity/order_detail': { ...team, expireTime: inDays(1, '20:00:00'), finishFlag: '0', thumbs: picture, href: link },
  'group_activity/coupon_detail': {
    teamId,
    coupon: JSON.stringify([
      { ...voucher, code: '2026610231', status: 0 },
      { ...voucher, code: '2026610232', status: 1 },
    ]),
  },
  'mall/order_share_detail': {
    teamId,
    activityId,
    title,
    img: goods.pictures[0],
    createTime: inDays(-1, '20:00:00'),
    expireHours: 72,
  },
}

/**
 * Pairs of path and parameters, ready for `Object.fromEntries`.
 */
export const groupOpenings = Object.entries(extrasByPage).map(
  ([page, extras]) => [`/hybrid/html/pages/${page}`, { given: extras }] as const,
)

const invitation = {
  title: '拼团活动',
  text: '<article id="invitation">正在加载...</article><script type="module" src="/platform/static/invitation.js"></script>',
}
export const invitations: Area['pages'] = {
  'static/h5/page/group_activity/activity_index_share.html': invitation,
  'static/h5/page/group_activity/activity_team_share.html': invitation,
}
