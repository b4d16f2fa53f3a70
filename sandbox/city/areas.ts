import { existsSync, readdirSync } from 'node:fs'
import type { Readable } from 'node:stream'
import { fileURLToPath } from 'node:url'
import type { WebSocket } from 'ws'
import type { MenuEntry } from '@/api/records'
import type { City } from './city'
import type { ChargingEndpoints, Endpoints, Sent } from './frame'
import type { Page } from './pages'
import type { Newcomer, Resident } from './residents'

/** A request to a company or a control. */
type OutsideRequest = Sent & { city: City }
type Answer = string | object

/** Acts for people and companies of the city. Tests and developers call it by `phone.city(name, fields)`. */
export type Control = (request: OutsideRequest) => object | void

/**
 * What an area adds to the sandbox: the default export of `sandbox/areas/<area>/index.ts`. Files beside it are served too,
 * those below `city/` by the city's servers (`city/pictures/goods/tea.svg`), those below `outside/` by companies.
 */
export interface Area {
  /** Endpoints of the main server. */
  main?: Endpoints
  charging?: ChargingEndpoints
  /** The main server's own pages, by their path on it. */
  pages?: Record<string, Page>
  /** Entries of the main server's menus, by the name of their group. Several areas may add to one group. */
  menus?: Record<string, Omit<MenuEntry, 'id'>[]>
  /** Files of the city's servers that are generated when requested, by path. Endless ones are streams. */
  generatedFiles?: Record<string, () => string | Buffer | Readable>
  /** Endpoints of companies. A string answers as a page or SVG, anything else as JSON. */
  outside?: Record<string, (request: OutsideRequest) => Answer | Promise<Answer>>
  /** WebSockets of companies, by path. */
  lines?: Record<string, (line: WebSocket, fields: Record<string, string>) => void>
  /** Controls by name. Each has a comment that explains its fields. */
  controls?: Record<string, Control>
  /** How tests open pages, by address. Pages that no area names are opened without parameters, by the first resident. */
  openings?: Record<string, Opening>
  /** Creates the area's part of a new resident's data. */
  resident?(newcomer: Newcomer, city: City): Partial<Resident>
}

export interface Opening {
  /** The resident who is signed in; '' for a guest. */
  as?: string
  /** Parameters of a newer page, extras of a hybrid one. */
  given?: object
  /** The page that contains this one, and is opened instead of it. */
  within?: string
  /** The button that then shows this page. */
  tap?: string
}

export interface FoundArea extends Area {
  folder: string
}

const areasFolder = fileURLToPath(new URL('../areas', import.meta.url))

export const findAreas = (): Promise<FoundArea[]> =>
  Promise.all(
    readdirSync(areasFolder)
      .filter(name => existsSync(`${areasFolder}/${name}/index.ts`))
      .map(async name => ({ folder: `${areasFolder}/${name}`, ...(await import(`../areas/${name}/index.ts`)).default })),
  )

/** Merges the records of all areas. A name must not occur twice. */
export function mergeRecords<T>(records: (Record<string, T> | undefined)[]) {
  const merged = new Map<string, T>()
  for (const [name, value] of records.flatMap(record => Object.entries(record ?? {}))) {
    if (merged.has(name)) throw new Error(`Two areas of the sandbox answer ${name}`)
    merged.set(name, value)
  }
  return merged
}
