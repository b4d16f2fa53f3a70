/*
 * Turns a charger's status codes into the label, colour, hint and possible action, with repair
 * taking precedence over the plain state.
 */
import type { TagColour } from '@/components/Tag.vue'
import type { ChargeTerminal } from './records'

interface TerminalStatus {
  text: string
  colour: TagColour
  /** A hint on what to do. */
  reminder?: string
  action?: 'start' | 'stop'
}

const READY = '设备准备就绪，点击“启动充电”开始充电'

const states: Record<string, TerminalStatus | undefined> = {
  0: { text: '离线', colour: 'quiet', reminder: '终端已离网，请选择其他终端充电' },
  1: { text: '空闲', colour: 'green', reminder: READY, action: 'start' },
  2: { text: '已插枪', colour: 'orange', reminder: READY, action: 'start' },
  3: { text: '充电中', colour: 'blue', action: 'stop' },
  254: { text: '维护中', colour: 'quiet' },
}

export function terminalStatus({ status, repair_status, is_self_charging }: ChargeTerminal): TerminalStatus {
  // A code outside the table counts as a fault and offers no action.
  const state = states[status] ?? { text: '故障', colour: 'quiet' }
  const { action } = state
  // Under repair, status 1 loses its "start", but status 3 keeps "stop", so a running session can
  // still be ended.
  if (repair_status == 1)
    return {
      text: '维护中',
      colour: 'red',
      reminder: '终端维护中，请选择其他终端充电',
      action: action === 'stop' ? action : undefined,
    }
  return action === 'stop' && is_self_charging == 1 ? { ...state, reminder: '如果想要结束充电，点击“结束充电”结束' } : state
}
