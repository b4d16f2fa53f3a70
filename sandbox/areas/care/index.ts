import { plannedVisitFrom, visitFrom } from '@/areas/care/ids'
import type { Area } from '../../city/areas'
import { nuanzhou } from '../../city/residents'
import { timeText } from '../../times'
import { bookOnFirstDay, planRecord, visitRecord } from './book'
import { elderPortraits } from './elders'
import { faceAccess, faceControl, faceService } from './faces'
import { visitPictures } from './pictures'
import { listVisits } from './listVisits'
import { planEndpoints } from './plans'
import { offlinePages, reportControls, reports } from './reports'
import { visitControl, visitEndpoints } from './visits'

const tabs = { schedule: '排班记录', senior: '长者信息', service: '开始服务', statistics: '工时统计' }

export default {
  main: { ...planEndpoints, ...visitEndpoints, ...faceAccess, ...reports },
  made: { ...elderPortraits, ...visitPictures },
  outside: faceService,
  controls: { ...visitControl, ...reportControls, ...faceControl },
  openings: {
    ...offlinePages,
    '/pages/oldage_care/IndexMenu': { as: nuanzhou },
    '/pages/oldage_care/schedule/InProgress': { as: nuanzhou },
    ...listVisits,
    '/pages/oldage_care/service/FaceRecogonition': {
      as: nuanzhou,
      given: {
        serviceDetail: { ...plannedVisitFrom(planRecord(bookOnFirstDay().plans[1], 'elder')), start_point: '119.98312,31.00974' },
      },
    },
    '/pages/oldage_care/service/ServiceSubmit': {
      as: nuanzhou,
      given: {
        serviceDetail: visitFrom(visitRecord({ ...bookOnFirstDay().visits[0], start: timeText(new Date()), end: '' })),
        type: 1,
      },
    },
    '/pages/oldage_care/service/SearchList': { as: nuanzhou },
    '/pages/oldage_care/service/IdCardSearch': { as: nuanzhou },
    '/pages/oldage_care/service/SearchNoResult': { as: nuanzhou },
    '/pages/oldage_care/service/ServiceDetail': {
      as: nuanzhou,
      given: { serviceDetail: plannedVisitFrom(planRecord(bookOnFirstDay().plans[1], 'elder')) },
    },
    ...Object.fromEntries(
      Object.entries(tabs).map(([tab, tap]) => [
        `/pages/oldage_care/${tab}/index`,
        { as: nuanzhou, within: '/pages/oldage_care/IndexMenu', tap },
      ]),
    ),
  },
  resident: ({ like }) => (like === nuanzhou ? { care: bookOnFirstDay() } : {}),
} satisfies Area
