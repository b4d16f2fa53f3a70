/*
 * Supplies the openings of the pages behind the worker's lists, with parameters drawn from a
 * single initial care book that is read when the module loads.
 */
import { elderFrom, planFrom, visitFrom } from '@/areas/care/ids'
import type { Area } from '../../city/areas'
import { nuanzhou as careWorker } from '../../city/residents'
import { initialCareBook, planRecord, visitRecord } from './book'
import { recordOf } from './elders'

/**
 * Takes the first elder, the second plan and the first visit, so the initial book must hold at
 * least these.
 */
const {
  elders: [elder],
  plans: [, plan],
  visits: [visit],
} = initialCareBook()
/**
 * The first elder must have a position: splitting an empty one would leave `latitude` undefined.
 */
const [longitude, latitude] = elder.fwstglxdz!.split(',')

/** As whom, and with which parameters, tests open the pages behind the worker's lists. */
export const detailPages: Area['openings'] = {
  '/pages/oldage_care/schedule/PlanDetail': { as: careWorker, given: { param: planFrom(planRecord(plan)) } },
  '/pages/oldage_care/schedule/ServiceRecordDetail': { as: careWorker, given: { serviceDetail: visitFrom(visitRecord(visit)) } },
  '/pages/oldage_care/senior/oldInfo': { as: careWorker, given: { param: elderFrom(recordOf(elder)) } },
  '/pages/oldage_care/senior/oldAddress': { as: careWorker, given: { latitude, longitude } },
  '/pages/oldage_care/senior/serverHistory': { as: careWorker, given: { oldId: visit.elder.id } },
  '/pages/oldage_care/senior/oldSearch': { as: careWorker },
}
