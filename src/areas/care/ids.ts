import type { ElderRecord, PlanRecord, SentElder, SentPlan, SentVisit, ServiceDetail, ServiceLogRecord } from './records'

/** The server calls the ids of elders, plans and visits all `id`. These functions give each kind a name of its own. */

export const elderFrom = ({ id, ...elder }: SentElder): ElderRecord => ({ ...elder, elderId: id })

/** For the worker's schedule, where `id` is the plan's. */
export const planFrom = ({ id, ...plan }: SentPlan): PlanRecord => ({ ...plan, planId: id })

/** For the list from which visits start, where `id` is the elder's. */
export const plannedVisitFrom = ({ id, plan_id, ...elder }: SentPlan): ServiceDetail => ({
  ...elder,
  elderId: id,
  planId: plan_id,
})

export const visitFrom = ({ id, assistance_id, ...visit }: SentVisit): ServiceLogRecord => ({
  ...visit,
  visitId: id,
  elderId: assistance_id,
})
