import { listOf } from '@/api/answers'
import type { Id } from '@/api/records'

/**
 * Records of the main server, with its names for their fields. Only the ids are renamed, in `ids.ts`. Flags and ids may come as
 * strings.
 */

type Value = number | string | null

/** What the server knows of an elder. */
export interface Person {
  /** Name. */
  xm: string
  /** 1: a man. */
  xb?: Value
  /** Mobile number, and number at home. */
  sj?: string | null
  gh?: string | null
  /** Emergency contact. */
  qslxr?: string | null
  qslxrTel?: string | null
  /** Home address. */
  xjzd?: string | null
  /** Where the elder is served: the address, and the point on the map, as "119.98312,31.00974". */
  address?: string | null
  fwstglxdz?: string | null
  /** Portrait of the elder, for comparison with new photos: an address, or a path on the server. */
  face_image?: string | null
  /** Day of birth. */
  lrcsny?: string | null
  /** Ethnic group. */
  lrmz_code?: string | null
  /** The town, and the village in it. */
  parent_region_name?: string | null
  region_name?: string | null
  /** 1: no visit may start. */
  suspend?: Value
  /** 1: never visited. The first visit stores the elder's portrait and point. */
  is_first?: Value
  /** 0: a visit that is too short is void. */
  is_special?: Value
  /** Minutes served this month. */
  finish?: Value
}

export interface ElderRecord extends Person {
  elderId: Id
}

interface PlanFacts {
  /** "2026-03-05" */
  service_date?: string
  /** In minutes. */
  service_duration?: Value
  /** Ids and names of what is to be done, joined by ",". */
  items?: string
  items_name?: string
  attention?: string | null
  /** 0: the plan may still be moved to another day. */
  do_flag?: Value
}

/** A planned visit in the worker's schedule. It has the elder's data, but not the elder's id. */
export interface PlanRecord extends Person, PlanFacts {
  planId: Id
}

interface VisitFacts {
  items_name?: string
  attention?: string | null
  plan_duration?: Value
  /** "2026-03-05 09:30:00" */
  start_time?: string
  end_time?: string | null
  /** Paths of the photos, joined by ",". */
  service_pics?: string | null
  /** Path of the sound recording. */
  service_rec?: string | null
  /** 1: the elder was satisfied. */
  service_result?: Value
  remark?: string | null
  /** -1: void; 1: `exception_status` tells the judgement. */
  status?: Value
  /** 1 or 2: valid, 0: not judged yet, -1: void. */
  exception_status?: Value
}

/** A visit that runs or has ended. */
export interface ServiceLogRecord extends ElderRecord, VisitFacts {
  visitId: Id
}

/** The visit that a worker prepares or makes: what the server knows of the elder and the plan, and what the pages add. */
export interface ServiceDetail extends ElderRecord, PlanFacts, Omit<VisitFacts, keyof PlanFacts> {
  planId?: Id
  /** Missing before the start. */
  visitId?: Id
  /** Here: what makes the visit an exception, as codes of `ServiceExceptionCode`, joined by ",". */
  exception_status?: Value
  /** Where the worker was when it started and when it ended. */
  start_point?: string
  end_point?: string
  /** Address of `start_point`, for an elder without a place of service. */
  currentAddress?: string
}

/** Records as the server sends them, before `ids.ts` renames their ids. */
export interface SentElder extends Person {
  id: Id
}
export interface SentPlan extends SentElder, PlanFacts {
  plan_id?: Id
}
export interface SentVisit extends SentElder, VisitFacts {
  assistance_id: Id
}

/** An entry of the village filter. */
export interface Village {
  region_id: Id
  org_name: string
}

/** Minutes of this month's service: served, and still due. */
export interface ServedTime {
  finish?: Value
  no_finish?: Value
}

/** Numbers of the worker's visits (`times`) and minutes (`duration`). Those of the year exclude this month. */
export type Statistics = Partial<
  Record<
    `this_month_${'times' | 'duration'}` | `${'last_month' | 'year'}_${'times' | 'duration'}_${'effective' | 'invalid'}`,
    Value
  >
>

/** How many elders the worker looks after: all, those with a birthday this month, and those of a hundred years and more. */
export type AgedCount = Partial<Record<'all' | 'birth' | 'aged_over_100', Value>>

export interface Rows<T> {
  count?: number | string
  list?: T[]
}

/** The number of all rows, of which `list` may hold only some. */
export const countOf = ({ count, list }: Rows<unknown>) => Number(count) || listOf(list).length
