import type { TagColour } from '@/components/Tag.vue'
import { listOf } from '@/api/answers'
import { textOf } from '@/shared/texts'
import type { ApplicationRecord } from './records'

interface Standing {
  text: string
  colour: TagColour
}

const standings: Record<string, Standing | undefined> = {
  0: { text: '初审', colour: 'orange' },
  1: { text: '公示', colour: 'orange' },
  [-1]: { text: '审核不通过', colour: 'red' },
  2: { text: '审核通过', colour: 'green' },
  3: { text: '异议复核', colour: 'orange' },
  4: { text: '复审', colour: 'orange' },
}
export const standingOf = ({ status }: ApplicationRecord): Standing => standings[status] ?? { text: '未知', colour: 'orange' }

/** Applications can be corrected only during their first review. */
export const isInFirstReview = ({ status }: ApplicationRecord) => status == 0

interface Step {
  text: string
  icon?: 'check' | 'close'
}

const refused: Step = { text: '审核不通过', icon: 'close' }
/** The steps that follow the end of each review. */
const nextSteps: Record<string, Step[] | undefined> = {
  pre_publish_time: [{ text: '复审' }, { text: '公示' }],
  pre_reject_time: [refused],
  check_time: [{ text: '异议复核' }],
  reject_time: [refused],
  pass_time: [{ text: '审核通过', icon: 'check' }],
}

/** The steps of the review so far, the oldest first. Empty if the operator sends none. */
export function stepsOf({ steps, create_time }: ApplicationRecord) {
  const reviews = Object.entries(steps ?? {})
  if (!reviews.length) return []
  return [['', create_time] as const, ...reviews].flatMap(([review, time]) => {
    const day = textOf(time).slice(0, 10)
    const next = review ? listOf(nextSteps[review]) : [{ text: '提交申请' } as Step]
    return day ? next.map(step => ({ ...step, year: day.slice(0, 4), day: day.slice(5) })) : []
  })
}
