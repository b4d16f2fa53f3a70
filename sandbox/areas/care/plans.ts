/*
 * Answers queries about plans, elders, past visits and service time from the worker's care book.
 * The paged lists filter an array of the book and leave counting, paging and conversion to
 * `answerPage`. Only `editPlan` changes the book; the others read it or work on copies. Days and
 * times are compared as text, which works because they begin with the year, then the month.
 */
import { done, pageOf, refused, type Endpoints } from '../../city/frame'
import {
  dayIn,
  forCareWorkers,
  isOfMonth,
  minutesOf,
  plannedVisitRecord,
  planRecord,
  servedOf,
  visitRecord,
  type CareBook,
  type Visit,
} from './book'
import { recordOf, villagesOf, type Elder } from './elders'

/** Endpoints for the worker's plans, elders and past visits. */

type Fields = Record<string, string | undefined>

/**
 * Without a `region_id` every elder matches.
 */
const livesIn = ({ region_id }: Fields, elder: Elder) => !region_id || elder.region_id === region_id
/**
 * `count` covers all matches, not just those on the page, while `show` converts only the page's
 * entries.
 */
const answerPage = <T, R>(all: T[], fields: Fields, show: (one: T) => R) =>
  done({ count: all.length, list: pageOf(all, fields).map(show) })

const bornThisMonth = ({ lrcsny }: Elder) => lrcsny?.slice(5, 7) === dayIn(0).slice(5, 7)
/**
 * Compares years alone: someone born in October 1925 counts from the start of 2025. A missing
 * birthday gives NaN, which is never >= 100.
 */
const isHundred = ({ lrcsny }: Elder) => Number(dayIn(0).slice(0, 4)) - Number(lrcsny?.slice(0, 4)) >= 100
/** Which elders are listed, by the field `type`. */
const typeFilters = [() => true, bornThisMonth, isHundred]

/**
 * `filter` returns a new array, so sorting it, latest first, leaves the order in the book alone.
 */
const endedVisits = ({ visits }: CareBook) => visits.filter(({ end }) => end).sort((a, b) => b.start.localeCompare(a.start))

export const planEndpoints: Endpoints = {
  'zhyl/service/regionDist': forCareWorkers([], ({ care }) => done(villagesOf(care.elders))),

  'zhyl/service/plan': forCareWorkers([], ({ care, fields }) => {
    const plans = care.plans.filter(({ day, elder, isDone }) => !isDone && day >= dayIn(0) && livesIn(fields, elder))
    return answerPage(
      plans.filter(({ day }) => !fields.date || day === fields.date),
      fields,
      planRecord,
    )
  }),

  'zhyl/service/fromPlan': forCareWorkers([], ({ care, fields }) => {
    const { date, id_card, expire } = fields
    // `<` binds tighter than `===`: with `expire` set to 1 only overdue plans pass, otherwise only
    // those of today and later. The card number is put in upper case because its check digit may
    // be an X.
    const plans = care.plans.filter(
      ({ day, elder, isDone }) =>
        !isDone &&
        day < dayIn(0) === (expire === '1') &&
        (!date || day === date) &&
        (!id_card || elder.idCard === id_card.toUpperCase()) &&
        livesIn(fields, elder),
    )
    return answerPage(plans, fields, plannedVisitRecord)
  }),

  'zhyl/service/fromIdCard': forCareWorkers(['id_card'], ({ care, fields }) => {
    const elder = care.elders.find(({ idCard }) => idCard === fields.id_card.toUpperCase())
    // An unknown card number is no refusal here: the answer is a success without a record.
    return done(elder && recordOf(elder))
  }),

  'zhyl/service/editPlan': forCareWorkers(['plan_id', 'date', 'edit_reason', 'remark'], ({ care, fields }) => {
    const plan = care.plans.find(({ id }) => id === Number(fields.plan_id))
    if (!plan || plan.isDone) return refused('该排班不存在或已完成')
    // One moved plan blocks further moves for the same elder. The comparison is by identity, so
    // the plans of a book must share their elder objects.
    if (care.plans.some(({ elder, isMoved }) => isMoved && elder === plan.elder)) return refused('该老人本月已修改过排班')
    if (fields.date < dayIn(0) || !isOfMonth(fields.date)) return refused('只能改到本月内的日期')
    Object.assign(plan, { day: fields.date, isMoved: true })
    // The plan lists pass on the order of the book, so a moved plan has to be sorted in again.
    care.plans.sort((a, b) => a.day.localeCompare(b.day))
    return done()
  }),

  'zhyl/service/getServedTime': forCareWorkers(['assistance_id'], ({ care, fields }) => {
    const elder = care.elders.find(({ id }) => id === Number(fields.assistance_id))
    if (!elder) return refused('未找到该长者')
    const served = servedOf(care, elder)
    // Stops at zero: with 60 minutes granted and 75 served, nothing remains, rather than -15.
    return done({ finish: served, no_finish: Math.max(0, elder.granted - served) })
  }),

  'zhyl/service/serviceLog': forCareWorkers([], ({ care, fields }) => {
    // `date` is matched as a prefix of the start time, so a whole day matches whatever the hour.
    const visits = endedVisits(care).filter(
      ({ elder, start }) =>
        livesIn(fields, elder) &&
        (!fields.date || start.startsWith(fields.date)) &&
        (!fields.assistance_id || elder.id === Number(fields.assistance_id)),
    )
    return answerPage(visits, fields, visitRecord)
  }),

  'zhyl/service/agedCount': forCareWorkers([], ({ care: { elders } }) => {
    // The names must follow the order of `typeFilters`, whose positions are also the values of the
    // field `type`.
    const [all, birth, aged_over_100] = typeFilters.map(isMeant => elders.filter(isMeant).length)
    return done({ all, birth, aged_over_100 })
  }),

  'zhyl/service/agedList': forCareWorkers([], ({ care, fields }) => {
    const { xm = '', type = '0', shzlnl_code: ability, suspend } = fields
    // An unknown `type` falls back to the first filter, which lets everyone pass. The filter for
    // `suspend` also works for '0', since a non-empty string is truthy.
    const elders = care.elders
      .filter(typeFilters[Number(type)] ?? typeFilters[0])
      .filter(elder => elder.xm.includes(xm) && livesIn(fields, elder))
      .filter(elder => (!ability || elder.shzlnl_code === Number(ability)) && (!suspend || elder.suspend === Number(suspend)))
    // A search by name ignores the requested page and asks for up to 100 matches at once.
    return answerPage(elders, xm ? { pageSize: '100' } : fields, recordOf)
  }),

  'zhyl/service/statistics': forCareWorkers([], ({ care }) => {
    const all = endedVisits(care)
    // Number of visits and sum of their minutes: two visits of 45 and 60 minutes give [2, 105].
    const totals = (visits: Visit[]) => [visits.length, visits.reduce((sum, visit) => sum + minutesOf(visit), 0)]
    // A visit is valid if it has no exception codes. `!` applies before `===`, so an empty string
    // equals `valid` when that is true.
    const validityTotals = (visits: Visit[], valid: boolean) =>
      totals(visits.filter(({ exceptionCodes }) => !exceptionCodes === valid))
    const [thisMonth, lastMonth] = [0, 1].map(ago => all.filter(({ start }) => isOfMonth(start, ago)))
    // Leaves out the current month, which is reported separately. Last month is still included,
    // except in January, when this list is empty and last month belongs to the previous year.
    const year = all.filter(({ start }) => start.startsWith(dayIn(0).slice(0, 4)) && !isOfMonth(start))
    const [this_month_times, this_month_duration] = totals(thisMonth)
    const [last_month_times_effective, last_month_duration_effective] = validityTotals(lastMonth, true)
    const [last_month_times_invalid, last_month_duration_invalid] = validityTotals(lastMonth, false)
    const [year_times_effective, year_duration_effective] = validityTotals(year, true)
    const [year_times_invalid, year_duration_invalid] = validityTotals(year, false)
    return done({
      this_month_times,
      this_month_duration,
      last_month_times_effective,
      last_month_duration_effective,
      last_month_times_invalid,
      last_month_duration_invalid,
      year_times_effective,
      year_duration_effective,
      year_times_invalid,
      year_duration_invalid,
    })
  }),
}
