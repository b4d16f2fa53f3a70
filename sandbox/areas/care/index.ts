/*
 * Joins the parts of the care area into one object that the compiler checks against `Area`:
 * endpoints, generated files, the outside face service, controls and the pages to open. Parameters
 * for the pages come from initial care books, converted first by the record functions of the book
 * and then by `plannedVisitFrom` or `visitFrom`.
 */
import { plannedVisitFrom, visitFrom } from '@/areas/care/ids'
import type { Area } from '../../city/areas'
import { nuanzhou as careWorker } from '../../city/residents'
import { timeText } from '../../times'
import { initialCareBook, plannedVisitRecord, visitRecord } from './book'
import { elderPortraits } from './elders'
import { faceAccess, faceControl, faceService } from './faces'
import { visitPictures } from './pictures'
import { detailPages } from './listVisits'
import { planEndpoints } from './plans'
import { offlinePages, reportControls, reports } from './reports'
import { visitControl, visitEndpoints } from './visits'

/**
 * Each key is a folder in the page path, each value the label to tap within `IndexMenu` to get
 * there.
 */
const tabs = { schedule: '排班记录', senior: '长者信息', service: '开始服务', statistics: '工时统计' }

/**
 * In the spreads a later entry replaces an earlier one with the same key, so paths must be unique
 * across the parts. The parameters are computed once, at load: the visit for `ServiceSubmit`
 * starts at that moment, and its empty `end` marks it as running.
 */
export default {
  main: { ...planEndpoints, ...visitEndpoints, ...faceAccess, ...reports },
  generatedFiles: { ...elderPortraits, ...visitPictures },
  outside: faceService,
  controls: { ...visitControl, ...reportControls, ...faceControl },
  openings: {
    ...offlinePages,
    '/pages/oldage_care/IndexMenu': { as: careWorker },
    '/pages/oldage_care/schedule/InProgress': { as: careWorker },
    ...detailPages,
    '/pages/oldage_care/service/FaceRecogonition': {
      as: careWorker,
      given: {
        serviceDetail: { ...plannedVisitFrom(plannedVisitRecord(initialCareBook().plans[1])), start_point: '119.98312,31.00974' },
      },
    },
    '/pages/oldage_care/service/ServiceSubmit': {
      as: careWorker,
      given: {
        serviceDetail: visitFrom(visitRecord({ ...initialCareBook().visits[0], start: timeText(new Date()), end: '' })),
        // The visit is resumed.
        type: 1,
      },
    },
    '/pages/oldage_care/service/SearchList': { as: careWorker },
    '/pages/oldage_care/service/IdCardSearch': { as: careWorker },
    '/pages/oldage_care/service/SearchNoResult': { as: careWorker },
    '/pages/oldage_care/service/ServiceDetail': {
      as: careWorker,
      given: { serviceDetail: plannedVisitFrom(plannedVisitRecord(initialCareBook().plans[1])) },
    },
    ...Object.fromEntries(
      Object.entries(tabs).map(([tab, tap]) => [
        `/pages/oldage_care/${tab}/index`,
        { as: careWorker, within: '/pages/oldage_care/IndexMenu', tap },
      ]),
    ),
  },
  // Only the care worker gets a care book, and each call builds a new one.
  resident: ({ like }) => (like === careWorker ? { care: initialCareBook() } : {}),
} satisfies Area
