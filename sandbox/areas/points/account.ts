import {
  SIGNED,
  SIGNED_BEFORE,
  type ExchangeDetail,
  type ExchangeRecord,
  type PointsInfo,
  type PointsTask,
} from '@/areas/points/records'
import { isNumber } from '@/shared/texts'
import { done, signedIn, type Family } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'

/** Residents collect points by signing in each day and by what they do in the city. What they have stands in their profile. */

declare module '../../city/residents' {
  interface Resident {
    points: {
      /** Consecutive days with a sign-in. */
      days: number
      /** All points ever earned. */
      collected: number
      sharedToday: number
      /** The latest first. */
      exchanges: (ExchangeRecord & ExchangeDetail)[]
    }
  }
}

const lastAutumn = {
  record_id: 4001,
  product_img: 'upload/exchange/goods/jar-amber.svg',
  product_name: '桂花蜜 250克',
  create_time: Math.floor(new Date(2025, 9, 5, 10).getTime() / 1000),
  content: 8,
  num: 2,
  status: '已领取',
  name: '苏禾音',
  phone: heyin,
  remark: '周六上午来领',
}

export const firstPoints = (like: string): Resident['points'] => ({
  days: like === heyin ? 5 : 0,
  collected: like === heyin ? 580 : 0,
  sharedToday: 0,
  exchanges: like === heyin ? [{ ...lastAutumn }] : [],
})

function credit({ profile, points }: Resident, amount: number) {
  profile.score += amount
  points.collected += amount
}

/** Points for the sign-in; more on each seventh day. */
const rewardOf = (day: number) => (day % 7 ? 1 : 5)

export function signFor(resident: Resident) {
  const { profile, points } = resident
  if (profile.is_sign === 1) return SIGNED_BEFORE
  profile.is_sign = 1
  credit(resident, rewardOf(++points.days))
  return SIGNED
}

const NEW = 1
const DAILY = 2
const ACHIEVEMENT = 3
const SHARES = 3

const task = (task_type: number, name: string, per_integral: number, app_url: string, more: Partial<PointsTask> = {}) => ({
  ...{ task_type, name, per_integral, app_url, app_url_type: 0, finish_count: 0, times_limit: 1, pre: '' },
  ...more,
})
const isToday = (seconds: number) => seconds * 1000 >= new Date().setHours(0, 0, 0, 0)
const once = (isDone: unknown) => ({ finish_count: isDone ? 1 : 0 })

function infoOf({ profile, points, feedback }: Resident): PointsInfo {
  const today = profile.is_sign === 1 ? points.days : points.days + 1
  return {
    score: profile.score,
    lian: points.days,
    sign_integral: [today, today + 1].map(day => ({ integral: rewardOf(day) })),
    task_list1: [
      task(NEW, '填写邮箱', 5, '../my/user-0.html', once(profile.email)),
      task(NEW, '绑定手机号', 5, '../my/user-4-1.html', once(isNumber(profile.mobile))),
      task(NEW, '实名认证', 20, '../realname_certification/certification.html', {
        pre: '绑定手机号',
        ...once(profile.certification === 1),
      }),
      task(NEW, '开通钱包', 10, '../wallet/wallet_open.html', { pre: '实名认证', ...once(profile.wallet) }),
    ],
    task_list2: [
      task(DAILY, '看看今天的新闻', 1, '0', { app_url_type: 1, times_limit: 3 }),
      task(DAILY, '分享新闻', 1, '../news_list/index.html', { finish_count: points.sharedToday, times_limit: SHARES }),
      task(DAILY, '告诉我们哪里可以更好', 5, '../my/seting-3.html?type=0&pageId=feedback', {
        finish_count: feedback.filter(({ create_time }) => isToday(create_time)).length,
        times_limit: 3,
      }),
    ],
    task_list3: [task(ACHIEVEMENT, '邀请好友', 10, ''), task(ACHIEVEMENT, '连续签到30天', 30, '')],
  }
}

export const accountEndpoints: Family = {
  'exchange/exchangelist/getIntegralInfo': signedIn([], ({ resident }) => infoOf(resident)),
  'exchange/exchangelist/addNewsShare': signedIn([], ({ resident }) => {
    if (resident.points.sharedToday < SHARES) {
      resident.points.sharedToday++
      credit(resident, 1)
    }
    return done()
  }),
}
