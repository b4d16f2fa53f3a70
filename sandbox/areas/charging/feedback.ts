/*
 * Stores what residents write to the operator in their own `charging` account: feedback, which
 * they can list again page by page, and fault reports on chargers, which are only recorded here.
 */
import type { ChargeFeedback } from '@/areas/charging/records'
import { done, pageOf, refused, signedIn, type ChargingEndpoints } from '../../city/frame'
import { daysAgo, timeText } from '../../times'
import { everyCharger } from './stations'

/** The feedback that exists at the start. */
export const oldFeedback: ChargeFeedback[] = [
  {
    content: '图书馆充电站的2号车位总被油车占着，能不能装个地锁？',
    create_time: daysAgo(2, '18:52'),
    status: 0,
    list_img: '',
    replay: '',
    update_time: '',
  },
  {
    content: '市民广场充电站晚上太暗，插枪要开手电筒。希望在充电桩上方加一盏灯。',
    create_time: daysAgo(23, '20:16'),
    status: 1,
    list_img: 'sites/301-night.svg',
    replay: '您好，照明已报修，新的感应灯本周五前装好。给您带来不便，请谅解。',
    update_time: daysAgo(21, '09:05'),
  },
]

/** Feedback and fault reports. */
export const feedback: ChargingEndpoints = {
  'feedback/add': signedIn(['content'], ({ resident, fields }) => {
    const { content, list_img = '' } = fields
    if (!content) return refused('请输入反馈内容')
    // Begins like the first entry of `oldFeedback`: status 0, with no reply and no time of one.
    const sent = { content, list_img, create_time: timeText(new Date()), status: 0, replay: '', update_time: '' }
    // At the front, so that the first page of `feedback/list` shows the newest. The resident's
    // list must be a copy of `oldFeedback`, or this would add to everyone's.
    resident.charging.feedback.unshift(sent)
    return done()
  }),
  'feedback/list': signedIn(['page', 'pageSize'], ({ resident, fields }) => done(pageOf(resident.charging.feedback, fields))),
  'pile/repair': signedIn(['mobile', 'eq_no', 'exception_desc', 'exception_pics'], ({ resident, fields }) => {
    const { mobile, eq_no, exception_desc, exception_pics, exception_reason } = fields
    // Checked before anything is stored, so a mistyped number leaves no report behind.
    if (!everyCharger.some(charger => charger.eq_no === eq_no)) return refused('未找到该充电桩，请核对编号')
    resident.charging.repairs.unshift({ mobile, eq_no, exception_desc, exception_pics, exception_reason })
    return done()
  }),
}
