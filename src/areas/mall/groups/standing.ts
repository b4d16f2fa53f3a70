import { listOf } from '@/api/answers'
import { vouchersOf } from '@/areas/orders/centre/records'
import type { TagColour } from '@/components/Tag.vue'
import { cityTime } from '@/shared/times'
import { textOf } from '@/shared/texts'
import type { GroupActivity, GroupOrderDetail, GroupTeam } from './records'

/** States of group buying activities and teams. */

export interface ActivityStanding {
  text: string
  colour: TagColour
  /** Why nothing can be bought. */
  refusal?: string
}

const standings = {
  notStarted: { text: '未开始', colour: 'orange', refusal: '活动尚未开始' },
  running: { text: '进行中', colour: 'green' },
  ended: { text: '已结束', colour: 'quiet', refusal: '活动已结束' },
} satisfies Record<string, ActivityStanding>

type Term = Pick<GroupActivity, 'act_start' | 'act_end' | 'del_flag'>

export function standingOf({ act_start, act_end, del_flag }: Term, now = Date.now()): ActivityStanding {
  if (now < cityTime(act_start)) return standings.notStarted
  return now > cityTime(act_end) || del_flag == 1 ? standings.ended : standings.running
}

const HOUR = 3_600_000

/** Until when a team can be joined. */
export const endOf = ({ create_time, team_expire_hours }: Pick<GroupTeam, 'create_time' | 'team_expire_hours'>) =>
  cityTime(create_time) + Number(team_expire_hours) * HOUR

/** Vouchers of a group order, once the server has issued them. */
export const groupVouchersOf = ({ extra }: Pick<GroupOrderDetail, 'extra'>) =>
  vouchersOf(listOf(extra).find(({ product_code }) => product_code === 'voucher')?.extraInfo)

/** Hides the middle of a nickname: "欧*如月" for "欧阳如月". */
export function maskNickname(name?: string | null) {
  const letters = [...textOf(name)]
  return letters.length ? [letters[0], '*', ...letters.slice(Math.floor((letters.length * 2) / 3))].join('') : ''
}
