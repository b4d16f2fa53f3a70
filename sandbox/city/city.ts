import { randomUUID } from 'node:crypto'
import type { MenuGroup } from '@/api/records'
import type { FoundArea } from './areas'
import { heyin, mubai, nuanzhou, type Resident } from './residents'
import { SmsCodes } from './smsCodes'

interface Session {
  resident: Resident
  /** The session has expired. */
  over?: boolean
}

/** The data of the city's servers, in memory only. Each start begins with the same data. */
export class City {
  /** By the names that they sign in with. */
  residents = new Map<string, Resident>()
  sessions = new Map<string, Session>()
  /** Sessions at the charging operator, by token. */
  chargingSignIns = new Map<string, Session>()
  /** Residents who have given an app access to their data, by grant code. */
  grants = new Map<string, Resident>()
  codes = new SmsCodes()
  menus: MenuGroup[]
  /** Uploaded files, by path on the main server. */
  uploads = new Map<string, Buffer>()
  /** Open payments by order number, each with what to do once it is paid. */
  private payments = new Map<string, () => void>()
  private lastNumber = 13900000000

  constructor(
    readonly areas: FoundArea[],
    readonly port: number,
    /** Codes and names of the home province and city, joined by "|". */
    readonly region: string,
    readonly appVersion: string,
  ) {
    this.menus = menusOf(areas)
    for (const number of [heyin, '13800000002', nuanzhou, mubai]) this.moveIn(number, number)
  }

  /** Adds a resident, with a copy of another one's data if `like` names one. */
  moveIn(number = String(++this.lastNumber), like = ''): Resident {
    const newcomer = { id: 1001 + this.residents.size, number, like }
    const resident: Resident = Object.assign({ ...newcomer }, ...this.areas.map(area => area.resident?.(newcomer, this)))
    this.residents.set(number, resident)
    return resident
  }

  signIn(resident: Resident): string {
    const token = randomUUID().replaceAll('-', '')
    this.sessions.set(token, { resident })
    return token
  }

  signInToCharging(resident: Resident): string {
    const token = randomUUID().replaceAll('-', '')
    this.chargingSignIns.set(token, { resident })
    return token
  }

  endSessions(number: string) {
    const resident = this.residents.get(number)
    for (const session of this.sessions.values()) session.over ||= session.resident === resident
  }

  /** Starts a payment, and calls `paid` once it succeeds. Returns the order number for the payment company. */
  startPayment(paid: () => void) {
    const number = randomUUID()
    this.payments.set(number, paid)
    return number
  }

  /** Called when the payment company reports a payment. `order` contains the order number. */
  completePayment(order: string) {
    for (const [number, onPaid] of this.payments) if (order.includes(number) && this.payments.delete(number)) onPaid()
  }

  /** Stores an uploaded file. Returns its path on the main server. */
  keep(file: Buffer, folder: string, type = 'jpg') {
    const path = `upload/${folder}/${randomUUID()}.${type}`
    this.uploads.set(path, file)
    return path
  }
}

/** Joins the menu entries of all areas. Several areas may add to one group. */
function menusOf(areas: FoundArea[]): MenuGroup[] {
  const groups = new Map<string, MenuGroup>()
  let id = 0
  for (const [name, entries] of areas.flatMap(({ menus = {} }) => Object.entries(menus))) {
    const group = groups.get(name) ?? { id: ++id, name, application: [] }
    groups.set(name, group)
    group.application.push(...entries.map(entry => ({ id: ++id, ...entry })))
  }
  return [...groups.values()]
}
