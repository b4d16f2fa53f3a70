/*
 * Turns a short table of tuples into the activity records that the sign-up endpoints answer with.
 * Dates are stored as day offsets and become times when the module loads. The resulting array is
 * shared, mutable state: the `places` control raises `enroll_number` in it, and later requests
 * read the changed value.
 */
import { daysAgo, inDays } from '../../times'
import { sceneFile, type Scene } from '../news/scenes'
import { activityTypes } from './stories'

/** Activities in every state that the app distinguishes. */

const ANNOUNCED = 0
/** Sign-up begins later. */
const OPENS_LATER = 1
export const OPEN = 2
/** Sign-up has ended. */
const CLOSED = 3
/** The activity has ended. */
const OVER = 4

/**
 * `type` counts from 1, because it is looked up as `activityTypes[type - 1]`. A negative `inDays`
 * lies in the past, as -12 for a finished activity.
 */
type ActivityRow = [
  name: string,
  type: number,
  status: number,
  taken: number,
  places: number,
  scene: Scene,
  inDays: number,
  address: string,
  text: string,
]

/**
 * Add rows at the end: ids come from the position, 60 for the first and 51 for the tenth.
 * `initialSignups` also picks rows by index, and the area's openings by id.
 */
const activityRows: ActivityRow[] = [
  ['老街夜跑五公里', 2, OPEN, 126, 200, 'oldTown-night', 6, '市民广场', '沿着灯笼跑，不计时。最后一名得一盏灯。'],
  ['跟着扎灯师傅做一盏灯', 4, OPEN, 12, 30, 'lanterns-dusk', 9, '潮汐巷18号', '材料都备好了。做好的灯可以在灯会那天下水。'],
  ['越剧身段体验课', 1, OPEN, 20, 20, 'bridge-night', 4, '钟楼街1号', '水袖由剧团提供，请穿平底鞋来。'],
  ['茶山徒步观星', 3, OPENS_LATER, 0, 40, 'teaHills-night', 20, '茶坞镇采茶路36号', '报名从下周一早上九点开始。'],
  ['湖边晨读会', 3, CLOSED, 47, 50, 'lake-dawn', 2, '滨河路52号', '带一本想读给别人听的书。'],
  ['少年围棋升段赛', 2, ANNOUNCED, 0, 120, 'school-day', 30, '市文化馆', '规则和抽签表会在赛前公布。'],
  ['老戏台中秋联欢', 1, OVER, 300, 300, 'oldTown-dusk', -12, '钟楼街1号', '谢谢三百位来听戏的邻居。'],
  ['亲子划船课', 4, OPEN, 15, 16, 'lake-day', 8, '青湖镇环湖路66号', '只剩最后一个名额。救生衣按身高分发。'],
  ['旧书换新茶', 3, OPEN, 23, 80, 'market-day', 11, '望潮书店', '一本旧书换一包新茶，书送给流动书车。'],
  ['社区门球友谊赛', 2, OVER, 24, 24, 'park-day', -25, '潮汐公园', '银杏里社区赢了，请大家吃了橘子。'],
]

/**
 * Rows 0, 3, 6 and 9 cost money, since `index % 3` is 0 there.
 */
export const activities = activityRows.map(([name, type, status, enroll_number, number, scene, days, address, text], index) => ({
  id: 60 - index,
  type: String(type),
  tag_name: activityTypes[type - 1].name,
  name,
  status,
  number,
  enroll_number,
  front_cover: sceneFile(scene),
  sponsor: '市文化体育局',
  cost: index % 3 ? '免费' : '20元，含材料',
  start_time: inDays(days, '19:00'),
  end_time: inDays(days, '21:00'),
  telephone: '0380-5550321',
  address,
  content: `<p>${text}</p><p><img src="${sceneFile(scene)}"></p>`,
  create_time: daysAgo(30 + index, '09:00').slice(0, 10),
}))
export type Activity = (typeof activities)[number]
