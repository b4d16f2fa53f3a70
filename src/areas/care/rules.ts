import type { NetworkState } from '@/platform/network'
import type { Point } from '@/platform/places/position'
import { validateIdCard } from '@/shared/identity'
import type { Person } from './records'

/** Rules of home visits, online and offline. */

interface ServiceItem {
  id: string
  name: string
}

const names =
  '洗头 理发 洗脚 手指脚趾甲 助浴 送餐 喂食 制作老年餐 衣服清洁 室内清洁 助行 家电清洁 代缴费 代购物品 陪医 量血压 保健按摩 陪聊'
export const serviceItems: ServiceItem[] = names.split(' ').map((name, index) => ({ id: String(index + 1), name }))

/** Adds or removes the id. The ids keep the order in which they were chosen. */
export const toggled = (ids: string[], id: string) => (ids.includes(id) ? ids.filter(one => one !== id) : [...ids, id])

/** The chosen items as the fields of a record. */
export const itemFields = (ids: string[]) => ({
  items: ids.join(','),
  items_name: ids.flatMap(id => serviceItems.find(item => item.id === id)?.name ?? []).join(','),
})

export const phoneOf = ({ sj, gh }: Partial<Person>) => sj || gh || ''
export const sexOf = ({ xb }: Partial<Person>) => (xb == 1 ? '男' : '女')

/** In whole years, as if everybody were born on the first of January; '' where the day of birth isn't known. */
export function ageOf({ lrcsny }: Partial<Person>, now = new Date()) {
  const born = parseInt(String(lrcsny ?? '').slice(0, 4))
  return born ? now.getFullYear() - born : ''
}

/** The picture for an elder without a portrait. */
export const placeholderFor = ({ xb }: Partial<Person>) => `/static/images/oldage_care/schedule/old${xb == 1 ? '' : 'wo'}man.png`

/** Points are stored as "119.98312,31.00974". */
export const pointText = ({ lng, lat }: Point) => `${lng},${lat}`

export function pointOf(text?: string | null): Point | undefined {
  const parts = String(text ?? '').split(',')
  const [lng, lat] = parts.map(part => (part.trim() ? Number(part) : NaN))
  return parts.length === 2 && isFinite(lng) && isFinite(lat) ? { lng, lat } : undefined
}

/** Before the first visit the portrait and the point in the record aren't reliable. */
export const lacksPlace = ({ is_first, fwstglxdz }: Person) => is_first == 1 || !fwstglxdz
export const lacksFace = ({ is_first, face_image }: Person) => is_first == 1 || !face_image

/** Where a visit has to start; `undefined` if that isn't known yet. */
export const placeOfService = (visit: Person) => (lacksPlace(visit) ? undefined : pointOf(visit.fwstglxdz))

const EARTH_RADIUS = 6378137
const radians = (degrees: number) => (degrees * Math.PI) / 180

/** In metres, to one decimal. */
export function metresBetween(a: Point, b: Point) {
  const haversine = (from: number, to: number) => Math.sin(radians(from - to) / 2) ** 2
  const chord = haversine(a.lat, b.lat) + Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * haversine(a.lng, b.lng)
  return Math.round(2 * Math.asin(Math.sqrt(chord)) * EARTH_RADIUS * 10) / 10
}

/** A visit that starts or ends too far from the elder's place counts as an exception. */
export const isTooFar = (metres: number) => metres > 500

type NetworkType = NetworkState['type']

/** A weak network may give wrong positions. */
export const isWeak = (network?: NetworkType) => !!network && ['2g', '3g', 'none'].includes(network)

/** The server's codes for what makes a visit an exception. `weak` and `good` tell the network, on which positions depend. */
export const ServiceExceptionCode = {
  farAtStart: { weak: '2', good: '3' },
  farAtEnd: { weak: '4', good: '5' },
  /** The photo doesn't look like the elder's portrait. */
  unlikeAtStart: '6',
  unlikeAtEnd: '7',
  /** The face service has failed, so the visit went on without a comparison. */
  uncompared: '14',
} as const

export const farCode = (when: 'start' | 'end', network?: NetworkType) =>
  ServiceExceptionCode[when === 'start' ? 'farAtStart' : 'farAtEnd'][isWeak(network) ? 'weak' : 'good']

/** Appends an exception code to those of the visit. */
export const withCode = (codes: unknown, code: string) => [codes, code].filter(Boolean).join(',')

/** The longest visit without a plan, in minutes. */
export const MAX_VISIT_MINUTES = 60

/** In seconds. */
export const MAX_RECORDING_TIME = 20

export function durationFault(minutes: unknown, longest = MAX_VISIT_MINUTES) {
  const text = String(minutes ?? '')
  if (!text) return '请输入计划服务时长'
  const isWhole = /^[1-9]\d*$/.test(text)
  return isWhole && Number(text) <= longest ? '' : `计划服务时长需为大于0小于等于${longest}的整数`
}

/** How many of this month's minutes the elder would still miss if the visit ended now; 0 for none. */
export const minutesMissing = (seconds: number, due: unknown) =>
  Math.max(0, Number(due || 0) - Math.max(0, Math.floor(seconds / 60)))

/** The question before a visit ends. `missing`: minutes still due this month, or `undefined` if their number isn't known. */
export function endQuestion({ is_special }: Person, missing?: number) {
  // `is_special` 0: a visit that is too short is void.
  if (is_special === undefined || is_special === null || Number(is_special) !== 0) return '确定结束服务？'
  const due = missing === undefined ? '暂时无法获取本月服务时长' : `本月还需服务长者${missing}分钟`
  return `${due}，如服务时间不达标，此单将作废，确定结束服务？`
}

/** What is wrong with an elder's identity number. Those of 15 digits are no longer valid. */
export function idCardFault(number: string) {
  if (!number) return '请输入身份证号'
  // `validateIdCard` returns the fault, if there is one.
  return number.length !== 18 || validateIdCard(number) ? '身份证号不合法' : ''
}
