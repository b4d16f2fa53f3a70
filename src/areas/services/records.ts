import type { Id, MenuEntry, MenuGroup } from '@/api/records'
import { textOf } from '@/shared/texts'

/** A banner above the services. */
export interface Banner {
  id: Id
  path: string
  title: string
  /** What the banner opens: a route, a page of the hybrid layer, a web address, or the id of a mini program. */
  url: string
  /** "1": needs a signed-in user. */
  is_check?: number | string
  /** 0: page of the main server, 2: mini program, others: outside page. */
  is_other?: number | string
}

/** An entry in the list of all services. Its picture is in `icon`; other menu entries have it in `img`. */
export interface Service extends Omit<MenuEntry, 'img'> {
  icon: string
  /** Title of the page that the entry opens. `name` is the entry's label. */
  title?: string
}

export interface ServiceGroup extends Omit<MenuGroup, 'application'> {
  application: Service[]
}

/** The coordinates are plain GPS (WGS-84). Those of the app's map are GCJ-02. */
export interface PublicToilet {
  name: string
  lat: number | string
  lng: number | string
  pictures?: string
  pictures_thumb?: string
  man_squat?: number
  woman_squat?: number
  urinal?: number
}

/** A group's entries, without those that have no name. */
export const entriesOf = <E extends { name: string }>(group?: { application: E[] }): E[] =>
  Array.isArray(group?.application) ? group.application.filter(entry => textOf(entry?.name)) : []

export const hasEntries = (group: MenuGroup | ServiceGroup) => entriesOf<{ name: string }>(group).length > 0
