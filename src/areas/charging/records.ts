declare module '@/platform/events' {
  interface AppEvents {
    /** The tabs of the charging section load anew. */
    refreshHome: undefined
    refreshOrder: undefined
    refreshMy: undefined
    /** Unread messages of the charging section. */
    setCount: number | string | undefined
  }
}

/** What the charging operator knows of whoever asks. */
export interface ChargeUserInfo {
  user_info: { nickname?: string; mobile?: string; name?: string; id_card?: string }
  empower_info?: EmpowerInfo
  /** How many cars may charge at the same time. */
  max_charge_num?: number | string
  /** The limits that payments without a password can have, in yuan. */
  charge_no_secret_config?: (number | string)[]
  /** The general account comes first. */
  wallet_info?: { no_secret?: number | string }[]
}

/** A company that pays for the user's car, or grants a discount (`source` "3"). */
export interface EmpowerInfo {
  user_car_id?: number | string
  company_name?: string
  source?: number | string
}

/** Numbers and the hours at which they answer. */
export type ChargeHotlines = Partial<Record<'zczx' | 'fwrx' | 'appzx' | 'zczx_time' | 'fwrx_time' | 'appzx_time', string>>
