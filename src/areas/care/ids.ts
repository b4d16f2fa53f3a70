import type { ElderRecord, PlanRecord, SentElder, SentPlan, SentVisit, ServiceDetail, ServiceLogRecord } from './records'

/** The server names the ids of elders, plans and visits all `id`. These functions rename them, so that they can't be mixed up. */

export const elderFrom = ({ id, ...elder }: SentElder): ElderRecord => ({ ...elder, elderId: id })

/** In the worker's schedule. */
export const planFrom = ({ id, ...plan }: SentPlan): PlanRecord => ({ ...plan, planId: id })

/** In the list from which a visit starts. */
export const plannedFrom = ({ id, plan_id, ...elder }: SentPlan): ServiceDetail => ({ ...elder, elderId: id, planId: plan_id })

export const visitFrom = ({ id, assistance_id, ...visit }: SentVisit): ServiceLogRecord => ({
  ...visit,
  visitId: id,
  elderId: assistance_id,
})
