/*
 * Lets a resident bind, change and look up the phone number used for signing in. `city.residents`
 * holds residents under such numbers, so a change goes through `bindPhone`, which moves the map
 * entry together with the profile. A correct code makes the change at once, while a request with
 * pictures waits in `resident.phoneChange` with status 0 until `review.ts` decides it.
 */
import type { City } from '../../city/city'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { checkCode, sendCode } from '../sign-in/login'

/** Gives a resident another number to sign in with. The earlier number becomes free. */
export function bindPhone({ residents }: City, resident: Resident, mobile: string) {
  residents.delete(resident.profile.mobile ?? '')
  residents.set(mobile, resident)
  // Must run before `mobile` is overwritten, since it compares with the earlier number. A username
  // that equals it follows the change; any other username stays.
  if (resident.profile.username === resident.profile.mobile) resident.profile.username = mobile
  resident.profile.mobile = mobile
}

const refuseTakenNumber = () => refused('该手机号已经注册')

export const phones: Endpoints = {
  'login/front_user/checkBindVertifyIsCorrect': signedIn(['mobile', 'vertify'], ({ city, resident, fields }) => {
    const { mobile, vertify } = fields
    const fault = checkCode(city, mobile, vertify)
    if (fault) return fault
    if (city.residents.has(mobile)) return refuseTakenNumber()
    city.codes.end(mobile)
    bindPhone(city, resident, mobile)
    return { ...done(), msg: '手机号绑定成功' }
  }),

  'login/edituser/getCode': signedIn(['mobile'], ({ city, resident, fields: { mobile } }) =>
    mobile === resident.profile.mobile ? sendCode(city, mobile) : refused('只能向已绑定的手机号发送验证码'),
  ),
  'login/edituser/checkCode': signedIn(['mobile', 'code', 'mobile_new'], ({ city, resident, fields }) => {
    const { mobile, code, mobile_new } = fields
    if (mobile !== resident.profile.mobile) return refused('原手机号不正确')
    const fault = checkCode(city, mobile, code)
    if (fault) return fault
    if (city.residents.has(mobile_new)) return refuseTakenNumber()
    city.codes.end(mobile)
    bindPhone(city, resident, mobile_new)
    // Drops a request with pictures too: one still at status 0 would let a later review bind its
    // number over this one.
    resident.phoneChange = undefined
    return done()
  }),

  'login/edituser/editPost': signedIn(
    ['new_mobile', 'front_pic', 'reverse_pic', 'hand_pic'],
    ({ city, resident, fields: { new_mobile, front_pic, reverse_pic, hand_pic } }) => {
      // Only status 0 blocks. After a refusal (-1) or a grant (1) a new request replaces the old
      // one.
      if (resident.phoneChange?.status === 0) return refused('您的申请正在审核中，请耐心等待')
      if (city.residents.has(new_mobile)) return refuseTakenNumber()
      resident.phoneChange = { status: 0, new_mobile, front_pic, reverse_pic, hand_pic, reason: '' }
      return done()
    },
  ),
  'login/edituser/detail': signedIn([], ({ resident }) => done(undefined, { result: resident.phoneChange ?? null })),
}
