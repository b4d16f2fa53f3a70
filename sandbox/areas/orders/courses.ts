/*
 * Offers courses of several institutions and takes sign-ups for them. Free places aren't stored:
 * `takenOf` adds the sign-ups of all residents to a course's own `taken` each time, leaving out
 * those whose order was closed or refunded. `submitOrder` checks the input and the free places,
 * places an order if the course has a fee, and records the sign-up on the resident. Payment
 * happens elsewhere, and the order's state then decides whether the sign-up holds its places and
 * appears in the list.
 */
import type { Course, CourseField, SignupRecord, SignupResult } from '@/areas/orders/courses/records'
import { validateIdCard } from '@/shared/identity'
import { yuan } from '@/shared/texts'
import type { Control } from '../../city/areas'
import type { City } from '../../city/city'
import { done, pageOf, refused, signedIn, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { inDays } from '../../times'
import { COURSES, orderOf, ordersOf, OrderStatus, placeOrder } from './book'

/** Courses and sign-ups. A sign-up for a course with a fee is an order too. */

declare module '../../city/residents' {
  interface Resident {
    /** The latest first. */
    courseSignups: CourseSignup[]
  }
}

/** A sign-up for a course. */
interface CourseSignup {
  id: number
  course: number
  /** How many places it takes. */
  count: number
  name: string
  idCard: string
  mobile: string
  /**
   * Id of the order that pays for it. Free courses have none.
   */
  order?: number
}

/**
 * Ids run from 307 to 310. The `shop` of each course has to be one of them, and the list is also
 * what `my/PartyCost/getCompany` returns for courses.
 */
export const institutions = ['城市少年宫', '市老年大学', '望潮陶坊', '云杉书屋'].map((shop_name, index) => ({
  id: 307 + index,
  shop_name,
}))

const [NUMBER, TEXT, PICTURE] = [1, 2, 3]
/**
 * Fields are optional unless `is_required` is 1, which `missingIn` checks.
 */
const fieldOf = (field_name: string, field_type: number, is_required = 0): Omit<CourseField, 'value'> => ({
  field_name,
  field_type,
  is_required,
})

interface CourseData {
  id: number
  shop: number
  name: string
  cover: string
  /** In whole cents. */
  price: number
  /**
   * Size of the course, including places already taken.
   */
  places: number
  /** Places taken from the start, or by `fillCourse`. */
  taken: number
  /** One sign-up may take several places. */
  several?: boolean
  /** What else the institution wants to know. */
  fields?: Omit<CourseField, 'value'>[]
  text: string
  condition: string
}

const courses: CourseData[] = [
  {
    id: 31,
    shop: 307,
    name: '暑期陶艺班',
    cover: 'vase',
    price: 26000,
    places: 240,
    taken: 17,
    fields: [
      fieldOf('报名照片', PICTURE, 1),
      fieldOf('紧急联系人', TEXT, 1),
      fieldOf('过敏史', TEXT),
      fieldOf('年龄', NUMBER, 1),
    ],
    text: '八个周六上午，从揉泥到上釉。最后一课开窑，作品带回家。',
    condition: '七至十四岁，请穿不怕泥的衣服。',
  },
  {
    id: 32,
    shop: 307,
    name: '亲子扎灯课',
    cover: 'lantern',
    price: 15050,
    places: 160,
    taken: 13,
    several: true,
    text: '两个小时，做一盏自己的灯。材料都备好了。',
    condition: '孩子须由一位大人陪同，按人数报名。',
  },
  {
    id: 33,
    shop: 308,
    name: '智能手机入门',
    cover: 'phone',
    price: 0,
    places: 300,
    taken: 22,
    several: true,
    text: '挂号、缴费、和孙辈视频，一样一样慢慢学。',
    condition: '带上自己的手机和老花镜。',
  },
  {
    id: 34,
    shop: 308,
    name: '古琴入门',
    cover: 'qin',
    price: 0,
    places: 8,
    taken: 8,
    text: '每周三下午，在钟楼的二层。',
    condition: '不需要基础，琴由学校提供。',
  },
  {
    id: 35,
    shop: 309,
    name: '拉坯周末班',
    cover: 'vase',
    price: 19800,
    places: 6,
    taken: 2,
    text: '一人一台拉坯机，老师在旁边看着。',
    condition: '十六岁以上。',
  },
]

/**
 * Throws nothing itself for an unknown `shop`, but callers read `shop_name` from the result at
 * once, so every course needs a listed institution.
 */
const shopOf = ({ shop }: CourseData) => institutions.find(({ id }) => id === shop)!

/** Sign-ups that still hold places. Those of closed or refunded orders don't. */
const signupsWithPlaces = (resident: Resident) => {
  // `ordersOf` closes orders that stayed unpaid for half an hour, so their places become free the
  // next time anyone's request counts them.
  const closed = ordersOf(resident).filter(({ status }) => status === OrderStatus.closed || status === OrderStatus.refunded)
  // A free sign-up has no `order`, matches no closed one and keeps its places.
  return resident.courseSignups.filter(({ order }) => !closed.some(({ id }) => id === order))
}

/**
 * Sign-ups from the start are skipped, as `taken` includes them. Course 31 begins with 17 taken; a
 * new sign-up for one place makes 18 and leaves 222 of 240.
 */
const takenOf = (course: CourseData, { residents }: City) =>
  [...residents.values()]
    .flatMap(signupsWithPlaces)
    .reduce((sum, signup) => sum + (signup.course === course.id && signup.id > EARLIER_SIGNUP ? signup.count : 0), course.taken)

/**
 * Counts places anew on each call. `fields` goes out as JSON text, or stays undefined if the
 * course asks for nothing more.
 */
function recordOf(course: CourseData, city: City): Course {
  const taken = takenOf(course, city)
  const { shop_name } = shopOf(course)
  return {
    id: course.id,
    shop_id: course.shop,
    shop_name,
    project_name: course.name,
    front_cover: `goods/${course.cover}.svg`,
    project_price: yuan(course.price / 100),
    start_time: inDays(-6, '09:00'),
    end_time: inDays(24, '18:00'),
    left: Math.max(0, course.places - taken),
    signup_count: taken,
    project_desc: `<p>${course.text}</p>`,
    project_condition: `<p>${course.condition}</p>`,
    contact_phone: '0380-5550327',
    select_number: course.several ? 1 : 0,
    pay_fee: course.price ? 1 : 0,
    fields: course.fields && JSON.stringify(course.fields),
  }
}

/**
 * Undefined for an unknown course or one without extra fields, because `JSON.stringify` returns
 * undefined for undefined.
 */
export const courseFields = (id: number) => JSON.stringify(courses.find(course => course.id === id)?.fields)

/**
 * Compares as text, since ids arrive as text in requests. Callers with a number convert it first.
 */
const courseOf = (id?: string) => courses.find(course => String(course.id) === id)

/**
 * The course must still be in `courses`. `amount` covers all places: two at 15050 cents come to
 * 301 yuan, while `project_price` stays that of one.
 */
function signupOf({ id, course: courseId, count, name, idCard, mobile }: CourseSignup): SignupRecord & { id: number } {
  const course = courseOf(String(courseId))!
  return {
    id,
    shop_name: shopOf(course).shop_name,
    project_name: course.name,
    front_cover: `goods/${course.cover}.svg`,
    project_price: yuan(course.price / 100),
    product_count: count,
    user_name: name,
    id_card: idCard,
    mobile,
    amount: yuan((course.price * count) / 100),
    pay_fee: course.price ? 1 : 0,
  }
}

/** The first required field that wasn't filled in. */
const missingIn = ({ fields = [] }: CourseData, answers: CourseField[]) =>
  fields.find(({ field_name, is_required }) => is_required && !answers.find(one => one.field_name === field_name)?.value)

/** Id of the sign-up that exists from the start. `taken` already counts its place. */
const EARLIER_SIGNUP = 900
/**
 * New sign-ups count up from 901. `takenOf` tells them from the earlier one by their higher id, so
 * this must never start lower.
 */
let lastSignup = EARLIER_SIGNUP

export const courseEndpoints: Endpoints = {
  'h5/Signup/list': signedIn(['shop_id'], ({ city, fields }) => {
    const list = courses.filter(({ shop }) => String(shop) === fields.shop_id).map(course => recordOf(course, city))
    return done({ count: list.length, list })
  }),
  'h5/Signup/detail': signedIn(['project_id'], ({ city, fields }) => {
    const course = courseOf(fields.project_id)
    // An unknown course is answered with a count of 0 rather than a refusal.
    return done(course ? recordOf(course, city) : { count: 0 })
  }),
  'h5/Signup/submitOrder': signedIn(
    ['project_id', 'shop_id', 'user_name', 'id_card', 'mobile', 'product_count', 'others'],
    ({ city, resident, fields }) => {
      const course = courseOf(fields.project_id)
      const count = Number(fields.product_count)
      if (!course) return refused('课程已下架')
      // `validateIdCard` returns something truthy when the number is wrong.
      if (!fields.user_name || validateIdCard(fields.id_card)) return refused('报名人信息有误')
      // `others` must be the JSON text of an array, even for a course without extra fields,
      // because it is parsed in any case.
      const missing = missingIn(course, JSON.parse(fields.others))
      if (missing) return refused(`请填写${missing.field_name}`)
      // Nothing is awaited between this count and the `unshift` below, so no other request can
      // take the same places in between.
      const left = course.places - takenOf(course, city)
      // With two places left, a request for three is told that two remain. Course 34 starts with 8
      // of 8 taken and reports that it is full.
      if (count > left) return refused(left > 0 ? `只剩${left}个名额` : '名额已满，请选择其他课程')

      const line = { id: course.id, name: course.name, price: course.price, count, cover: `goods/${course.cover}.svg` }
      // Without `goods`, a course order is `complete` as soon as it is paid.
      const order =
        course.price > 0
          ? placeOrder(resident, {
              service: COURSES,
              shops: [{ id: course.shop, name: shopOf(course).shop_name, lines: [line] }],
            })
          : undefined
      const { user_name: name, id_card: idCard, mobile } = fields
      // The sign-up holds its places from now on, before any payment, until its order is closed or
      // refunded.
      resident.courseSignups.unshift({ id: ++lastSignup, course: course.id, count, name, idCard, mobile, order: order?.id })
      const amount = (course.price * count) / 100
      // `status` 0 means that an order still has to be paid, 1 that the sign-up is done. `amount`
      // is a number in yuan.
      return done({ record_id: lastSignup, order_id: order?.id, amount, status: order ? 0 : 1 } satisfies SignupResult)
    },
  ),
  'h5/Signup/recordDetail': signedIn(['record_id'], ({ resident, fields }) => {
    const signup = resident.courseSignups.find(({ id }) => String(id) === fields.record_id)
    return signup ? done(signupOf(signup)) : refused('没有找到这次报名')
  }),
  'h5/Signup/recordList': signedIn([], ({ resident, fields }) => {
    // Sign-ups waiting for payment hold places but aren't listed. `recordDetail` does find them.
    const confirmed = signupsWithPlaces(resident).filter(({ order }) => !order || orderOf(resident, String(order))?.paid)
    return done({ count: confirmed.length, list: pageOf(confirmed, fields).map(signupOf) })
  }),
}

/** Has others take the places of a `course`, except for as many as should be `left`. */
export const fillCourse: Control = ({ city, fields: { course: id, left = '0' } }) => {
  // Corrects `taken` by the difference, which may be negative. Course 35 has 6 places and 2 taken;
  // with one resident signed up, 3 count. For `left` 1 it adds 6 - 3 - 1 = 2, so 5 count and one
  // is free. An unknown id changes nothing.
  const course = courseOf(id)
  if (course) course.taken += course.places - takenOf(course, city) - Number(left)
}

/** Sign-up that belongs to the first resident's course order. */
export const earlierSignups = (order: number): CourseSignup[] => [
  { id: EARLIER_SIGNUP, course: 31, count: 1, name: '苏小满', idCard: '860181201609120024', mobile: '13800000001', order },
]
