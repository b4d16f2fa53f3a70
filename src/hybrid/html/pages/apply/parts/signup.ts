/*
 * Reads courses and signup records, sends a new signup and moves between the pages around it.
 * Requests and answers use the server's names with underscores, while the pages use camel case;
 * `submitSignup` translates in one direction and `openSignup` in the other. Nothing here catches a
 * failed request, so it rejects to the caller.
 */
import { openWindow } from '@/api/opening/openers'
import type { Id } from '@/api/records'
import { hybrid } from '@/api/requests'
import {
  courseOf,
  type Course,
  type CourseField,
  type EnrollmentDetail,
  type EnteredSignup,
  type SignupRecord,
  type SignupResult,
} from '@/areas/orders/courses/records'
import { find } from '@/platform/views'

/** Kinds of fields that institutions add to the form: values of `field_type`. */
export const [NUMBER, TEXT, PICTURE] = [1, 2, 3]

/** Numbers first, then texts, then pictures. */
export const byKind = (one: CourseField, other: CourseField) => one.field_type - other.field_type

export async function getCourse(project_id: Id, signal: AbortSignal) {
  const options = { needs: 'project_name', otherwise: '暂无可报名课程', signal } as const
  return courseOf(await hybrid.get<Course>('h5/Signup/detail', { project_id }, options))
}

export const getSignup = (record_id: Id, signal?: AbortSignal) =>
  hybrid.get<SignupRecord>('h5/Signup/recordDetail', { record_id }, { needs: 'project_name', signal })

/**
 * Only `count` is used; the records that come with this page of at most three are dropped.
 */
export const countSignups = async () =>
  (await hybrid.get<{ count: number }>('h5/Signup/recordList', { page: 1, pageSize: 3 }, { needs: 'count' })).count

/** Signs up. For a course with a fee this places the order. */
export const submitSignup = (
  { userName, idCard, mobile, productCount, shopId, projectId, fields }: EnteredSignup,
  say?: (text: string) => void,
) =>
  hybrid.post<SignupResult>(
    'h5/Signup/submitOrder',
    {
      project_id: projectId,
      shop_id: shopId,
      user_name: userName,
      id_card: idCard,
      mobile,
      product_count: productCount,
      others: JSON.stringify(fields),
    },
    { needs: true, say },
  )

/** The back key leads to the choice of institutions afterwards. */
export function closeSignupPages() {
  // A page that isn't open is skipped.
  for (const page of ['classlist', 'classdetail', 'applyinfo']) find(`/apply/${page}`)?.close()
}

/**
 * The record supplies neither `amount` nor `payFee`. Without `payment` both stay absent from the
 * extras, so a caller that knows them has to pass them.
 */
export function openSignup(signup: SignupRecord, payment: Pick<EnrollmentDetail, 'amount' | 'payFee'> = {}) {
  const extras: EnrollmentDetail = {
    shopName: signup.shop_name,
    frontCover: signup.front_cover,
    projectName: signup.project_name,
    projectPrice: signup.project_price,
    productCount: signup.product_count,
    userName: signup.user_name,
    idCard: signup.id_card,
    mobile: signup.mobile,
    ...payment,
  }
  return openWindow('apply/applydetail', { extras })
}
