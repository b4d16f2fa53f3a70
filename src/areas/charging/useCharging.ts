import { onScopeDispose, ref, watchEffect } from 'vue'
import { listOf, Refusal } from '@/api/answers'
import { openRoute } from '@/api/opening'
import { useServer, useTask } from '@/composables/requests'
import { ask, toast, wait } from '@/platform/dialogs'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { useInFront, usePage } from '@/platform/pages'
import { pause } from '@/shared/times'
import { charging } from './operator'
import type { ChargeRecord, ChargeTerminal } from './records'

const ENDED = 4
const NOT_PLUGGED_IN = 7
const begun = [2, 6]
/** The operator's code for a balance that is too low. */
const TOO_POOR = 2012

type Charger = Pick<ChargeTerminal, 'pile_id' | 'eq_no'>

/**
 * Starts and stops sessions. The charger takes its time, so the operator is asked every second, for as long as the page stands.
 * `ended` hears of a session that is over.
 */
export function useCharging(ended: (session: ChargeRecord) => unknown) {
  const { get } = useServer()
  const { signal, leave } = usePage()

  let changed = false
  function renewTabs() {
    announce('refreshHome')
    if (changed) announce('refreshOrder')
  }
  onScopeDispose(renewTabs)

  const doing = ref('')
  const inFront = useInFront()
  watchEffect(onCleanup => {
    if (doing.value && inFront()) onCleanup(wait(doing.value, { blocks: false }).end)
  })
  const { run, running } = useTask(async (words: string, work: () => Promise<unknown>) => {
    doing.value = words
    return work().finally(() => (doing.value = ''))
  }, false)

  /** An answer may get lost, and the next try is refused then: the latest session at that charger tells what was done. */
  async function send(path: string, fields: Fields, { eq_no }: Charger, isDone: (latest: ChargeRecord) => boolean) {
    try {
      return await get<Pick<ChargeRecord, 'record_id'>>(path, fields, charging)
    } catch (fault) {
      const sessions = { page: 1, pageSize: 10 }
      const answer = await get<{ data?: ChargeRecord[] }>('order/chargeOrder', sessions, { ...charging, signal }).catch(() => {})
      const latest = listOf(answer?.data).find(session => session.eq_no == eq_no)
      if (latest && isDone(latest)) return latest
      throw fault
    }
  }

  async function follow(record_id: ChargeRecord['record_id'], until: number[]) {
    changed = true
    // The answer came after the page had gone.
    if (signal.aborted) renewTabs()
    for (;;) {
      const options = { ...charging, needs: true, signal } as const
      const session = await get<ChargeRecord>('record/recordDetail', { record_id }, options)
      if (until.includes(Number(session.charging_status))) return session
      await pause(1000)
    }
  }

  async function end(session: ChargeRecord, words: string) {
    doing.value = ''
    toast(words, { time: 1000 })
    ended(session)
    if (session.pay_flag == 0) await get('order/newChargeOrder', { record_id: session.record_id }, charging)
  }

  async function start(charger: Charger, payer: Fields) {
    const fields = { pile_id: charger.pile_id, ...payer }
    const session = await send('pile/startUp', fields, charger, ({ charging_status: state, pay_flag }) => {
      return pay_flag != 1 && state != ENDED && state != NOT_PLUGGED_IN
    })
    if (!session?.record_id) return
    const latest = await follow(session.record_id, [...begun, ENDED, NOT_PLUGGED_IN])
    const state = Number(latest.charging_status)
    if (state === ENDED) return end(latest, '充电已结束')
    doing.value = ''
    if (state === NOT_PLUGGED_IN) return void toast('未插枪，请插枪后重试', { time: 1000 })
    toast('启动成功', { time: 1500 })
    await pause(2000)
    leave()
  }

  async function stop(charger: Charger) {
    const session = await send(
      'pile/stopCharge',
      { pile_id: charger.pile_id },
      charger,
      ({ charging_status }) => charging_status == ENDED,
    )
    if (!session?.record_id) return
    const latest = await follow(session.record_id, [ENDED])
    const isPaid = latest.pay_flag == 1
    await end(latest, isPaid ? '支付成功' : '停止成功')
    if (!isPaid) return
    await pause(1500)
    leave()
  }

  async function recharge({ message }: Refusal) {
    if (await ask(message, { title: '提示', yes: '去充值' })) openRoute('/pages/electric/e_my/reChange')
  }

  return {
    running,
    startUp: (charger: Charger, payer: Fields) =>
      run('启动中...', () =>
        start(charger, payer).catch(fault => {
          if (fault instanceof Refusal && fault.answer?.error_code == TOO_POOR) return () => recharge(fault)
          throw fault
        }),
      ),
    stopCharge: (charger: Charger) => run('停止中...', () => stop(charger)),
  }
}
