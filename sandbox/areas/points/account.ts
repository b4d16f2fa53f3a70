/*
 * Keeps a resident's points, pays them out and reports them to the points page. Two totals move
 * together when points are earned: `profile.score`, the balance to spend, and `points.collected`,
 * the sum of all earnings. The sign-in is exported because the shop triggers it, while shared
 * articles are counted by an endpoint here. `infoOf` changes nothing: it derives the task lists
 * from the profile, the feedback and these counters.
 */
import {
  SIGNED,
  SIGNED_BEFORE,
  type ExchangeDetail,
  type ExchangeRecord,
  type PointsInfo,
  type PointsTask,
} from '@/areas/points/records'
import { isNumber } from '@/shared/texts'
import { done, signedIn, type Endpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'

/** Residents earn points by a daily sign-in and by tasks. The points that they have stand in their profile. */

declare module '../../city/residents' {
  interface Resident {
    points: {
      /** Consecutive days with a sign-in. */
      days: number
      /** All points ever earned. */
      collected: number
      /** How many news articles the resident has shared today. */
      sharedToday: number
      /** The latest exchange first. */
      exchanges: (ExchangeRecord & ExchangeDetail)[]
    }
  }
}

/**
 * Two jars at 4 points each make the `content` of 8. Month 9 is October, as months count from 0,
 * and `create_time` is in seconds. The id lies below those that the shop hands out, so the two
 * can't collide.
 */
const earlierExchange = {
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

/**
 * Copies the exchange for each resident, since a decision on an exchange writes to its `status`.
 */
export const firstPoints = (like: string): Resident['points'] => ({
  days: like === heyin ? 5 : 0,
  collected: like === heyin ? 580 : 0,
  sharedToday: 0,
  exchanges: like === heyin ? [{ ...earlierExchange }] : [],
})

/**
 * For earnings only. Points given back after a refused exchange go to the score alone, or they
 * would count as earned twice.
 */
function credit({ profile, points }: Resident, amount: number) {
  profile.score += amount
  points.collected += amount
}

/** Points for the daily sign-in. Each seventh day earns more. */
const rewardOf = (day: number) => (day % 7 ? 1 : 5)

/**
 * Raises `days` before the reward is looked up: a resident with 6 days reaches 7 and gets 5
 * points, not 1. The check of `is_sign` comes first, so a second call pays nothing.
 */
export function doDailySignIn(resident: Resident) {
  const { profile, points } = resident
  if (profile.is_sign === 1) return SIGNED_BEFORE
  profile.is_sign = 1
  credit(resident, rewardOf(++points.days))
  return SIGNED
}

const FOR_NEWCOMERS = 1
const DAILY = 2
const ACHIEVEMENT = 3
const SHARES_PER_DAY = 3

/** `app_url` is the page where the task is done, or the index of a tab if `app_url_type` is 1. */
const task = (task_type: number, name: string, per_integral: number, app_url: string, more: Partial<PointsTask> = {}) => ({
  ...{ task_type, name, per_integral, app_url, app_url_type: 0, finish_count: 0, times_limit: 1, pre: '' },
  ...more,
})
const isToday = (seconds: number) => seconds * 1000 >= new Date().setHours(0, 0, 0, 0)
const countOnce = (isDone: unknown) => ({ finish_count: isDone ? 1 : 0 })

function infoOf({ profile, points, feedback }: Resident): PointsInfo {
  // The day that today's sign-in counts as, whether or not it has happened. With 5 days and no
  // sign-in yet it is 6, and after the sign-in still 6, so the page shows 1 and 5 points for days
  // 6 and 7 both times.
  const today = profile.is_sign === 1 ? points.days : points.days + 1
  return {
    score: profile.score,
    lian: points.days,
    sign_integral: [today, today + 1].map(day => ({ integral: rewardOf(day) })),
    task_list1: [
      task(FOR_NEWCOMERS, '填写邮箱', 5, '../my/user-0.html', countOnce(profile.email)),
      task(FOR_NEWCOMERS, '绑定手机号', 5, '../my/user-4-1.html', countOnce(isNumber(profile.mobile))),
      task(FOR_NEWCOMERS, '实名认证', 20, '../realname_certification/certification.html', {
        pre: '绑定手机号',
        ...countOnce(profile.certification === 1),
      }),
      task(FOR_NEWCOMERS, '开通钱包', 10, '../wallet/wallet_open.html', { pre: '实名认证', ...countOnce(profile.wallet) }),
    ],
    task_list2: [
      task(DAILY, '看看今天的新闻', 1, '0', { app_url_type: 1, times_limit: 3 }),
      task(DAILY, '分享新闻', 1, '../news_list/index.html', { finish_count: points.sharedToday, times_limit: SHARES_PER_DAY }),
      task(DAILY, '告诉我们哪里可以更好', 5, '../my/seting-3.html?type=0&pageId=feedback', {
        finish_count: feedback.filter(({ create_time }) => isToday(create_time)).length,
        times_limit: 3,
      }),
    ],
    task_list3: [task(ACHIEVEMENT, '邀请好友', 10, ''), task(ACHIEVEMENT, '连续签到30天', 30, '')],
  }
}

export const accountEndpoints: Endpoints = {
  'exchange/exchangelist/getIntegralInfo': signedIn([], ({ resident }) => infoOf(resident)),
  'exchange/exchangelist/addNewsShare': signedIn([], ({ resident }) => {
    // Further shares are answered like the first three, but neither counted nor paid.
    if (resident.points.sharedToday < SHARES_PER_DAY) {
      resident.points.sharedToday++
      credit(resident, 1)
    }
    return done()
  }),
}
