import type { MenuEntry, MenuGroup } from '@/api/records'

/** Above the services: what the city wants seen. */
export interface Banner {
  id: number | string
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

/** What can be opened in a group. */
export const entriesOf = <E>(group?: { application: E[] }): E[] =>
  Array.isArray(group?.application) ? group.application.filter(Boolean) : []

export const hasEntries = (group: MenuGroup | ServiceGroup) => entriesOf<unknown>(group).length > 0

export interface ServiceGroup extends Omit<MenuGroup, 'application'> {
  application: Service[]
}
