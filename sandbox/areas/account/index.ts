/*
 * Joins the account endpoints, controls and pages into one area for the sandbox. `openings` tells
 * for a page's path which resident opens it and what it is given, and `resident` supplies the
 * fields that this area keeps for a newcomer.
 */
import { outside } from '../../addresses'
import type { Area } from '../../city/areas'
import { heyin, mubai, nuanzhou } from '../../city/residents'
import { CARD_PAGE } from './cards'
import { certification } from './certification'
import { feedback, feedbackOf } from './feedback'
import { insurance } from './insurance'
import { invitations, countInvitedBefore } from './invitations'
import { phones } from './phones'
import { profile } from './profile'
import { faceCheck, proofControls, proofs } from './proofs'
import { accountOf } from './residents'
import { review } from './review'

/**
 * Given to `ApplyDetail` as its `param`, since that page shows a signup that has to come from
 * elsewhere.
 */
const courseSignup = {
  shopName: '城市少年宫',
  frontCover: 'goods/vase.svg',
  projectName: '暑期陶艺班',
  projectPrice: '260.00',
  productCount: 1,
  userName: '苏小满',
  idCard: '860181201607140025',
  mobile: '13800000001',
  payFee: 1,
}

/**
 * Gives several pages the same resident and the same data. `openedBy(mubai, ['my/user-4-1'])`
 * yields the key `/hybrid/html/pages/my/user-4-1` with `as` set to `mubai` and an empty `given`.
 * Pages outside that folder, or without a resident, are written out below.
 */
const openedBy = (as: string, pages: string[], given = {}) =>
  Object.fromEntries(pages.map(page => [`/hybrid/html/pages/${page}`, { as, given }]))

/**
 * Where two of the spread objects share a key, the later one wins silently, so endpoint names must
 * differ between them. `satisfies` checks the shape but keeps the exact types.
 */
export default {
  main: { ...profile, ...phones, ...certification, ...feedback, ...insurance, ...invitations, ...proofs },
  outside: faceCheck,
  controls: { review, ...proofControls },
  pages: {
    'static/h5/grid/index.html': { title: '网格员', text: '今日没有待办事项。' },
    [CARD_PAGE]: { title: '居民名片', text: '这位居民也在用 Morvane。' },
  },
  openings: {
    ...openedBy(mubai, ['my/user-4-1']),
    ...openedBy('13800000002', [
      'my/user-4',
      'realname_certification/certification',
      'realname_certification/face_certification',
      'realname_certification/unionpay_certification',
    ]),
    ...openedBy('13800000002', ['realname_certification/face_detail'], { link: outside('face/check'), biz_no: '1' }),
    ...openedBy(nuanzhou, ['my/user-9', 'my/user-9-1']),
    ...openedBy(heyin, ['my/modify-mobile-index', 'my/modify-mobile-1'], { mobile: heyin }),
    ...openedBy(nuanzhou, ['my/modify-mobile-result', 'my/modify-mobile-detail'], {
      mobile: nuanzhou,
      // The office has refused the change.
      status: -1,
      type: 'error',
    }),
    '/pages/my/ApplyDetail': { given: { param: courseSignup } },
    '/hybrid/html/pages/address_list/scan_detail': { given: { href: outside('shop/index.html') } },
    '/hybrid/html/pages/my/security-info': { given: { title: '失业保险查询', type: 'unemployment' } },
    '/hybrid/html/pages/my/security-info-endowment': { given: { title: '养老保险查询' } },
    // `type` 1: a water account.
    '/hybrid/html/pages/my/select_group': { given: { type: 1 } },
    '/hybrid/html/pages/my/seting-3-2': { given: { detailInfo: feedbackOf(heyin)[1] } },
    '/pages/my/My': { within: '/pages/index/IndexMenu', tap: '我的' },
  },
  // `feedback` and `invited` are the fields that their modules add to `Resident`. Both depend on
  // `like`: a newcomer like `heyin` gets a history, others an empty list and 0.
  resident: (newcomer, city) => ({
    ...accountOf(newcomer, city),
    feedback: feedbackOf(newcomer.like),
    invited: countInvitedBefore(newcomer.like),
  }),
} satisfies Area
