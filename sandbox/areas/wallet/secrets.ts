import { randomUUID } from 'node:crypto'
import { cents } from '@/shared/texts'
import { refused, type Family } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { checkCode, sendCode } from '../sign-in/login'
import { good, ofWallet, unlocked } from './asked'
import { passwordFault, TRIES, type Wallet } from './books'
import { unsealed } from './keys'

/** Endpoints of the payment password, the gesture lock, and their recovery. */

const isPassword = (text: string) => /^\d{6}$/.test(text)
const unfit = () => refused('支付密码须为6位数字')
const unproven = () => refused('验证已过期，请重新验证身份')

/** The owner has given the payment password or the identity number. */
const prove = (wallet: Wallet) => void (wallet.provenUntil = Date.now() + 10 * 60_000)
const isProven = ({ provenUntil }: Wallet) => provenUntil > Date.now()

const numberOf = ({ application, profile }: Resident) => application?.creadit_card ?? profile.card ?? ''

/** Sends a code, but only to the owner's number. */
const send = ofWallet(['mobile'], ({ city, resident, fields: { mobile } }) =>
  mobile === resident.profile.mobile ? sendCode(city, mobile) : refused('手机号与绑定的手机号不一致'),
)

const check = ofWallet(['mobile', 'verify'], ({ city, fields: { mobile, verify } }) => {
  const fault = checkCode(city, mobile, verify)
  if (fault) return fault
  city.codes.accept(mobile)
  return good()
})

const identify = ofWallet([], ({ city, resident, wallet, fields: { mobile = '', id_four, name, card } }) => {
  const number = numberOf(resident)
  // An older page checks the full name and identity number first.
  if (card !== undefined) return name === wallet.holder && card === number ? good() : refused('姓名与证件号码不一致')
  if (!city.codes.accepted(mobile)) return refused('验证码已失效，请重新获取')
  if (!number || id_four !== number.slice(-4)) return refused('身份证后四位错误')
  prove(wallet)
  return good()
})

/** Counts wrong patterns apart from wrong passwords. */
function gestureFault(wallet: Wallet, sealed: string) {
  if (!wallet.gesture) return refused('您还没有设置手势密码')
  const locked = () => refused('手势密码输入错误次数过多，已被锁定', -400)
  if (wallet.wrongGestures >= TRIES) return locked()
  if (unsealed(sealed) === wallet.gesture) return void (wallet.wrongGestures = 0)
  const left = TRIES - ++wallet.wrongGestures
  return left ? refused(`手势密码错误，还可以再输入${left}次`, -100) : locked()
}

/** Returns the token that opens the wallet until the pattern changes. */
const unlock = (wallet: Wallet) => good({ gesture_token: (wallet.token ||= randomUUID()) })

function setGesture(wallet: Wallet, sealed: string) {
  const gesture = unsealed(sealed)
  if (!/^[1-9]{1,9}$/.test(gesture)) return refused('手势密码有误')
  Object.assign(wallet, { gesture, wrongGestures: 0, token: '' })
  return unlock(wallet)
}

export const secrets: Family = {
  'my/wallet/verifyPass': unlocked(['wallet_id', 'password'], ({ wallet, fields: { password } }) => {
    const fault = passwordFault(wallet, password)
    if (!fault) prove(wallet)
    return fault ?? good()
  }),
  'my/wallet/updatePass': unlocked(['wallet_id', 'old_password', 'new_password'], ({ wallet, fields }) => {
    const password = unsealed(fields.new_password)
    const fault = passwordFault(wallet, fields.old_password) ?? (isPassword(password) ? undefined : unfit())
    if (!fault) wallet.password = password
    return fault ?? good()
  }),
  'my/wallet/setNoSecret': unlocked(['wallet_id', 'no_secret'], ({ wallet, fields: { no_secret, password } }) => {
    const fault = no_secret === '1' ? passwordFault(wallet, password) : undefined
    if (fault) return fault
    wallet.free = no_secret === '1' ? 20000 : 0
    return good({ limit: wallet.free / 100 })
  }),
  'my/wallet/setLimit': unlocked(['wallet_id', 'no_secret_limit', 'password'], ({ wallet, fields }) => {
    const fault = passwordFault(wallet, fields.password)
    if (!fault) wallet.free = cents(fields.no_secret_limit)
    return fault ?? good({ limit: fields.no_secret_limit })
  }),

  'my/wallet/forgotPayPass': send,
  'my/wallet/checkVerify': check,
  'my/wallet/verifySelf': identify,
  'my/wallet/againInput': ofWallet(['wallet_id', 'password'], ({ wallet, fields }) => {
    const password = unsealed(fields.password)
    if (!isProven(wallet)) return unproven()
    if (!isPassword(password)) return unfit()
    Object.assign(wallet, { password, wrong: 0 })
    return good({})
  }),

  'my/wallet/gestureSend': send,
  'my/wallet/gestureVerifyCode': check,
  'my/wallet/verifyIdcard': identify,
  'my/wallet/verifyGesture': ofWallet(
    ['wallet_id', 'gesture'],
    ({ wallet, fields }) => gestureFault(wallet, fields.gesture) ?? unlock(wallet),
  ),
  'my/wallet/setGesture': ofWallet(['wallet_id', 'gesture'], ({ wallet, fields }) =>
    isProven(wallet) ? setGesture(wallet, fields.gesture) : unproven(),
  ),
  'my/wallet/updateGesture': unlocked(
    ['wallet_id', 'old_gesture', 'new_gesture'],
    ({ wallet, fields }) => gestureFault(wallet, fields.old_gesture) ?? setGesture(wallet, fields.new_gesture),
  ),
  'my/wallet/OpenToClose': unlocked(['wallet_id'], ({ wallet }) => {
    Object.assign(wallet, { gesture: '', token: '' })
    return good()
  }),
}
