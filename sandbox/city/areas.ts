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

/** By it a test or a person has people and companies of the city do something: `phone.city(name, fields)`. */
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
  /** Files of the city's servers that no folder holds but a function makes; one that goes on for ever is a stream. */
  made?: Record<string, () => string | Buffer | Readable>
  /** What companies answer: a text is a page or a drawing, all else JSON. */
  outside?: Record<string, (asked: Asked) => Answer | Promise<Answer>>
  /** Companies with which a connection stays open: a WebSocket, by its path. */
  lines?: Record<string, (line: WebSocket, fields: Record<string, string>) => void>
  /** By their name, at `/phone/control/<name>` of the outside host. The comment of each says what fields it takes. */
  controls?: Record<string, Control>
  /** How pages of the app are opened, by their address; one that stands in no area is opened plainly, by the first resident. */
  openings?: Record<string, Opening>
  /** The area's part of a resident's data on the first day. */
  resident?(newcomer: Newcomer, city: City): Partial<Resident>
}

export interface Opening {
  /** Which known resident is signed in; '' for nobody. */
  as?: string
  /** Parameters of a newer page, extras of a hybrid one. */
  given?: object
  /** The page that it is a part of and that is opened in its place. */
  within?: string
  /** The button that then brings it up. */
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

/** One kind of answers of all areas together. */
export function joined<T>(parts: (Record<string, T> | undefined)[]) {
  const all = new Map<string, T>()
  for (const [name, value] of parts.flatMap(part => Object.entries(part ?? {}))) {
    if (all.has(name)) throw new Error(`Two areas of the sandbox answer ${name}`)
    all.set(name, value)
  }
  return all
}
