import type { Id } from '@/api/records'

/** What the city's office of culture and sports tells of. Times are to be shown as they come. */
export interface CultureRow {
  id: Id
  /** Activities, troupes and associations have a name, all else a title. */
  name?: string
  title?: string
  /** A path of the main server. */
  front_cover?: string
  views?: number
  create_time?: string
}

export interface CultureActivity extends CultureRow {
  name: string
  tag_name?: string
  status?: number | string | null
  /** Places, and how many of them are taken. */
  number?: number | string
  enroll_number?: number | string
  sponsor?: string
  /** What it will cost, in words. */
  cost?: string
  start_time?: string
  end_time?: string
  telephone?: string
  address?: string
  /** Markup. */
  content?: string
}

/** A resident's sign-up for an activity. */
export interface ActivitySignup {
  id: Id
  activity_id: Id
  /** 1: the activity is the forum's; otherwise it is one of culture and sports. */
  type: number | string
  title: string
  /** Picture of the activity, and the mark of its kind; paths of the main server. */
  path?: string
  icon?: string
  /** 1: approved. */
  status?: number | string
  time?: string
  create_time?: string
}
