import type { ActivitySignup } from '@/areas/culture/records'
import type { Control } from '../../city/areas'
import { done, openToGuests, refused, signedIn, type Call, type Endpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { timeText } from '../../times'
import { sceneFile } from '../news/scenes'
import { activities, OPEN, type Activity } from './activities'
import { cultureDone, cultureRefused, inAllSpellings, listOf } from './office'
import { activityTypes } from './stories'

/** Residents' sign-ups for activities. New ones wait for a review. */

declare module '../../city/residents' {
  interface Resident {
    /** The resident's sign-ups, the latest first. */
    signups: Signup[]
  }
}

const WAITING = 0
const APPROVED = 1
const REJECTED = 2
type Signup = ActivitySignup & { activity_id: number }

const FORUM = 1
const CULTURE = 2
/** Activities of the forum. The app shows them on a page of the main server. */
const forumActivities = [
  {
    id: 9,
    name: '邻里换物集市',
    front_cover: sceneFile('market-dawn'),
    text: '带一件用不上的东西来，换一件用得上的走。周六上午，银杏里社区。',
  },
]

let lastId = 700
const makeSignup = (
  type: number,
  { id: activity_id, name: title, front_cover: path }: Pick<Activity, 'id' | 'name' | 'front_cover'>,
  status = WAITING,
): Signup => {
  const create_time = timeText(new Date())
  return { id: ++lastId, activity_id, type, title, path, icon: FORUM_ICON, status, time: create_time.slice(0, 10), create_time }
}

/** The app shows it only beside activities of the forum. */
const FORUM_ICON = 'upload/culture/forum.svg'

/** Whether a sign-up takes a place in the activity `id`. */
const isFor = (id: number) => (signup: Signup) =>
  signup.type === CULTURE && signup.activity_id === id && signup.status !== REJECTED

/** Sign-ups made since the start. The activity's `enroll_number` already counts those before. */
const newSignups = new WeakSet<Signup>()

const placesTaken = ({ id, enroll_number }: Activity, { city }: Call) => {
  const added = [...city.residents.values()].flatMap(({ signups }) => signups).filter(signup => newSignups.has(signup))
  return enroll_number + added.filter(isFor(id)).length
}

export const signupEndpoints: Endpoints = {
  // The app writes these addresses in differing ways.
  ...inAllSpellings({
    'physical/activities/getType': openToGuests([], () => cultureDone(activityTypes)),
    'physical/activities/getList': listOf(activities),
    'physical/activities/getDetail': openToGuests(['id'], call => {
      const activity = activities.find(({ id }) => id === Number(call.fields.id))
      if (!activity) return cultureRefused('活动已下架')
      const enroll = call.resident?.signups.filter(isFor(activity.id)) ?? []
      return cultureDone({ ...activity, enroll_number: placesTaken(activity, call) }, { enroll })
    }),
    'physical/activities/enroll': signedIn(['activityId', 'userId', 'name', 'mobile', 'sex'], call => {
      const { resident, fields } = call
      const activity = activities.find(({ id }) => id === Number(fields.activityId))
      if (activity?.status !== OPEN) return cultureRefused('现在不能报名')
      if (resident.signups.some(isFor(activity.id))) return cultureRefused('您已经报过名了')
      if (placesTaken(activity, call) >= activity.number) return cultureRefused('名额已满，下次请早')
      const added = makeSignup(CULTURE, activity)
      newSignups.add(added)
      resident.signups.unshift(added)
      return cultureDone({})
    }),
  }),
  'personal/my_activity/getAudited': signedIn(['page_cnt'], ({ resident, fields }) =>
    done(resident.signups.filter(({ status }) => status !== WAITING).slice(0, Number(fields.page_cnt))),
  ),
  'personal/my_activity/getAuditing': signedIn(['page_cnt'], ({ resident, fields: { page_cnt, create_time } }) => {
    const waiting = resident.signups.filter(({ status }) => status === WAITING)
    const from = create_time ? waiting.findLastIndex(one => one.create_time === create_time) + 1 : 0
    return done(waiting.slice(from, from + Number(page_cnt)))
  }),
  'personal/my_activity/getDel': signedIn(['id', 'type'], ({ resident, fields }) => {
    const index = resident.signups.findIndex(({ id }) => id === Number(fields.id))
    if (index < 0) return refused('没有找到这次报名')
    resident.signups.splice(index, 1)
    // This endpoint answers with a bare number.
    return 1 as unknown as object
  }),
  'forum/activity/detail': {
    needs: [],
    withoutSignature: true,
    answer({ fields }) {
      const found = forumActivities.find(({ id }) => id === Number(fields.pageid))
      return found ? done([{ title: found.name, text: found.text }]) : refused('活动已结束')
    },
  },
}

/** Fills the last places of an activity. `activity`: its id. */
export const fillPlaces: Control = ({ fields }) => {
  const activity = activities.find(({ id }) => id === Number(fields.activity))
  if (activity) activity.enroll_number = activity.number
}

/** Approves all waiting sign-ups, or rejects them if there is a reason. */
export function decideSignups({ signups }: Resident, reason?: string) {
  for (const one of signups) if (one.status === WAITING) one.status = reason ? REJECTED : APPROVED
}

export const initialSignups = (like: string): Signup[] =>
  like === heyin
    ? [
        makeSignup(CULTURE, activities[8]),
        makeSignup(FORUM, forumActivities[0], APPROVED),
        makeSignup(CULTURE, activities[6], APPROVED),
        makeSignup(CULTURE, activities[9], REJECTED),
      ]
    : []
