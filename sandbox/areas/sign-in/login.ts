/*
 * Signs residents in by password or by a linked WeChat or Apple account, and lets them register or
 * replace a password with an SMS code. Every successful sign-in ends in `startSession`, which
 * issues the token. The state lies in `city`: its residents are looked up by phone number, and
 * `city.codes` follows each number's code from sending through checking to its end. Replacing a
 * password takes three requests in order: get a code, have it accepted, then send the new
 * password.
 */
import type { SignedIn } from '@/areas/sign-in/records'
import type { City } from '../../city/city'
import { done, openToGuests, refused, signedIn, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { unusedCoupons } from '../points/coupons'

/**
 * Eleven digits, of which the first is 1 and the second isn't 0: 13800000002 passes, 10800000002
 * doesn't.
 */
const mobilePattern = /^1[1-9]\d{9}$/
/**
 * The two lookaheads refuse passwords of digits only or letters only. "city2026" passes, while
 * "20262026" and "citycity" fail. Case doesn't matter.
 */
const passwordPattern = /^(?!\d+$)(?![a-z]+$)[a-z\d]{6,12}$/i

/**
 * `isFirst` is set only when linking an account has just created the resident. The picture's path
 * loses its leading slash.
 */
function startSession(city: City, resident: Resident, isFirst = false): object {
  const { nickname, headimgurl } = resident.profile
  const data: SignedIn = {
    uid: resident.id,
    user_token: city.signIn(resident),
    nickname,
    headimgurl: headimgurl?.replace(/^\//, ''),
    invitation: resident.codes.invitation,
    coupons: unusedCoupons(resident),
    first_login: isFirst ? 1 : 0,
  }
  return done(data)
}

/**
 * The format is checked first, so a malformed number never reaches `city.codes`. If `send` reports
 * false, the answer asks the user to wait.
 */
export function sendCode(city: City, mobile: string) {
  if (!mobilePattern.test(mobile)) return refused('手机号格式不正确', 40006)
  return city.codes.send(mobile) ? done() : refused('验证码发送过于频繁，请稍后再试', 40010)
}

/**
 * Returns the refusal, or nothing if the code is right. It doesn't use the code up: callers end it
 * once their other checks have passed.
 */
export function checkCode(city: City, mobile: string, code: string) {
  const fault = city.codes.fault(mobile, code)
  if (fault === 'late') return refused('验证码已过期，请重新获取', 40007)
  if (fault) return refused('验证码错误，请重新输入', 40008)
}

/** Links a WeChat or Apple account to the resident with that phone number, who is created if necessary. */
function bind(city: City, service: 'weixin' | 'apple', id: string, mobile: string, code: string, nickname?: string) {
  const fault = checkCode(city, mobile, code)
  if (fault) return fault
  if (!id) return refused('没有收到第三方账号信息，请重新登录')
  // Ended only after the account id has been checked too, so a request without an id doesn't cost
  // the user the code.
  city.codes.end(mobile)
  const existing = city.residents.get(mobile)
  const resident = existing ?? city.moveIn(mobile)
  if (!existing) {
    // An empty password marks a resident who can't sign in by password yet, as the password login
    // refuses it. Someone who already existed keeps their password and nickname.
    resident.password = ''
    if (nickname) resident.profile.nickname = nickname
  }
  // Replaces any account of the same service that was linked before.
  resident[service] = id
  return startSession(city, resident, !existing)
}

/** The resident who is linked to that WeChat or Apple account. */
const linkedWith = (city: City, service: 'weixin' | 'apple', id: string) =>
  id ? [...city.residents.values()].find(resident => resident[service] === id) : undefined

function signInWith(city: City, service: 'weixin' | 'apple', id: string) {
  const resident = linkedWith(city, service, id)
  return resident ? startSession(city, resident) : refused('该账号尚未绑定手机号')
}

/**
 * 1 means that no resident is linked with this account yet. An empty id also gives 1, since
 * `linkedWith` finds nobody for it.
 */
const answerIsFirst = (city: City, service: 'weixin' | 'apple', id: string) =>
  done(undefined, { is_first: linkedWith(city, service, id) ? 0 : 1 })

export const login: Endpoints = {
  'login/front_user/checkUserIsExist': openToGuests(['username'], ({ city, fields }) =>
    city.residents.has(fields.username) ? done() : refused('该用户名不存在,请重新输入', 40005),
  ),
  'login/front_user/login': openToGuests(['username', 'password'], ({ city, fields }) => {
    const resident = city.residents.get(fields.username)
    // The first test refuses residents without a password, even if the request sends an empty one.
    // An unknown number and a wrong password get the same answer.
    return resident?.password && resident.password === fields.password
      ? startSession(city, resident)
      : refused('账号密码有误，请重新输入', 40002)
  }),
  'login/front_user/checkAccessToken': signedIn([], ({ city, resident }) =>
    done({ coupons: unusedCoupons(resident) }, { user_token: city.signIn(resident) }),
  ),
  'login/front_user/sendClientId': openToGuests(['client_id', 'userid'], () => done()),

  'login/front_user/getVertify': openToGuests(['mobile'], ({ city, fields: { mobile } }) =>
    city.residents.has(mobile) ? refused('该手机号已经注册') : sendCode(city, mobile),
  ),
  'login/front_user/register': openToGuests(['mobile', 'vertify', 'password'], ({ city, fields }) => {
    const { mobile, vertify, password, unionid, nickname, other_invitation = '' } = fields
    // With a `unionid` this becomes the linking of a WeChat account. A registered number is then
    // welcome, and the password sent along is not used.
    if (unionid) return bind(city, 'weixin', unionid, mobile, vertify, nickname)
    if (city.residents.has(mobile)) return refused('该手机号已经注册')
    if (!passwordPattern.test(password)) return refused('密码必须为6-12位字母加数字组合')
    // Checked last, so that a taken number or a badly formed password is reported without looking
    // at the code.
    const fault = checkCode(city, mobile, vertify)
    if (fault) return fault
    city.codes.end(mobile)
    const resident = city.moveIn(mobile)
    resident.password = password
    resident.codes.other_invitation = other_invitation.toLowerCase()
    return done()
  }),

  'login/front_user/getpasswordvertify': openToGuests(['mobile'], ({ city, fields: { mobile } }) =>
    city.residents.has(mobile) ? sendCode(city, mobile) : refused('该用户不存在，请前往注册页面注册', 40005),
  ),
  'login/front_user/checkvertifyiscorrect': openToGuests(['mobile', 'vertify'], ({ city, fields: { mobile, vertify } }) => {
    const fault = checkCode(city, mobile, vertify)
    if (fault) return fault
    // Remembers the confirmation for `changePassword`, which receives no code itself and relies on
    // this mark.
    city.codes.accept(mobile)
    return done()
  }),
  'login/front_user/changePassword': openToGuests(['mobile', 'password'], ({ city, fields: { mobile, password } }) => {
    const resident = city.residents.get(mobile)
    if (!resident || !city.codes.accepted(mobile)) return refused('验证码已失效，请重新获取', 40013)
    if (!passwordPattern.test(password)) return refused('密码必须为6-12位字母加数字组合')
    if (resident.password === password) return refused('新密码不能与旧密码相同')
    // Both password checks come before this, so after a refused password the user can try another
    // one without requesting a new code.
    city.codes.end(mobile)
    city.endSessions(mobile)
    resident.password = password
    return done()
  }),

  'login/front_user/isFirstLogin': openToGuests(['unionid'], ({ city, fields }) => answerIsFirst(city, 'weixin', fields.unionid)),
  'login/front_user/checkAppleUser': openToGuests(['appleId'], ({ city, fields }) =>
    answerIsFirst(city, 'apple', fields.appleId),
  ),
  'login/front_user/weixinLogin': openToGuests(['openid', 'unionid'], ({ city, fields }) =>
    signInWith(city, 'weixin', fields.unionid),
  ),
  'login/front_user/appleLogin': openToGuests(['appleId'], ({ city, fields }) => signInWith(city, 'apple', fields.appleId)),
  'login/front_user/getWechatVertify': openToGuests(['mobile'], ({ city, fields }) => sendCode(city, fields.mobile)),
  'login/front_user/updateWechatByMobile': openToGuests(['mobile', 'vertify', 'unionid'], ({ city, fields }) =>
    bind(city, 'weixin', fields.unionid, fields.mobile, fields.vertify, fields.nickname),
  ),
  'login/front_user/updateAppleByMobile': openToGuests(['mobile', 'vertify', 'appleId'], ({ city, fields }) =>
    bind(city, 'apple', fields.appleId, fields.mobile, fields.vertify),
  ),
}
