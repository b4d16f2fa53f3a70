import type { Id, MenuEntry, MenuGroup } from '@/api/records'
import { textOf } from '@/shared/texts'

/** A banner above the services. */
export interface Banner {
  id: Id
  path: string
  title: string
  /** Its target, in the same format as a menu entry's `newPath`. */
  url: string
  /** "1": needs a signed-in user. */
  is_check?: number | string
  is_other?: number | string
}

/** An entry in the list of all services. It names its picture and title differently from other menu entries. */
export interface Service extends Omit<MenuEntry, 'img'> {
  icon: string
  /** Title of the page that it opens. `name` is the entry's label. */
  title?: string
}

export interface ServiceGroup extends Omit<MenuGroup, 'application'> {
  application: Service[]
}

/** Its coordinates are plain GPS (WGS-84). */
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
