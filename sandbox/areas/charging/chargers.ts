import type { ChargeTerminal, PricePeriod } from '@/areas/charging/records'

/** One plug of a charger, and what happens there. */
export interface Charger {
  eq_no: string
  site: string
  /** Description on the page with the QR codes. */
  about: string
  /** 0 offline, 1 free, 2 plugged in, 3 charging, 255 broken. */
  status: number
  isUnderRepair?: boolean
  /** Alternating current. */
  slow?: boolean
  /** Seconds until a session begins. */
  startDelay?: number
  /** Sessions start, but find no car plugged in. */
  unplugged?: boolean
  /** The message with which the charger refuses to start. */
  refusal?: string
  /** The battery's charge at the start of a session, in percent. */
  battery?: number
}

const [lakeside, square] = ['澄湾码头充电站', '市民广场充电站']

export const chargers: Charger[] = [
  { eq_no: '8601180101', site: lakeside, about: '直流快充，已插枪', status: 2 },
  { eq_no: '8601180102', site: lakeside, about: '直流快充，电池将满，不久自动结束', status: 2, battery: 99.8 },
  { eq_no: '8601180103', site: lakeside, about: '直流快充，启动需要几秒', status: 2, startDelay: 4 },
  { eq_no: '8601180104', site: lakeside, about: '直流快充，空闲，未插枪', status: 1, unplugged: true },
  { eq_no: '8601180105', site: lakeside, about: '直流快充，拒绝启动', status: 2, refusal: '充电桩未响应，请稍后重试' },
  { eq_no: '8601180201', site: square, about: '交流慢充，已插枪', status: 2, slow: true },
  { eq_no: '8601180202', site: square, about: '交流慢充，他人正在充电', status: 3, slow: true },
  { eq_no: '8601180203', site: square, about: '交流慢充，故障', status: 255, slow: true },
  { eq_no: '8601180204', site: square, about: '交流慢充，维护中', status: 1, slow: true, isUnderRepair: true },
  { eq_no: '8601180205', site: square, about: '交流慢充，离线', status: 0, slow: true },
]

/** The night period spans midnight. */
export const periods: PricePeriod[] = [
  { start_time: '06:00:00', end_time: '22:00:00', electricity_price: 0.85, service_price: 0.4 },
  { start_time: '22:00:00', end_time: '06:00:00', electricity_price: 0.35, service_price: 0.3 },
]

export const pileOf = ({ eq_no }: Charger) => Number(eq_no.slice(-4))

export function terminalOf(charger: Charger, server_time: string): ChargeTerminal {
  const { eq_no, slow, status, isUnderRepair } = charger
  return {
    pile_id: pileOf(charger),
    eq_no,
    status,
    repair_status: isUnderRepair ? 1 : 0,
    is_self_charging: 0,
    inter_standard: 1,
    work_rate: slow ? 7 : 120,
    voltage_lower_limits: slow ? 220 : 200,
    voltage_upper_limits: slow ? 250 : 750,
    fy_type: slow ? '' : '12V',
    open_time: '00:00-24:00',
    electricity_price: 0.85,
    service_price: 0.4,
    price_info: periods,
    server_time,
  }
}
