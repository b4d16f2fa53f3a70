import { listOf } from '@/api/answers'
import type { PointsInfo, PointsTask } from '@/areas/points/records'
import { textOf } from '@/shared/texts'

/** Button of a task: it can be opened, is done, or needs the task `pre` first. A task without a page has no button. */
type Offer = 'open' | 'done' | 'later'

export interface ShownTask extends PointsTask {
  offer?: Offer
}

const INVITE = '../my/user-10.html'

const timesOf = ({ finish_count }: PointsTask) => Number(finish_count) || 0
const isDaily = ({ task_type }: PointsTask) => task_type == 2
const isDone = (task: PointsTask) => timesOf(task) >= (isDaily(task) ? Number(task.times_limit) || 1 : 1)

export function shownTasks({ task_list1, task_list2, task_list3 }: Partial<PointsInfo>) {
  const [fresh, daily, achievements] = [task_list1, task_list2, task_list3].map(list => listOf(list))
  const done = [...fresh, ...daily, ...achievements].filter(isDone).map(({ name }) => name)
  const offerOf = (task: PointsTask): Offer | undefined => {
    if (isDone(task)) return isDaily(task) || timesOf(task) === 1 ? 'done' : undefined
    if (!textOf(task.app_url)) return
    return task.pre && !isDaily(task) && !done.includes(task.pre) ? 'later' : 'open'
  }
  const offered = (tasks: PointsTask[]) => tasks.map((task): ShownTask => ({ ...task, offer: offerOf(task) }))
  return {
    daily: offered(daily),
    fresh: offered(fresh),
    /** Only the first has a button, which leads to the invitation of friends. */
    achievements: achievements.map((task, place): ShownTask => (place ? task : { ...task, app_url: INVITE, offer: 'open' })),
  }
}
