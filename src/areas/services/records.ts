import type { Id, MenuEntry, MenuGroup } from '@/api/records'
import { textOf } from '@/shared/texts'

/** Above the services: what the city wants seen. */
export interface Banner {
  id: Id
  path: string
  title: string
  /** What it opens, as an entry's `newPath`. */
  url: string
  /** "1": needs a signed-in user. */
  is_check?: number | string
  is_other?: number | string
}

/** An entry in the list of all services, whose picture and title have names of their own. */
export interface Service extends Omit<MenuEntry, 'img'> {
  icon: string
  /** Of its page; `name` is its label. */
  title?: string
}

export interface ServiceGroup extends Omit<MenuGroup, 'application'> {
  application: Service[]
}

/** Its place is where satellites see it. */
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

/** What can be opened in a group; odd entries are left out. */
export const entriesOf = <E extends { name: string }>(group?: { application: E[] }): E[] =>
  Array.isArray(group?.application) ? group.application.filter(entry => textOf(entry?.name)) : []

export const hasEntries = (group: MenuGroup | ServiceGroup) => entriesOf<{ name: string }>(group).length > 0
