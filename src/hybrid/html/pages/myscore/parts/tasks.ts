import { listOf } from '@/api/answers'
import type { PointsInfo, PointsTask } from '@/areas/points/records'
import { textOf } from '@/shared/texts'

/** What the button of a task tells: the task can be opened, is done, or needs the task `pre` first. */
type TaskButton = 'open' | 'done' | 'blocked'

export interface ShownTask extends PointsTask {
  /** Some tasks have no button, such as those without a page. */
  button?: TaskButton
}

const INVITE = '../my/user-10.html'

const timesOf = ({ finish_count }: PointsTask) => Number(finish_count) || 0
const isDaily = ({ task_type }: PointsTask) => task_type == 2
const isDone = (task: PointsTask) => timesOf(task) >= (isDaily(task) ? Number(task.times_limit) || 1 : 1)

export function shownTasks({ task_list1, task_list2, task_list3 }: Partial<PointsInfo>) {
  const [forNewcomers, daily, achievements] = [task_list1, task_list2, task_list3].map(list => listOf(list))
  const doneNames = [...forNewcomers, ...daily, ...achievements].filter(isDone).map(({ name }) => name)
  const buttonOf = (task: PointsTask): TaskButton | undefined => {
    if (isDone(task)) return isDaily(task) || timesOf(task) === 1 ? 'done' : undefined
    if (!textOf(task.app_url)) return
    return task.pre && !isDaily(task) && !doneNames.includes(task.pre) ? 'blocked' : 'open'
  }
  const withButtons = (tasks: PointsTask[]) => tasks.map((task): ShownTask => ({ ...task, button: buttonOf(task) }))
  return {
    daily: withButtons(daily),
    forNewcomers: withButtons(forNewcomers),
    /** Only the first achievement has a button, which leads to the invitation of friends. */
    achievements: achievements.map((task, index): ShownTask => (index ? task : { ...task, app_url: INVITE, button: 'open' })),
  }
}
