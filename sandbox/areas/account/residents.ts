import type { Profile } from '@/api/profile'
import type { AccountCodes, CertificationDetails, PhoneChangeReview } from '@/areas/account/records'
import type { City } from '../../city/city'
import { heyin, mubai, nuanzhou, type Newcomer, type Resident } from '../../city/residents'
import { publicKey } from '../wallet/keys'
import { drawCard } from './cards'

declare module '../../city/residents' {
  interface Resident {
    profile: Profile
    /** Numbers of the linked accounts for water, gas and the housing fund, and the invitation codes. */
    codes: NonNullable<AccountCodes['data']>
    careWorker?: boolean
    /** Id of a grid administrator, who looks after a few streets for the city. */
    gridAdministrator?: number
    /** The latest application for certification by identity card. */
    application?: CertificationDetails
    /** The latest request to change the phone number. */
    phoneChange?: PhoneChangeReview
  }
}

/**
 * `sex` 1: male, 2: female. `certification` -1: none, 1: passed. `certificate_method` 1: by identity card, 3: by face. `card` is
 * the identity number, `wallet` the id of the resident's wallet.
 */
const profiles: Record<string, (region: string) => Partial<Profile>> = {
  [heyin]: city => ({
    nickname: '禾音',
    headimgurl: '/upload/portraits/heyin.svg',
    sex: 2,
    signature: '慢慢走，看看这座城市。',
    email: 'heyin@quistel.example',
    city,
    address: '澄湾街道云杉路18号3幢502室',
    score: 326,
    coupons_count: 2,
    certification: 1,
    certificate_method: 3,
    card: '860181199203140025',
    wallet: 5001,
    public_key: publicKey(),
  }),
  '13800000002': () => ({ nickname: '新市民0002' }),
  [mubai]: () => ({ nickname: '沐白' }),
  [nuanzhou]: city => ({
    nickname: '暖舟',
    headimgurl: '/upload/portraits/nuanzhou.svg',
    sex: 1,
    signature: '把每一位老人当作家人。',
    city,
    address: '望潮街道银杏里6号',
    score: 88,
    certification: 1,
    certificate_method: 1,
    card: '86018119880917003X',
  }),
}

const papers = (name: string) => `upload/papers/${name}.svg`

export const accountOf = ({ id, number, like }: Newcomer, city: City): Partial<Resident> => ({
  profile: {
    nickname: `市民${number.slice(-4)}`,
    sex: 0,
    is_sign: 0,
    score: 0,
    coupons_count: 0,
    certification: -1,
    ...profiles[like]?.(city.region),
    qrcode: drawCard(id, city),
    username: number,
    // Has signed up with a library account.
    mobile: like === mubai ? '' : number,
  },
  codes: {
    water_code: like === heyin ? '20260418' : '',
    gas_yhbh: like === heyin ? 'Q300512' : '',
    spcode: '',
    invitation: id.toString(36).padStart(4, 'q'),
    other_invitation: '',
  },
  // The name and number that her face check has confirmed.
  ...(like === heyin && { proof: { name: '苏禾音', idNumber: '860181199203140025' } }),
  ...(like === nuanzhou && {
    careWorker: true,
    gridAdministrator: 7,
    application: {
      true_name: '林暖舟',
      creadit_card: '86018119880917003X',
      front_pic: papers('front'),
      back_pic: papers('back'),
      main_pic: papers('held'),
      remark: '',
    },
    phoneChange: {
      // -1: refused.
      status: -1,
      new_mobile: '13800000033',
      front_pic: papers('front'),
      reverse_pic: papers('back'),
      hand_pic: papers('held'),
      reason: '手持证件照看不清证件号码，请在光线充足的地方重新拍摄。',
    },
  }),
})
