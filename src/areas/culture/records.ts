import type { Id } from '@/api/records'

/** An entry in the lists of the office of culture and sports. Times are already formatted for display. */
export interface CultureRow {
  id: Id
  /** Activities, troupes and associations have a `name`, all others a `title`. */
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
  /** 2: open for sign-up, 4: over. */
  status?: number | string | null
  /** Number of places. */
  number?: number | string
  /** Number of taken places. */
  enroll_number?: number | string
  sponsor?: string
  /** The fee, as a text. */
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
  /** 1: an activity of the forum. Others belong to culture and sports. */
  type: number | string
  title: string
  /** Picture of the activity, a path of the main server. */
  path?: string
  /** Icon of the activity's kind, a path of the main server. */
  icon?: string
  /** 1: approved. */
  status?: number | string
  time?: string
  create_time?: string
}
