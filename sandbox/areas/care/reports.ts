import type { OfflineServiceRecord } from '@/areas/care/offline/visits'
import type { Area } from '../../city/areas'
import { done, LOST, refused, type Endpoints } from '../../city/frame'
import { nuanzhou as careWorker } from '../../city/residents'
import { daysAgo } from '../../times'
import { forCareWorkers, isKnownItem, type CareBook } from './book'

/** The endpoint that takes offline visits. */

declare module './book' {
  interface Visit {
    /** Id of the phone that has recorded an offline visit. */
    phone?: string
  }
  interface CareBook {
    /** How the next reports are answered, and how many of them. */
    answers?: { how: string; times: number }
  }
}

/** What may happen to an answer; '' for nothing. */
const disturbances = ['', '', 'late', 'lost', 'nonsense']

function nextDisturbance({ answers }: CareBook) {
  if (!answers || answers.times-- <= 0) return ''
  return answers.how === 'any' ? disturbances[Math.floor(Math.random() * disturbances.length)] : answers.how
}

export const reports: Endpoints = {
  'zhyl/service/report': forCareWorkers(
    ['start_face', 'end_face', 'record', 'img[0]', 'id_card', 'start_time', 'end_time', 'plan_duration', 'items', 'eq_no'],
    async ({ city, care, fields, files }) => {
      const elder = care.elders.find(({ idCard }) => idCard === fields.id_card.toUpperCase())
      if (!elder) return refused('未找到该身份证号对应的长者，请核对后重新提交')
      if (!fields.items.split(',').every(isKnownItem)) return refused('服务项目有误')
      if (Object.values(files).some(([{ size }]) => !size)) return refused('照片或录音已损坏')

      const keep = async (name: string, type?: string) => city.keep(Buffer.from(await files[name][0].arrayBuffer()), 'care', type)
      const photos = Object.keys(files).filter(name => name.startsWith('img['))
      const pictures = await Promise.all(photos.map(name => keep(name)))
      const recording = await keep('record', 'mp3')

      const { start_time: start, end_time: end, eq_no: phone } = fields
      // After a lost answer the phone sends the same visit again.
      const isKnown = care.visits.some(visit => visit.phone === phone && visit.start === start && visit.end === end)
      if (!isKnown) {
        // Completes the plan of that day.
        const plan = care.plans.find(({ elder: { id }, day, isDone }) => id === elder.id && start.startsWith(day) && !isDone)
        if (plan) plan.isDone = true
        care.visits.push({
          id: ++care.latestId,
          elder,
          items: fields.items,
          minutes: Number(fields.plan_duration),
          start,
          end,
          startPoint: fields.start_point ?? '',
          endPoint: fields.end_point,
          points: [],
          pictures,
          recording,
          satisfied: Number(fields.service_result),
          remark: fields.remark ?? '',
          exceptionCodes: '',
          attention: plan?.attention ?? '',
          plan,
          phone,
        })
      }
      const disturbance = nextDisturbance(care)
      if (disturbance === 'late') await new Promise(resolve => setTimeout(resolve, 3000))
      return disturbance === 'lost' ? LOST : disturbance === 'nonsense' ? { error_code: '' } : done()
    },
  ),
}

export const reportControls: Area['controls'] = {
  /**
   * Sets how the next report of this worker is answered, or the next ones, as many as `times` says: `late`, `lost`, `nonsense`,
   * or `any` of these.
   */
  reports({ city, fields: { username, how = '', times = '1' } }) {
    city.residents.get(username)!.care!.answers = { how, times: Number(times) }
  },
}

/** A visit as the phone keeps it, for opening the offline pages. `start_face` is the path of a photo. */
const serviceDetail: OfflineServiceRecord = {
  plan_duration: '45',
  items: '1,16',
  items_name: '洗头,量血压',
  idCard: '86018119441208002X',
  start_face: 'visits/start',
  start_time: daysAgo(0, '08:05'),
  eq_no: 'phone',
  remark: '老人精神很好，说想吃桂花糕。',
}
const endedVisit = { ...serviceDetail, end_time: daysAgo(0, '08:55'), service_result: 1 }

export const offlinePages: Area['openings'] = Object.fromEntries(
  Object.entries({
    Index: {},
    IdCardInput: {},
    IdCardConfirm: { serviceDetail },
    ServiceSave: { serviceDetail },
    ServiceRecord: {},
    ServiceRecordDetail: { serviceDetail: endedVisit },
    IdCardModify: { serviceDetail },
  }).map(([page, given]) => [`/pages/oldage_care_offline/${page}`, { as: careWorker, given }]),
)
