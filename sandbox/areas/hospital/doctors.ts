/*
 * Derives the hospital's departments, doctors and slots from a few small tables and serves them to
 * guests. No doctor is stored: `doctorOf` works everything out from the digits of the code, and
 * `slotsOf` lays the same schedule over the coming days for each of them. The number of bookings
 * comes in as a function, so this module needn't import the bookings, which import it.
 */
import type { DoctorInfo, DoctorIntroduction, DoctorSlot, HospitalDepartment, HospitalDoctor } from '@/areas/hospital/records'
import { openToGuests, type Endpoints } from '../../city/frame'
import { daysAhead } from '../../times'

/**
 * Positions become codes: the second clinic of the second group is "202". Reordering or inserting
 * entries changes the codes that the starting bookings and the openings refer to.
 */
const groups: Record<string, string> = {
  内科: '脾胃病科 心血管科 肺病科 肾病科 内分泌科 脑病科 肝病科 血液科 风湿病科',
  外科: '普外科 骨伤科 肛肠科 泌尿外科 乳腺科 皮肤科',
  妇儿科: '妇科 产科 儿科 小儿推拿科',
  针灸推拿: '针灸科 推拿科 康复科 疼痛科',
  五官科: '眼科 耳鼻喉科 口腔科 咽喉科',
  治未病: '体质调理科 膏方门诊 养生门诊',
  急诊: '',
}

const departments: HospitalDepartment[] = Object.entries(groups).map(([name, clinics], group) => ({
  id: group + 1,
  name,
  extra: clinics
    .split(' ')
    .filter(Boolean)
    .map((cksmc, index) => ({ cksbm: `${group + 1}${String(index + 1).padStart(2, '0')}`, cksmc })),
}))

/**
 * Picked by a remainder in `doctorOf`: for "1011", 101 * 2 + 1 = 203, and 203 % 11 = 5. A longer
 * or shorter list renames the doctors.
 */
const names = ['陆青禾', '沈知秋', '顾南星', '方茯苓', '白以宁', '程远志', '许半夏', '叶苏叶', '江连翘', '秦当归', '贺景天']

interface Doctor extends DoctorInfo {
  group: string
  office: string
  room: string
  price: string
}

/** Each clinic has two doctors: "1021" is the first of clinic 102. */
export function doctorOf(iysbm: string): Doctor | undefined {
  const group = departments.find(({ extra }) => extra?.some(({ cksbm }) => cksbm === iysbm.slice(0, -1)))
  const office = group?.extra?.find(({ cksbm }) => cksbm === iysbm.slice(0, -1))?.cksmc
  const number = Number(iysbm.at(-1))
  // The last digit must be 1 or 2 and the rest a known clinic, so "1013" and "9991" give
  // undefined.
  if (!group || !office || ![1, 2].includes(number)) return
  return {
    iysbm,
    name: names[(Number(iysbm.slice(0, -1)) * 2 + number) % names.length],
    position: number === 1 ? '主任医师' : '',
    good: `${office}常见病与多发病，擅长用经方调理久病体虚。`,
    group: group.name,
    office,
    room: `${office}${number}诊室`,
    price: number === 1 ? '18.00' : '8.00',
  }
}

/**
 * Noon makes the date count as local time. A bare date would be read as UTC and could fall on
 * another weekday.
 */
const isSunday = (date: string) => new Date(`${date}T12:00`).getDay() === 0
/** Every doctor's slots. `days` count from today. */
const schedule: [days: number, time: string, capacity: number][] = [
  [1, '上午', 12],
  [2, '下午', 6],
  [3, '上午', 0],
  [7, '上午', 15],
]

/** The slots of a doctor, also full ones. */
export const slotsOf = ({ iysbm, room }: Doctor, countBookings: (cpbbh: string) => number): (DoctorSlot & { number: number })[] =>
  schedule.map(([days, time, capacity], index) => {
    // The position keeps keys apart even if two rows had the same day. With 3 paid bookings, the
    // first row's 12 places leave 9.
    const cpbbh = `${iysbm}-${daysAhead(days)}-${index}`
    return { date: daysAhead(days), time, cksmc: room, number: Math.max(0, capacity - countBookings(cpbbh)), iysbm, cpbbh }
  })

/** Working days of this and next week, for the list of doctors. */
function workingDays(): HospitalDoctor['time'] {
  const slots = schedule.map(([days, time]) => ({ date: daysAhead(days), time }))
  // Seven days in a row contain exactly one Sunday, so this is always found.
  const sunday = [0, 1, 2, 3, 4, 5, 6].map(daysAhead).find(isSunday)!
  const textOf = (some: typeof slots) =>
    some.map(({ date, time }) => `周${'日一二三四五六'[new Date(`${date}T12:00`).getDay()]}${time}`).join('、')
  // On a Wednesday, Sunday is 4 days ahead: the slots in 1, 2 and 3 days belong to this week, the
  // one in 7 days to the next. On a Sunday they all belong to the next.
  return { 1: textOf(slots.filter(({ date }) => date <= sunday)), 2: textOf(slots.filter(({ date }) => date > sunday)) }
}

export const doctors = (countBookings: (cpbbh: string) => number): Endpoints => ({
  'home/Hospital_service/getOffice': openToGuests([], () => ({ code: 1, data: departments })),
  'home/Hospital_service/doctorList': openToGuests(['cksbm'], ({ fields: { cksbm } }) => {
    // Tries both possible codes of the clinic and drops those without a doctor, so an unknown
    // clinic ends up with an empty list.
    const found = [`${cksbm}1`, `${cksbm}2`].flatMap(code => doctorOf(code) ?? [])
    if (!found.length) return { code: 0, msg: '没有这个科室' }
    return { code: 1, data: found.map(({ iysbm, name, room }) => ({ iysbm, name, time: workingDays(), cksmc: room })) }
  }),
  'home/Hospital_service/getDoctors': openToGuests(['iysbm'], ({ fields: { iysbm } }) => {
    const info = doctorOf(iysbm)
    return info ? { code: 1, data: { info, list: slotsOf(info, countBookings) } } : { code: 0, msg: '没有这位医生' }
  }),
  'home/Hospital_service/introduce': openToGuests(['iysbm'], ({ fields: { iysbm } }) => {
    const doctor = doctorOf(iysbm)
    if (!doctor) return { code: 0, msg: '没有这位医生' }
    const { name, position, office, good } = doctor
    const introduce = `${name}医生从医二十余年，跟随两位老中医抄方学徒，如今每周在${office}坐诊，也常到社区教大家熬药。`
    const data: DoctorIntroduction = { name, position, office, good, introduce }
    return { code: 1, data }
  }),
})
