import { announce } from '@/platform/events'
import { has, read, writeDurably } from '@/platform/storage'
import { baseUrl, homeRegion } from '@/settings'
import { absolute } from '@/shared/addresses'
import { isNumber } from '@/shared/texts'
import { refusalOf } from './answers'
import type { ApiResponse, Id } from './records'
import { hybrid, type Options } from './requests'
import { storeOwn } from './residents'

/** The resident's profile, which the phone stores for all pages. A missing key can mean that the value isn't known yet. */

declare module '@/platform/events' {
  interface AppEvents {
    /** A new profile has been stored. */
    profileKnown: undefined
  }
}

/** -1: none, 0: under review, 1: passed, 2: refused. */
export type CertificationState = -1 | 0 | 1 | 2

/** 1: identity card, 2: bank card, 3: face. */
export type CertificationMethod = 1 | 2 | 3

/** The whole answer to a request for one's own profile. */
export interface SelfProfile extends ApiResponse<Profile> {
  certification?: CertificationState
  /** 1: care worker. */
  is_zhyl_attendant?: number | string
  /** Set for grid administrators, each of whom looks after a few streets ("grid") of the city. */
  grid_administrators_id?: Id
}

export interface Profile {
  username: string
  nickname: string
  headimgurl?: string
  /** 0: not set, 1: male, 2: female. */
  sex: number | string
  signature?: string
  mobile?: string
  email?: string
  /** Code and name of the province, code and name of the city, joined by "|". */
  city?: string
  address?: string
  /** 1: has already collected today's points. */
  is_sign: number | string
  score: number
  coupons_count: number
  qrcode?: string
  certification: CertificationState
  certificate_method?: CertificationMethod
  /** The identity number. */
  card?: string
  /** The name on the identity card. */
  real_name?: string
  /** Id of the wallet; 0 or missing without one. */
  wallet?: number | string
  /** The wallet's key for payment passwords. */
  public_key?: string
}

export const NO_PHONE = '未绑定'
/** The mobile number that is bound to the account; '' without one. */
export const ownPhone = () => (isNumber(read('jk_mobile')) ? read('jk_mobile') : '')

/** Whether the profile has been loaded. Every stored one has this key, even without an e-mail address. */
export const isProfileKnown = () => has('jk_email')

let changes = 0

/** Stores values that the resident has just changed at the server. */
export function storeChange(values: Record<string, unknown>) {
  changes++
  storeOwn(values)
}

/** Loads and stores the profile. `get` decides which client sends the request. */
export async function refreshProfile(options: Options = {}, get = hybrid.get): Promise<Profile> {
  const before = changes
  const answer = await get<SelfProfile>('personal/user_profile/getselfprofile', {}, { ...options, whole: true })
  const { data } = answer
  if (typeof data !== 'object' || !data || Array.isArray(data)) throw refusalOf(undefined, options)
  // The profile was changed while the request ran, so the answer may be out of date.
  if (changes !== before) return refreshProfile(options, get)
  store(answer, data)
  announce('profileKnown')
  return data
}

function store(answer: SelfProfile, data: Profile) {
  const user = read('jk_user_id')
  const wallet = data.wallet && data.wallet != 0 ? data.wallet : undefined
  const certification = answer.certification ?? data.certification
  storeOwn({
    jk_headimgurl: absolute(String(data.headimgurl ?? ''), baseUrl),
    jk_username: data.username,
    jk_sex: data.sex,
    jk_nickname: data.nickname,
    jk_score: data.score,
    jk_coupons_count: data.coupons_count,
    jk_signature: data.signature ?? '',
    jk_qrcode: String(data.qrcode ?? '').replace(/^\//, ''),
    jk_mobile: isNumber(data.mobile) ? data.mobile : NO_PHONE,
    jk_email: data.email ?? '',
    jk_city: data.city || homeRegion,
    jk_address: data.address ?? '',
    jk_wallet: wallet,
    // Earlier versions kept the identity number.
    jk_id_card: undefined,
    zhyl_attendant: answer.is_zhyl_attendant == 1 ? user : undefined,
    jk_auditor: answer.grid_administrators_id || undefined,
    ...(isNumber(certification) && { jk_certification: certification, jk_certification_type: data.certificate_method }),
  })
  // Care workers need these two to work offline, even after the phone has killed the app.
  if (read('zhyl_attendant')) ['zhyl_attendant', 'jk_mobile'].forEach(key => writeDurably(key, read(key)).catch(() => {}))
  if (wallet) storeOwn({ [`jk_public_key_${user}`]: data.public_key })
}
