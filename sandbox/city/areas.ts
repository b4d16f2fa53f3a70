import { existsSync, readdirSync } from 'node:fs'
import type { Readable } from 'node:stream'
import { fileURLToPath } from 'node:url'
import type { WebSocket } from 'ws'
import type { MenuEntry } from '@/api/records'
import type { City } from './city'
import type { ChargingFamily, Family, Sent } from './frame'
import type { Page } from './pages'
import type { Newcomer, Resident } from './residents'

type Asked = Sent & { city: City }
type Answer = string | object

/** Lets tests and developers act for people and companies of the city: `phone.city(name, fields)`. */
export type Control = (asked: Asked) => object | void

/**
 * What an area adds to the sandbox: the default export of `sandbox/areas/<area>/index.ts`. Files beside it are served too,
 * those below `city/` by the city's servers (`city/pictures/goods/tea.svg`), those below `outside/` by companies.
 */
export interface Area {
  /** Endpoints of the main server. */
  main?: Family
  charging?: ChargingFamily
  /** The main server's own pages, by their path on it. */
  pages?: Record<string, Page>
  /** Entries of the main server's menus, by the name of their group. Several areas may add to one group. */
  menus?: Record<string, Omit<MenuEntry, 'id'>[]>
  /** Generated files of the city's servers. Endless ones are streams. */
  made?: Record<string, () => string | Buffer | Readable>
  /** Endpoints of companies. A string answers as a page or SVG, anything else as JSON. */
  outside?: Record<string, (asked: Asked) => Answer | Promise<Answer>>
  /** WebSockets of companies, by path. */
  lines?: Record<string, (line: WebSocket, fields: Record<string, string>) => void>
  /** By name, at `/phone/control/<name>` of the outside host. Each has a comment on its fields. */
  controls?: Record<string, Control>
  /** How tests open pages, by address. Pages that no area names are opened without parameters, by the first resident. */
  openings?: Record<string, Opening>
  /** The area's part of a new resident's data. */
  resident?(newcomer: Newcomer, city: City): Partial<Resident>
}

export interface Opening {
  /** The resident who is signed in; '' for a guest. */
  as?: string
  /** Parameters of a newer page, extras of a hybrid one. */
  given?: object
  /** The page that contains it, which is opened instead. */
  within?: string
  /** The button that shows it there. */
  tap?: string
}

export interface FoundArea extends Area {
  folder: string
}

const home = fileURLToPath(new URL('../areas', import.meta.url))

export const findAreas = (): Promise<FoundArea[]> =>
  Promise.all(
    readdirSync(home)
      .filter(name => existsSync(`${home}/${name}/index.ts`))
      .map(async name => ({ folder: `${home}/${name}`, ...(await import(`../areas/${name}/index.ts`)).default })),
  )

/** Merges the records of all areas. A name must not occur twice. */
export function joined<T>(parts: (Record<string, T> | undefined)[]) {
  const all = new Map<string, T>()
  for (const [name, value] of parts.flatMap(part => Object.entries(part ?? {}))) {
    if (all.has(name)) throw new Error(`Two areas of the sandbox answer ${name}`)
    all.set(name, value)
  }
  return all
}
