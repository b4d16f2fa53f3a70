import type { ElderRecord, PlanRecord, SentElder, SentPlan, SentVisit, ServiceDetail, ServiceLogRecord } from './records'

/** The server calls whatever a record is about `id`: an elder, a plan or a visit. In the app each has a name of its own. */

export const elderFrom = ({ id, ...elder }: SentElder): ElderRecord => ({ ...elder, elderId: id })

/** In the worker's schedule. */
export const planFrom = ({ id, ...plan }: SentPlan): PlanRecord => ({ ...plan, planId: id })

/** Where plans are looked up to begin a visit. */
export const plannedFrom = ({ id, plan_id, ...elder }: SentPlan): ServiceDetail => ({ ...elder, elderId: id, planId: plan_id })

export const visitFrom = ({ id, assistance_id, ...visit }: SentVisit): ServiceLogRecord => ({
  ...visit,
  visitId: id,
  elderId: assistance_id,
})
