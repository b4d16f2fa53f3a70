/*
 * Checks and changes the two secrets of a wallet, the payment password and the gesture. An owner
 * proves their identity with the password, or with an SMS code followed by the last four digits of
 * the identity number; either sets `provenUntil`, which `againInput` and `setGesture` require.
 * `updatePass` and `updateGesture` ask for the old secret instead. Secrets arrive encrypted, and
 * since `decrypt` gives '' for invalid input, the format checks refuse unreadable ones.
 */
import { randomUUID } from 'node:crypto'
import { cents } from '@/shared/texts'
import { done, refused, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { checkCode, sendCode } from '../sign-in/login'
import { ofUnlockedWallet, ofWallet } from './asked'
import { passwordFault, TRIES, type Wallet } from './books'
import { decrypt } from './keys'

/** Endpoints of the payment password, the gesture lock, and their recovery. */

const isPassword = (text: string) => /^\d{6}$/.test(text)
const invalidPassword = () => refused('支付密码须为6位数字')
const notProven = () => refused('验证已过期，请重新验证身份')

/** The owner has entered the password or the end of the identity number and may set a new password or gesture for ten minutes. */
const noteProof = (wallet: Wallet) => void (wallet.provenUntil = Date.now() + 10 * 60_000)
const isProven = ({ provenUntil }: Wallet) => provenUntil > Date.now()

/** `application` is for certification. Its `creadit_card` is the number of the identity card. */
const identityNumberOf = ({ application, profile }: Resident) => application?.creadit_card ?? profile.card ?? ''

/** Sends a code, but only to the owner's phone number. */
const sendOwnerCode = ofWallet(['mobile'], ({ city, resident, fields: { mobile } }) =>
  mobile === resident.profile.mobile ? sendCode(city, mobile) : refused('手机号与绑定的手机号不一致'),
)

/**
 * A correct code is marked as accepted, because `identify` looks for that mark in a later request.
 */
const checkOwnerCode = ofWallet(['mobile', 'verify'], ({ city, fields: { mobile, verify } }) => {
  const fault = checkCode(city, mobile, verify)
  if (fault) return fault
  city.codes.accept(mobile)
  return done()
})

/**
 * Serves two kinds of request. With `card` it only compares name and number and notes no proof;
 * without it, an accepted code and the last four digits are needed, and the proof is noted.
 */
const identify = ofWallet([], ({ city, resident, wallet, fields: { mobile = '', id_four, name, card } }) => {
  const number = identityNumberOf(resident)
  // An older page checks the full name and identity number first.
  if (card !== undefined) return name === wallet.holder && card === number ? done() : refused('姓名与证件号码不一致')
  if (!city.codes.accepted(mobile)) return refused('验证码已失效，请重新获取')
  // Without the check for an empty number, an empty `id_four` would match a resident who has no
  // identity number.
  if (!number || id_four !== number.slice(-4)) return refused('身份证后四位错误')
  noteProof(wallet)
  return done()
})

/** Checks a gesture. Returns the refusal of a wrong one. Wrong gestures are counted apart from wrong passwords. */
function gestureFault(wallet: Wallet, encrypted: string) {
  // Must come first: with no gesture set, unreadable input would decrypt to '' and equal the empty
  // gesture.
  if (!wallet.gesture) return refused('您还没有设置手势密码')
  const locked = () => refused('手势密码输入错误次数过多，已被锁定', -400)
  // Once locked, even the right gesture is refused, until the count is reset as in `setGesture`.
  if (wallet.wrongGestures >= TRIES) return locked()
  // `void` turns the reset into undefined, which means no fault. Only wrong gestures in a row add
  // up.
  if (decrypt(encrypted) === wallet.gesture) return void (wallet.wrongGestures = 0)
  // If `TRIES` is 5, the third wrong gesture leaves 2 tries, and the fifth leaves 0 and is
  // answered as locked at once.
  const triesLeft = TRIES - ++wallet.wrongGestures
  return triesLeft ? refused(`手势密码错误，还可以再输入${triesLeft}次`, -100) : locked()
}

/** Answers with the token that opens the wallet until the gesture changes. */
const unlock = (wallet: Wallet) => done({ gesture_token: (wallet.token ||= randomUUID()) })

function setGesture(wallet: Wallet, encrypted: string) {
  const gesture = decrypt(encrypted)
  if (!/^[1-9]{1,9}$/.test(gesture)) return refused('手势密码有误')
  // The token must be emptied before `unlock`, whose `||=` would otherwise keep the old one valid
  // for the new gesture.
  Object.assign(wallet, { gesture, wrongGestures: 0, token: '' })
  return unlock(wallet)
}

export const secrets: Endpoints = {
  'my/wallet/verifyPass': ofUnlockedWallet(['wallet_id', 'password'], ({ wallet, fields: { password } }) => {
    const fault = passwordFault(wallet, password)
    // The right password also opens the ten minutes in which `setGesture` works.
    if (!fault) noteProof(wallet)
    return fault ?? done()
  }),
  'my/wallet/updatePass': ofUnlockedWallet(['wallet_id', 'old_password', 'new_password'], ({ wallet, fields }) => {
    const password = decrypt(fields.new_password)
    // The old password is judged first, so a badly formed new one is reported only after the old
    // one has passed.
    const fault = passwordFault(wallet, fields.old_password) ?? (isPassword(password) ? undefined : invalidPassword())
    if (!fault) wallet.password = password
    return fault ?? done()
  }),
  'my/wallet/setNoSecret': ofUnlockedWallet(['wallet_id', 'no_secret'], ({ wallet, fields: { no_secret, password } }) => {
    // Turning payments without a password on takes the password; turning them off doesn't.
    const fault = no_secret === '1' ? passwordFault(wallet, password) : undefined
    if (fault) return fault
    // The wallet counts in cents: 20000 is answered as a limit of 200 yuan.
    wallet.noPasswordLimit = no_secret === '1' ? 20000 : 0
    return done({ limit: wallet.noPasswordLimit / 100 })
  }),
  'my/wallet/setLimit': ofUnlockedWallet(['wallet_id', 'no_secret_limit', 'password'], ({ wallet, fields }) => {
    const fault = passwordFault(wallet, fields.password)
    if (!fault) wallet.noPasswordLimit = cents(fields.no_secret_limit)
    return fault ?? done({ limit: fields.no_secret_limit })
  }),

  'my/wallet/forgotPayPass': sendOwnerCode,
  'my/wallet/checkVerify': checkOwnerCode,
  'my/wallet/verifySelf': identify,
  'my/wallet/againInput': ofWallet(['wallet_id', 'password'], ({ wallet, fields }) => {
    const password = decrypt(fields.password)
    if (!isProven(wallet)) return notProven()
    if (!isPassword(password)) return invalidPassword()
    // Resetting the count lets the owner use the new password even after too many wrong ones.
    Object.assign(wallet, { password, wrongPasswords: 0 })
    return done({})
  }),

  'my/wallet/gestureSend': sendOwnerCode,
  'my/wallet/gestureVerifyCode': checkOwnerCode,
  'my/wallet/verifyIdcard': identify,
  'my/wallet/verifyGesture': ofWallet(
    ['wallet_id', 'gesture'],
    ({ wallet, fields }) => gestureFault(wallet, fields.gesture) ?? unlock(wallet),
  ),
  'my/wallet/setGesture': ofWallet(['wallet_id', 'gesture'], ({ wallet, fields }) =>
    isProven(wallet) ? setGesture(wallet, fields.gesture) : notProven(),
  ),
  'my/wallet/updateGesture': ofUnlockedWallet(
    ['wallet_id', 'old_gesture', 'new_gesture'],
    ({ wallet, fields }) => gestureFault(wallet, fields.old_gesture) ?? setGesture(wallet, fields.new_gesture),
  ),
  'my/wallet/OpenToClose': ofUnlockedWallet(['wallet_id'], ({ wallet }) => {
    // An empty gesture means that there is no lock, so the token that opened it goes too.
    Object.assign(wallet, { gesture: '', token: '' })
    return done()
  }),
}
