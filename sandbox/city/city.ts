import { randomUUID } from 'node:crypto'
import { inhabitants, newResident, type Resident } from './residents'
import { SmsCodes } from './smsCodes'

interface Session {
  resident: Resident
  over?: boolean
}

/** All that the city's servers know. It lives in memory: each start begins the same day anew. */
export class City {
  residents = new Map<string, Resident>()
  sessions = new Map<string, Session>()
  codes = new SmsCodes()
  /** Pictures that residents sent, by their path. */
  uploads = new Map<string, Buffer>()
  /** What the version answer offers; without a newer one, that of the running app. */
  newerVersion = false
  mourning = false
  private lastNumber = 13900000000

  constructor(
    readonly port: number,
    readonly region: string,
    readonly appVersion: string,
  ) {
    Object.keys(inhabitants).forEach(number => this.moveIn(number, number))
  }

  /** A resident like one of the three known ones, or one about whom nothing is known yet. */
  moveIn(number = String(++this.lastNumber), like?: string): Resident {
    const resident = newResident(1001 + this.residents.size, number, this, like)
    this.residents.set(number, resident)
    return resident
  }

  signIn(resident: Resident): string {
    const token = randomUUID().replaceAll('-', '')
    this.sessions.set(token, { resident })
    return token
  }

  endSessions(number: string) {
    for (const session of this.sessions.values()) session.over ||= session.resident.profile.username === number
  }

  /** The account that an outside account is linked with. */
  linkedWith(service: 'weixin' | 'apple', id: string) {
    return id ? [...this.residents.values()].find(resident => resident[service] === id) : undefined
  }

  outside = (path: string) => `http://outside.localhost:${this.port}/${path}`
  main = (path: string) => `http://city.localhost:${this.port}/platform/${path}`
}
