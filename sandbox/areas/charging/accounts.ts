import { createDecipheriv } from 'node:crypto'
import { fileURLToPath } from 'node:url'
import { loadEnv } from 'vite'
import type { ChargeFeedback, ChargeHotlines, ChargeUserInfo, EmpowerInfo } from '@/areas/charging/records'
import { done, openToGuests, refused, signedIn, type Call, type ChargingEndpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { checkCode, sendCode } from '../sign-in/login'

/** The charging operator's data of a resident. */
export interface Account {
  /** The payment password; '' if none is set. */
  password: string
  /** Wrong passwords since the last correct one. */
  wrongAttempts: number
  /** The time until which the password can be changed, in ms. */
  passwordOpenUntil: number
  /** Payments up to this amount in yuan need no password. */
  noPasswordLimit: number
  /** The company that pays for the resident's charging, or grants a discount. */
  company?: EmpowerInfo
  /** The latest first. */
  feedback: ChargeFeedback[]
  /** Broken chargers that the resident has reported. */
  repairs: object[]
}

export const newAccount = (password = '', company?: EmpowerInfo): Account => ({
  password,
  wrongAttempts: 0,
  passwordOpenUntil: 0,
  noPasswordLimit: 0,
  company,
  feedback: [],
  repairs: [],
})

const TRIES = 5
const limits = [50, 100, 200, 300]
const hotlines: ChargeHotlines = {
  zczx: '0380-5550161',
  zczx_time: '工作日 8:30-17:30',
  fwrx: '0380-5550166',
  fwrx_time: '全天24小时',
  appzx: '0380-5550100',
  appzx_time: '每天 8:00-20:00',
}

const { VITE_CIPHER_KEY, VITE_CIPHER_VECTOR } = loadEnv('sandbox', fileURLToPath(new URL('../../..', import.meta.url)))

/** Decrypts a password, whose digits arrive in reverse order. '' if it is invalid. */
function decrypted(sent: string) {
  const decipher = createDecipheriv('aes-128-cbc', VITE_CIPHER_KEY, VITE_CIPHER_VECTOR).setAutoPadding(false)
  const [password = ''] =
    Buffer.concat([decipher.update(sent, 'hex'), decipher.final()])
      .toString()
      .match(/^\d{6}(?=\0*$)/) ?? []
  return [...password].reverse().join('')
}

/** Lets the resident set a new password within five minutes, after a proof of identity. */
const allowNewPassword = ({ charging }: Resident) => void (charging.passwordOpenUntil = Date.now() + 5 * 60_000)
const doneWith = (text: string) => done(undefined, { error_msg: text })

const infoOf = ({ number, profile, proof, application, charging }: Resident): ChargeUserInfo => ({
  user_info: {
    nickname: profile.nickname,
    mobile: number,
    name: proof?.name ?? application?.true_name ?? '',
    id_card: proof?.idNumber ?? application?.creadit_card ?? '',
  },
  empower_info: charging.company ?? { user_car_id: '', company_name: '', source: '' },
  max_charge_num: 1,
  charge_no_secret_config: limits,
  wallet_info: [{ no_secret: charging.noPasswordLimit ? 1 : 0 }],
})

export const accounts: ChargingEndpoints = {
  'user/userInfo': signedIn([], ({ resident }) => done(infoOf(resident))),
  'user/removeEmpower': signedIn(['user_car_id'], ({ resident: { charging }, fields }) => {
    if (charging.company?.user_car_id !== Number(fields.user_car_id)) return refused('该授权不存在或已解除')
    charging.company = undefined
    return done()
  }),
  'index/mobile': openToGuests([], () => done(hotlines)),
  'wallet/verifyOldPassword': signedIn(['old_password'], ({ resident, fields }) => {
    const { charging } = resident
    if (charging.wrongAttempts >= TRIES) return refused('密码错误次数过多，请通过短信重置密码')
    if (decrypted(fields.old_password) !== charging.password)
      return refused(`旧密码错误，您还可以输入${TRIES - ++charging.wrongAttempts}次`)
    charging.wrongAttempts = 0
    allowNewPassword(resident)
    return doneWith('验证成功')
  }),
  'wallet/setPass': signedIn(['password'], ({ resident, fields }) => {
    const { charging } = resident
    const password = decrypted(fields.password)
    if (!password) return refused('支付密码须为6位数字')
    if (charging.password && charging.passwordOpenUntil < Date.now()) return refused('请先验证旧密码或者手机号')
    Object.assign(charging, { password, wrongAttempts: 0, passwordOpenUntil: 0 })
    return doneWith('设置成功')
  }),
  'wallet/sendSms': signedIn([], ({ city, resident }) => sendCode(city, resident.number)),
  'wallet/verifyCode': signedIn(['code'], ({ city, resident, fields }) => {
    const fault = checkCode(city, resident.number, fields.code)
    if (fault) return fault
    allowNewPassword(resident)
    return doneWith('验证成功')
  }),
  'wallet/setNoSecret': signedIn(['no_secret'], ({ resident, fields }: Call<'no_secret'> & { resident: Resident }) => {
    const limit = Number(fields.no_secret_limit)
    if (fields.no_secret === '1' && !limits.includes(limit)) return refused('请选择免密金额')
    resident.charging.noPasswordLimit = fields.no_secret === '1' ? limit : 0
    return doneWith(resident.charging.noPasswordLimit ? '免密支付已开通' : '免密支付已关闭')
  }),
}
