import type { SentPlan, SentVisit } from '@/areas/care/records'
import { itemFields, serviceItems, ServiceExceptionCode } from '@/areas/care/rules'
import { refused, signedIn, type Call, type Endpoint } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { copyOfElders, recordOf, type Elder } from './elders'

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
  isMoved?: boolean
  isDone?: boolean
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
  /** 1: the elder was satisfied, 0: not. */
  satisfied?: number
  remark: string
  /** The server's codes for what was wrong with the visit, such as a worker too far from the elder; joined by ",". */
  exceptionCodes: string
  attention: string
  plan?: Plan
}

/** What the care service knows about one worker. */
export interface CareBook {
  elders: Elder[]
  plans: Plan[]
  visits: Visit[]
  /** New visits are numbered from here on. */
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
/** Ids of services, as a plan or visit names them. */
const itemChoices = ['1,2', '10,16', '5,9', '8,18', '11,16', '17,18', '4,10', '6,7', '13,14']

/** What a new worker has: plans for the next days, one from yesterday that was missed, and the visits of the last weeks. */
export function initialCareBook(): CareBook {
  const elders = copyOfElders()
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
      // The worker was too far away at the end, and had a good network.
      exceptionCodes: index % 5 === 3 ? ServiceExceptionCode.farAtEnd.good : '',
      attention: notes[index % notes.length],
    }
    // Elders with `is_first` 1 have had no visit yet.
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

const planFields = (plan: Plan) => ({
  service_date: plan.day,
  service_duration: plan.minutes,
  items: plan.items,
  items_name: namesOf(plan.items),
  attention: plan.attention,
  do_flag: plan.isMoved || plan.isDone ? 1 : 0,
})

/** A plan as the server sends it for the worker's schedule, where `id` is the plan's. */
export const planRecord = (plan: Plan): SentPlan => ({ ...recordOf(plan.elder), ...planFields(plan), id: plan.id })

/** A plan as the server sends it for the list from which visits start, where `id` is the elder's. */
export const plannedVisitRecord = (plan: Plan): SentPlan => ({ ...recordOf(plan.elder), ...planFields(plan), plan_id: plan.id })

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
  exception_status: visit.end && !visit.exceptionCodes ? '1' : '0',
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
