import { elderFrom, planFrom, visitFrom } from '@/areas/care/ids'
import type { Area } from '../../city/areas'
import { nuanzhou } from '../../city/residents'
import { bookOnFirstDay, planRecord, visitRecord } from './book'
import { recordOf } from './elders'

const {
  elders: [elder],
  plans: [, plan],
  visits: [visit],
} = bookOnFirstDay()
const [longitude, latitude] = elder.fwstglxdz!.split(',')

/** The pages that open from the worker's lists. */
export const listVisits: Area['openings'] = {
  '/pages/oldage_care/schedule/PlanDetail': { as: nuanzhou, given: { param: planFrom(planRecord(plan, 'plan')) } },
  '/pages/oldage_care/schedule/ServiceRecordDetail': { as: nuanzhou, given: { serviceDetail: visitFrom(visitRecord(visit)) } },
  '/pages/oldage_care/senior/oldInfo': { as: nuanzhou, given: { param: elderFrom(recordOf(elder)) } },
  '/pages/oldage_care/senior/oldAddress': { as: nuanzhou, given: { latitude, longitude } },
  '/pages/oldage_care/senior/serverHistory': { as: nuanzhou, given: { oldId: visit.elder.id } },
  '/pages/oldage_care/senior/oldSearch': { as: nuanzhou },
}
