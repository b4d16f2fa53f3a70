/*
 * Takes an online visit from start to end in the worker's care book. `start` adds a visit without
 * an `end`, which marks it as running, and the later calls find it through `runningVisit` by the
 * `log_id` that `start` returned. Once the end is set, `fillInfo` and `end` refuse the visit,
 * whereas `reportPoint` drops the point and still reports success. Starting a visit also updates
 * the elder and the plan.
 */
import { durationFault, lacksFace, lacksPlace, pointOf } from '@/areas/care/rules'
import type { Area } from '../../city/areas'
import { done, pageOf, refused, type Endpoints } from '../../city/frame'
import { timeText } from '../../times'
import { forCareWorkers, isKnownItem, visitRecord, type CareBook } from './book'

/** Endpoints for online visits. */

/** In bytes. Anything smaller is no photo. */
const MIN_PHOTO_SIZE = 100
const MAX_PICTURES = 6

/**
 * A missing id becomes NaN, which equals no id, so nothing is found.
 */
const runningVisit = ({ visits }: CareBook, id?: string) => visits.find(visit => visit.id === Number(id) && !visit.end)
const refuseEnded = () => refused('该服务不存在或已结束')

export const visitEndpoints: Endpoints = {
  'zhyl/service/ongoingList': forCareWorkers([], ({ care, fields }) => {
    // `filter` has made a copy, so `reverse` doesn't touch the book. New visits are appended
    // there, hence the latest comes first here.
    const visits = care.visits.filter(({ end }) => !end).reverse()
    return done({ count: visits.length, list: (fields.page ? pageOf(visits, fields) : visits).map(visitRecord) })
  }),

  // Deliberately doesn't detect a repeated request, but starts a second visit: the app itself has to prevent that.
  'zhyl/service/start': forCareWorkers(
    ['assistance_id', 'plan_duration', 'items', 'start_point', 'img', 'host', 'eq_no'],
    ({ city, care, fields }) => {
      const elder = care.elders.find(({ id }) => id === Number(fields.assistance_id))
      // Stays undefined for a visit without a plan. Only then is the duration checked below.
      const plan = care.plans.find(({ id }) => id === Number(fields.plan_id))
      // Node skips invalid base64 characters instead of throwing, so a broken photo shows up only
      // by its size.
      const photo = Buffer.from(fields.img, 'base64')
      if (!elder) return refused('未找到该长者')
      if (elder.suspend) return refused('该长者已暂停服务')
      if (photo.length < MIN_PHOTO_SIZE) return refused('照片无法识别，请重新拍摄')
      if (!pointOf(fields.start_point)) return refused('缺少开始服务的位置')
      if (!fields.items.split(',').every(isKnownItem)) return refused('请选择服务项目')
      if (!plan && durationFault(fields.plan_duration)) return refused('计划服务时长有误')

      // Changes begin only after all checks, so a refused request leaves the book and the elder as
      // they were. An existing portrait or position is not replaced.
      if (lacksFace(elder)) elder.face_image = city.keep(photo, 'elders')
      if (lacksPlace(elder)) Object.assign(elder, { fwstglxdz: fields.start_point, address: fields.address ?? elder.xjzd })
      elder.is_first = 0
      // The plan is done as soon as the visit starts, not when it ends, and so leaves the plan
      // lists at once.
      if (plan) plan.isDone = true
      const visit = {
        id: ++care.latestId,
        elder,
        items: fields.items,
        minutes: Number(fields.plan_duration),
        start: timeText(new Date()),
        startPoint: fields.start_point,
        points: [],
        pictures: [],
        recording: '',
        remark: '',
        exceptionCodes: fields.exception_status ?? '',
        attention: plan?.attention ?? '',
        plan,
      }
      care.visits.push(visit)
      return done({ log_id: visit.id, start_time: visit.start })
    },
  ),

  'zhyl/service/reportPoint': forCareWorkers(['log_id', 'point'], ({ care, fields }) => {
    runningVisit(care, fields.log_id)?.points.push(fields.point)
    return done()
  }),

  'zhyl/service/fillInfo': forCareWorkers(['log_id', 'host'], ({ city, care, fields, files }) => {
    const visit = runningVisit(care, fields.log_id)
    if (!visit) return refuseEnded()
    // `undefined` stands for too many pictures, while the empty string means success without a new
    // file. A test for falsy values would refuse every deletion.
    return updateFiles().then(path => (path === undefined ? refused('最多只能上传6张图片') : done({ new_image: path })))

    // Handles one upload per request, a photo before a recording. Deletions are carried out only
    // if neither was sent.
    async function updateFiles() {
      const [photo, record] = [files.img?.[0], files.record?.[0]]
      if (photo) {
        // Tested before the file is kept, so a refused seventh picture isn't stored.
        if (visit!.pictures.length >= MAX_PICTURES) return
        const path = city.keep(Buffer.from(await photo.arrayBuffer()), 'care')
        visit!.pictures.push(path)
        return path
      }
      // The assignment yields the path, so a new recording is also answered in `new_image`.
      if (record) return (visit!.recording = city.keep(Buffer.from(await record.arrayBuffer()), 'care', 'mp3'))
      if (fields.del_image) visit!.pictures = visit!.pictures.filter(path => path !== fields.del_image)
      if (fields.del_record) visit!.recording = ''
      return ''
    }
  }),

  'zhyl/service/end': forCareWorkers(['log_id', 'img', 'end_point', 'service_result', 'host'], ({ care, fields }) => {
    const visit = runningVisit(care, fields.log_id)
    if (!visit) return refuseEnded()
    if (Buffer.from(fields.img, 'base64').length < MIN_PHOTO_SIZE) return refused('照片无法识别，请重新拍摄')
    // Codes from the start and the end are joined without empty parts: '' and '3' give '3', '2'
    // and '3' give '2,3'. Since the photo is checked first, a refused one leaves the visit running
    // for another try.
    Object.assign(visit, {
      end: timeText(new Date()),
      endPoint: fields.end_point,
      satisfied: Number(fields.service_result),
      remark: fields.remark ?? '',
      exceptionCodes: [visit.exceptionCodes, fields.exception_status].filter(Boolean).join(','),
    })
    return done()
  }),
}

/**
 * `toReversed` copies, so the book keeps its order. An unknown user, or one without a care book,
 * gets an empty list.
 */
export const visitControl: Area['controls'] = {
  /** The worker's visits, the latest first. */
  care: ({ city, fields }) => city.residents.get(fields.username)?.care?.visits.toReversed() ?? [],
}
