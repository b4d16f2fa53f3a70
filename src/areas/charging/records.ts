import type { Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** A charging session of the resident has begun, ended or been paid. */
    sessionsChanged: undefined
    /** The operator's data of the resident (`ChargeUserInfo`) has changed. */
    chargeUserChanged: undefined
    /** The number of unread messages in the charging section. */
    setCount: number | string | undefined
  }
}

/** The charging operator's data of the signed-in resident. */
export interface ChargeUserInfo {
  user_info: { nickname?: string; mobile?: string; name?: string; id_card?: string }
  empower_info?: EmpowerInfo | null
  /** How many cars may charge at the same time. */
  max_charge_num?: number | string
  /** The limits to choose from for a payment without a password, in yuan. */
  charge_no_secret_config?: (number | string)[]
  /** The resident's accounts, the general one first. `no_secret` 1: small payments need no password. */
  wallet_info?: { no_secret?: number | string }[]
}

/** A company that pays for the user's car, or grants a discount (`source` "3"). */
export interface EmpowerInfo {
  user_car_id?: Id
  company_name?: string
  source?: number | string
}

/** Phone numbers: `zczx` for advice on subsidies, `fwrx` for repairs, `appzx` for the app. `…_time` are their service hours. */
export type ChargeHotlines = Partial<Record<'zczx' | 'fwrx' | 'appzx' | 'zczx_time' | 'fwrx_time' | 'appzx_time', string>>

/** What a kilowatt-hour costs, in yuan. */
export interface Prices {
  electricity_price?: Yuan
  service_price?: Yuan
}

export interface PricePeriod extends Prices {
  /** "22:00:00" */
  start_time: string
  end_time: string
}

/** The prices of a terminal or station. */
export interface Priced extends Prices {
  /** Shown if no price period applies. */
  open_time?: string
  price_info?: PricePeriod[] | null
  /** "2026-03-05 09:30:00" */
  server_time?: string
}

/** One plug of a charger. Its number, `eq_no`, is what drivers type or scan as the charger's. */
export interface ChargeTerminal extends Priced {
  pile_id: Id
  eq_no: string
  /** 0 offline, 1 free, 2 plugged in, 3 charging, 254 under maintenance, others broken. */
  status: number | string
  /** 1: under maintenance, whatever `status` says. */
  repair_status?: number | string
  /** 1: the resident has started the session that runs there. */
  is_self_charging?: number | string
  /** The national standard of the connector. 1: of 2015, others: of 2011. */
  inter_standard?: number | string
  /** Rated power in kW. */
  work_rate?: number | string
  voltage_lower_limits?: number | string
  voltage_upper_limits?: number | string
  /** The auxiliary power supply for the car, such as "12V". */
  fy_type?: string
}

/** A charging session, and the order that it becomes. */
export interface ChargeRecord {
  record_id: Id
  /** 2 charging, 4 ended, 6 begun, 7 not plugged in; others: starting or stopping. */
  charging_status: number | string
  /** 0 unpaid, 1 paid */
  pay_flag?: number | string
  pile_id?: Id
  /** 1: fast, by direct current */
  pile_type?: number | string
  site_name?: string
  eq_no?: string
  start_time?: string
  end_time?: string
  /** kWh */
  total_power?: number | string
  order_amount_total?: Yuan
  /** Replaces `order_amount_total` in the list of running and unpaid sessions. */
  total_amount?: Yuan
  /** 1: 5 % off */
  discount?: number | string
  pile_data?: Partial<Record<Reading, number | string>> | null
}

type Reading =
  'batterySOC' | 'batteryChargePower' | 'maxUnitTemp' | 'minUnitTemp' | 'directOutputVoltage' | 'outputPower' | 'voltage'

export const curves = ['soc', 'chargePower', 'temp', 'current', 'voltage'] as const
/** The readings of a session over time: one list of values for each curve, in the order of `time`. */
export interface ChargeParams {
  time?: string[]
  series?: Partial<Record<(typeof curves)[number], (number | string)[]>>
}

export interface ChargeOrder {
  order_info: ChargeRecord & {
    electricity_amout?: Yuan
    service_amount?: Yuan
    discount_amount_total?: Yuan
    order_no?: string
    pay_time?: string
  }
  /**
   * The accounts from which the order was paid. 1: the general, 2: the special one, which residents can neither top up nor withdraw
   * from.
   */
  pay_info?: { pay_channel: number | string }[]
  /** What a payment would take from each account. `wallet_user` 1: the resident pays, others: the company. */
  pay_fee?: { wallet_user?: number | string; general_account?: Yuan; special_account?: Yuan }
}

/** Where cars are charged: the operator's own stations, its partners', private chargers. */
export interface ChargeSite extends Priced {
  site_id: Id
  site_name: string
  /** Latitude and longitude, joined by ",". */
  lat_lng?: string
  /** In metres, from the position that was sent. */
  distance?: number | string
  /** Chargers with direct and with alternating current: `…_enable` counts the free ones, `…_total` all of them. */
  direct_enable?: number | string
  direct_total?: number | string
  alternating_enable?: number | string
  alternating_total?: number | string
  address?: string
  /** 1 the operator's own, 2 a partner's, 50 private */
  site_type?: number | string
  /** Joined by ",". */
  pictures?: string
  tel?: string
}

export interface FoundSites {
  /** The number of all sites that match. */
  count?: number | string
  data?: ChargeSite[]
  server_time?: string
}

/** A terminal in the list of its station. */
export interface SiteTerminal extends ChargeTerminal {
  id: Id
  /** 1 fast by direct current, 2 slow, others fast by alternating current */
  pile_type?: number | string
  /** How full the battery of the car is that charges there, in percent. */
  battery_soc?: number | string
}

export interface ChargeBanner {
  id: Id
  picture?: string
  title?: string
  /** 1: opens `url`, 0: opens `content`. */
  is_other?: number | string
  url?: string
  content?: string
}

/** The number of unread messages, in all and of each kind (`will_read`), with the latest message of each kind. */
export interface ChargeMessageCount {
  index_count?: number | string
  trade_msg?: { will_read?: number | string; pay_time?: string } | null
  service_msg?: ({ will_read?: number | string } & Partial<Pick<ChargeServiceMessage, 'create_time' | 'type'>>) | null
}

/** Tells that a charging session was paid without a password. */
export interface ChargeTradeMessage {
  pay_time: string
  /** 1: the resident, others: the company */
  pay_user_type: number | string
  /** 1: paid from the general account, others: from the special one */
  wallet_type: number | string
  site_name: string
  pay_amount: Yuan
  record_id: Id
}

/** Tells that a charging session has begun (`type` 1) or ended. */
export interface ChargeServiceMessage {
  type: number | string
  create_time: string
  /** A `ChargeServiceInfo` as JSON text. */
  service_info: string
}

export interface ChargeServiceInfo {
  record_id?: Id
  charge_seq?: string
  site_name?: string
  eq_no?: string
  start_time?: string
  end_time?: string
  total_power?: number | string
  /** 1 stopped by the driver, 2 battery full, 3 charger broken, 4 unplugged, 5 authorisation removed, 6 balance used up. */
  stop_reason?: number | string
}

/** A guide to charging. */
export interface ChargeArticle {
  id: Id
  title: string
}

/** A resident's feedback, and the operator's reply. */
export interface ChargeFeedback {
  content: string
  create_time: string
  /** 1: answered */
  status: number | string
  /** URL of the photo. */
  list_img?: string
  /** The operator's reply. */
  replay?: string
  /** When the operator replied. */
  update_time?: string
}
