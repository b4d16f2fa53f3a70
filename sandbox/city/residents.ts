import type { AccountCodes, Profile } from '@/areas/account/records'
import type { FavouriteItem } from '@/areas/news/records'
import type { WalletInfo } from '@/areas/wallet/records'
import type { NoticeMessage } from '@/areas/messages/records'
import type { City } from './city'
import { favourites } from './content/favourites'
import { notices, noNotices, posts, type Notices } from './content/notices'
import { orders, type Order } from './content/orders'
import { publicKey } from './keys'

export interface Resident {
  id: number
  password: string
  profile: Profile
  careWorker?: boolean
  gridAdministrator?: number
  codes: NonNullable<AccountCodes['data']>
  wallet?: WalletInfo
  /** Ids of the outside accounts that are linked. */
  weixin?: string
  apple?: string
  coupons: { name: string; amount: string }[]
  orders: Order[]
  favourites: FavouriteItem[]
  notices: Notices
  posts: NoticeMessage[]
}

interface Known extends Partial<Omit<Resident, 'profile' | 'codes'>> {
  profile: Partial<Profile>
  codes?: Partial<Resident['codes']>
}

/** The accounts that the start names, each by what is known about it. */
export const inhabitants: Record<string, (city: City) => Known> = {
  '13800000001': city => ({
    profile: {
      nickname: '禾音',
      headimgurl: '/upload/portraits/heyin.svg',
      sex: 2,
      signature: '慢慢走，看看这座城市。',
      email: 'heyin@quistel.example',
      city: city.region,
      address: '澄湾街道云杉路18号3幢502室',
      score: 326,
      coupons_count: 2,
      qrcode: '/upload/cards/heyin.svg',
      certification: 1,
      certificate_method: 3,
      card: '860181199203140025',
      wallet: 5001,
      public_key: publicKey(),
    },
    codes: { water_code: '20260418', gas_yhbh: 'Q300512', spcode: '' },
    wallet: {
      balance: '1286.50',
      sub_acc: '8801002600005001',
      payment_code: '880100265001',
      is_bind: 1,
      name: '苏禾音',
      public_key: publicKey(),
      no_secret: 0,
      no_secret_limit: '200',
      open_gesture: 0,
    },
    weixin: 'wx-heyin',
    apple: 'apple-heyin',
    coupons: [
      { name: '满50减5元', amount: '5.00' },
      { name: '云杉书屋9折', amount: '0.00' },
    ],
    orders: orders(),
    favourites: favourites(city),
    notices: notices(),
    posts: posts(),
  }),
  '13800000002': () => ({ profile: { nickname: '新市民0002' } }),
  '13800000003': city => ({
    profile: {
      nickname: '暖舟',
      headimgurl: '/upload/portraits/nuanzhou.svg',
      sex: 1,
      signature: '把每一位老人当作家人。',
      city: city.region,
      address: '望潮街道银杏里6号',
      score: 88,
      certification: 1,
      certificate_method: 1,
      card: '86018119880917003X',
    },
    careWorker: true,
    gridAdministrator: 7,
  }),
}

export function newResident(id: number, number: string, city: City, like = ''): Resident {
  const known = inhabitants[like]?.(city)
  const invitation = id.toString(36).padStart(4, 'q')
  return {
    id,
    password: 'city2026',
    coupons: [],
    orders: [],
    favourites: [],
    notices: noNotices(),
    posts: [],
    ...known,
    ...(like !== number && { weixin: undefined, apple: undefined }),
    codes: { water_code: '', gas_yhbh: '', spcode: '', other_invitation: '', ...known?.codes, invitation },
    profile: {
      nickname: `市民${number.slice(-4)}`,
      sex: 0,
      is_sign: 0,
      score: 0,
      coupons_count: 0,
      certification: -1,
      ...known?.profile,
      username: number,
      mobile: number,
    },
  }
}
