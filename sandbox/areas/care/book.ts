import type { SentPlan, SentVisit } from '@/areas/care/records'
import { itemFields, serviceItems } from '@/areas/care/rules'
import { refused, signedIn, type Call, type Endpoint } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { eldersOnFirstDay, recordOf, type Elder } from './elders'

declare module '../../city/residents' {
  interface Resident {
    /** Only care workers have one. */
    care?: CareBook
  }
}

export interface Plan {
  id: number
  elder: Elder
  /** "2026-03-05" */
  day: string
  minutes: number
  items: string
  attention: string
  moved?: boolean
  done?: boolean
}

export interface Visit {
  id: number
  elder: Elder
  items: string
  /** As planned, in minutes. */
  minutes: number
  start: string
  end?: string
  startPoint: string
  endPoint?: string
  /** Reported positions of the worker. */
  points: string[]
  pictures: string[]
  recording: string
  satisfied?: number
  remark: string
  /** Exception codes, joined by ",". */
  codes: string
  attention: string
  plan?: Plan
}

/** What the care service knows about one worker. */
export interface CareBook {
  elders: Elder[]
  plans: Plan[]
  visits: Visit[]
  /** The id of the latest visit. */
  latestId: number
}

const notes = [
  '进门请先敲门，老人听力不好。',
  '',
  '血压偏高，服务前请先量血压。',
  '家里有一只猫，请随手关门。',
  '',
  '老人午睡到两点。',
]
const itemChoices = ['1,2', '10,16', '5,9', '8,18', '11,16', '17,18', '4,10', '6,7', '13,14']

/** Plans from yesterday, for a visit that was missed, to the next days, and the visits of the last weeks. */
export function bookOnFirstDay(): CareBook {
  const elders = eldersOnFirstDay()
  const plans = [-1, 0, 0, 0, 0, 1, 1, 2, 3, 4, 6, 9].map((days, index): Plan => ({
    id: 7001 + index,
    elder: elders[(index + 13) % 14],
    day: dayIn(days),
    minutes: 30 + (index % 3) * 15,
    items: itemChoices[index % itemChoices.length],
    attention: notes[index % notes.length],
  }))
  const visits = Array.from({ length: 26 }, (_, index): Visit => {
    const elder = elders[(index * 3 + 2) % 14]
    const days = 2 + index * 2
    const minutes = 30 + (index % 4) * 10
    const hour = 9 + (index % 7)
    return {
      id: 9001 + index,
      elder,
      items: itemChoices[(index * 2) % itemChoices.length],
      minutes,
      start: daysAgo(days, `${hour}:05`),
      end: daysAgo(days, `${hour}:${5 + minutes - (index % 5 === 3 ? 20 : 0)}`),
      startPoint: elder.fwstglxdz ?? '',
      points: [],
      pictures: [`upload/care/${index % 4}.png`, `upload/care/${(index + 1) % 4}.png`],
      recording: 'static/sounds/rain.mp3',
      satisfied: index % 9 === 4 ? 0 : 1,
      remark: index % 3 ? '' : '老人精神很好，聊起了年轻时的事。',
      codes: index % 5 === 3 ? '5' : '',
      attention: notes[index % notes.length],
    }
  }).filter(({ elder }) => elder.is_first !== 1)
  return { elders, plans, visits, latestId: 9100 }
}

export function dayIn(days: number) {
  const day = new Date()
  day.setDate(day.getDate() + days)
  return timeText(day).slice(0, 10)
}

export const isOfMonth = (time: string, monthsAgo = 0) => {
  const month = new Date()
  month.setDate(1)
  month.setMonth(month.getMonth() - monthsAgo)
  return time.startsWith(timeText(month).slice(0, 7))
}

const namesOf = (items: string) => itemFields(items.split(',')).items_name
export const isKnownItem = (id: string) => serviceItems.some(item => item.id === id)

const MINUTE = 60_000
export const minutesOf = ({ start, end }: Visit) =>
  end ? Math.floor((Date.parse(end.replace(' ', 'T')) - Date.parse(start.replace(' ', 'T'))) / MINUTE) : 0

/** Minutes served to an elder this month. */
export const servedOf = ({ visits }: CareBook, elder: Elder) =>
  visits.filter(visit => visit.elder === elder && isOfMonth(visit.start)).reduce((sum, visit) => sum + minutesOf(visit), 0)

/**
 * A plan as the server sends it. `idOf`: whose id the field `id` has. It is the plan's in the worker's schedule, and the elder's
 * in the list from which visits start.
 */
export const planRecord = (plan: Plan, idOf: 'plan' | 'elder'): SentPlan => ({
  ...recordOf(plan.elder),
  ...(idOf === 'plan' ? { id: plan.id } : { plan_id: plan.id }),
  service_date: plan.day,
  service_duration: plan.minutes,
  items: plan.items,
  items_name: namesOf(plan.items),
  attention: plan.attention,
  do_flag: plan.moved || plan.done ? 1 : 0,
})

/** A visit as the server sends it. Those with exception codes aren't judged yet, because the office does that by hand. */
export const visitRecord = (visit: Visit): SentVisit => ({
  ...recordOf(visit.elder),
  id: visit.id,
  assistance_id: visit.elder.id,
  items_name: namesOf(visit.items),
  attention: visit.attention,
  plan_duration: visit.minutes,
  start_time: visit.start,
  end_time: visit.end ?? '',
  service_pics: visit.pictures.join(','),
  service_rec: visit.recording,
  service_result: visit.satisfied,
  remark: visit.remark,
  status: visit.end ? 1 : 0,
  exception_status: visit.end ? (visit.codes ? 0 : 1) : '',
})

/** An endpoint that only care workers may call. */
export const forCareWorkers = <F extends string>(
  needs: F[],
  answer: (call: Call<F> & { resident: Resident; care: CareBook }) => object,
): Endpoint =>
  signedIn(needs, call => {
    const { care } = call.resident
    return care ? answer({ ...call, care }) : refused('您还不是养老服务人员')
  })
