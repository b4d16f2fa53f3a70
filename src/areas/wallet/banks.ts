/** Banks whose pictures the app has, and what their cards can be used for. DC: debit cards, CC: credit cards. */

const both = ['DC', 'CC']
const debit = ['DC']
const credit = ['CC']

const knownBanks = {
  QSB: { name: '澄湾银行', binds: debit, proves: both },
  YSB: { name: '云杉银行', binds: both, proves: both },
  WCB: { name: '望潮银行', binds: both, proves: both },
  YXB: { name: '银杏里银行', binds: both, proves: both },
  LHB: { name: '澜河银行', binds: both, proves: both },
  SQB: { name: '石桥银行', binds: both, proves: both },
  FLB: { name: '枫林银行', binds: both, proves: both },
  XYB: { name: '星屿银行', binds: both, proves: both },
  QFB: { name: '青峰银行', binds: both, proves: both },
  YLB: { name: '雁岭银行', binds: both, proves: both },
  MTB: { name: '麦田银行', binds: both, proves: both },
  TSB: { name: '听松银行', binds: both, proves: both },
  HGB: { name: '花港银行', binds: both, proves: both },
  YGB: { name: '渔歌银行', binds: debit, proves: debit },
  ZXB: { name: '竹溪银行', binds: debit, proves: both },
  CXB: { name: '晨曦银行', binds: debit, proves: both },
  BLB: { name: '白鹭银行', binds: [], proves: credit },
  GDB: { name: '古渡银行', binds: [], proves: debit },
  JLB: { name: '锦澜银行', binds: [], proves: both },
} satisfies Record<string, Bank>

interface Bank {
  name: string
  /** Which of its cards can be bound to the wallet. */
  binds: string[]
  /** Which of its cards UnionPay accepts for certification. */
  proves: string[]
}

export type BankCode = keyof typeof knownBanks
export const banks: Record<BankCode, Bank> = knownBanks

const images = '/hybrid/html/images/wallet'

/** Logo and card background of a known bank. */
export const bankPictures = (code?: string) =>
  code && code in banks ? { icon: `${images}/icon/ic_${code}.svg`, card: `${images}/background/bg_${code}.svg` } : undefined
