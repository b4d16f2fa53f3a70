/*
 * Takes in residents' feedback with up to three pictures, rewards it with points and lists it,
 * newest first. A new resident starts with the list from `feedbackOf`, to which `setFeedBack`
 * adds.
 */
import type { FeedbackItem } from '@/areas/account/records'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import { heyin } from '../../city/residents'
import { sceneFile } from '../news/scenes'

/**
 * Adds the field to the shared type. The `resident` function of this area has to fill it.
 */
declare module '../../city/residents' {
  interface Resident {
    feedback: FeedbackItem[]
  }
}

const now = () => Math.floor(Date.now() / 1000)
const daysAgo = (days: number) => now() - days * 86400

/**
 * A function, so that each call counts the ages from the present and returns a list of its own,
 * which `unshift` may change.
 */
const earlierFeedback = (): FeedbackItem[] => [
  {
    content: '夜市的公告里地图太小了，看不清摊位号。能不能点开放大？',
    concat: '13800000001',
    list_img: [sceneFile('market-night')],
    status: 0,
    replay: '',
    create_time: daysAgo(2),
  },
  {
    content: '澄湾步道第三个路口的路灯连着两晚没亮，遛狗的时候有点怕。拍了两张照片，希望转给相关部门。',
    concat: 'heyin@quistel.example',
    list_img: [sceneFile('lake-dusk'), sceneFile('oldTown-dusk')],
    status: 1,
    replay: '禾音您好，照片已转给市政维护队。路灯的线路昨晚换好了，现在整条步道都是亮的。谢谢您的细心，5个积分已到账。',
    create_time: daysAgo(19),
  },
  {
    content: '请给字号加一档“特大”，我妈妈也在用这个应用。',
    concat: '13800000001',
    list_img: [],
    status: 1,
    replay: '已经安排！应用会跟随手机系统的字号，您可以先在手机的“显示”里调大。',
    create_time: daysAgo(64),
  },
]

export const feedbackOf = (like: string) => (like === heyin ? earlierFeedback() : [])

export const feedback: Endpoints = {
  'personal/feedback/setFeedBack': signedIn(['content', 'concat', 'phone_type'], ({ city, resident, fields, lists }) => {
    const { content, concat } = fields
    const pictures = (lists.list_img ?? []).map(picture => Buffer.from(picture, 'base64'))
    if (pictures.length > 3) return refused('最多上传3张图片')
    if (pictures.some(picture => picture.length < 100)) return refused('图片无法识别，请换一张')
    // Pictures are kept after all checks, so a refused message leaves none behind.
    const list_img = pictures.map(picture => city.keep(picture, 'feedback'))
    // New feedback goes to the front, as the earlier items also run from 2 to 64 days ago.
    resident.feedback.unshift({ content, concat, list_img, status: 0, replay: '', create_time: now() })
    resident.profile.score += 5
    return done()
  }),
  'personal/feedback/getList': signedIn([], ({ resident }) => done(resident.feedback)),
}
