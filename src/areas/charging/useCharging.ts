import { ref } from 'vue'
import { unansweredText, listOf, Refusal, showFault } from '@/api/answers'
import { openRoute } from '@/api/opening/openers'
import { charging } from '@/api/requests'
import { useTask, useToastIfInFront } from '@/composables/requests'
import { ask, showAlert, toast } from '@/platform/dialogs'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { useInFront, usePage } from '@/platform/pages'
import { pause } from '@/shared/times'
import { makeOrder } from './orders'
import type { ChargeRecord, ChargeTerminal } from './records'
import { ENDED } from './sessions'

/** Values of `charging_status`. A running session has 2, but 6 just after its start. */
const NOT_PLUGGED_IN = 7
const CHARGING = [2, 6]
/** An error code of the operator. */
const INSUFFICIENT_BALANCE = 2012

type Charger = Partial<Pick<ChargeTerminal, 'pile_id' | 'eq_no'>>

/**
 * Starts and stops charging sessions. Chargers are slow, so the session is polled until its status changes. After a stop, the
 * polling goes on even when the page has closed, because the order must still be created. `renew` reloads the page's data when a
 * session has ended or a request has failed.
 */
export function useCharging(renew: () => Promise<unknown>) {
  const { get } = charging
  const { signal, leave } = usePage()
  const inFront = useInFront()
  const toastIfInFront = useToastIfInFront()

  const progress = ref('')
  const { run, running } = useTask(async (text: string, work: () => Promise<unknown>) => {
    progress.value = text
    try {
      return await work()
    } catch (fault) {
      if (!signal.aborted) renew()
      throw fault
    } finally {
      progress.value = ''
    }
  }, false)

  /** If the request fails, `isDone` tells from the charger's latest session whether the charger has obeyed all the same. */
  async function send(
    path: string,
    fields: Fields,
    { eq_no }: Charger,
    isDone: (latest: ChargeRecord, fault: unknown) => boolean,
  ) {
    try {
      return await get<Pick<ChargeRecord, 'record_id'>>(path, fields)
    } catch (fault) {
      const answer = await get<{ data?: ChargeRecord[] }>('order/chargeOrder', { page: 1, pageSize: 10 }).catch(() => {})
      const latest = listOf(answer?.data).find(session => session.eq_no == eq_no)
      if (latest && isDone(latest, fault)) return latest
      throw fault
    } finally {
      announce('sessionsChanged')
    }
  }

  /** Polls the session until it has one of these statuses. */
  async function untilStatus(record_id: ChargeRecord['record_id'], statuses: number[], abortSignal?: AbortSignal) {
    for (;;) {
      const options = { needs: true, signal: abortSignal } as const
      const session = await get<ChargeRecord>('record/recordDetail', { record_id }, options).catch(fault => {
        // Once the page has closed, a missing answer doesn't end the polling: drivers who leave may lose the network for a while.
        if (!signal.aborted || !unansweredText(fault)) throw fault
      })
      if (session && statuses.includes(Number(session.charging_status))) return session
      await pause(signal.aborted ? 3000 : 1000)
    }
  }

  async function afterEnd(session: ChargeRecord, text: string) {
    progress.value = ''
    toastIfInFront(text, { time: 1000 })
    if (!signal.aborted) renew()
    await makeOrder(session).finally(() => announce('sessionsChanged'))
  }

  async function start(charger: Charger, payer: Fields) {
    const fields = { pile_id: charger.pile_id, ...payer }
    // After a clear refusal, a running session was started elsewhere, perhaps with another payer.
    const session = await send('pile/startUp', fields, charger, ({ charging_status: state, pay_flag }, fault) => {
      return !!unansweredText(fault) && pay_flag != 1 && state != ENDED && state != NOT_PLUGGED_IN
    })
    if (!session?.record_id) return
    const latest = await untilStatus(session.record_id, [...CHARGING, ENDED, NOT_PLUGGED_IN], signal)
    const state = Number(latest.charging_status)
    if (state === ENDED) return afterEnd(latest, '充电已结束')
    if (state === NOT_PLUGGED_IN) return () => toast('未插枪，请插枪后重试', { time: 1000 })
    return async () => {
      await toast('启动成功', { time: 1500, blocksTaps: true })
      leave()
    }
  }

  async function stop(charger: Charger) {
    const { pile_id } = charger
    const session = await send('pile/stopCharge', { pile_id }, charger, ({ charging_status }) => charging_status == ENDED)
    if (!session?.record_id) return
    const latest = await untilStatus(session.record_id, [ENDED])
    const isPaid = latest.pay_flag == 1
    await afterEnd(latest, isPaid ? '支付成功' : '停止成功')
    return isPaid && (() => pause(1500).then(leave))
  }

  /** The session may have ended, and another one may be running at the charger. If the lookup fails, nothing is stopped. */
  async function stopSession(record_id: ChargeRecord['record_id']) {
    const session = await get<ChargeRecord>('record/recordDetail', { record_id }, { needs: 'charging_status' })
    return session.charging_status == ENDED ? afterEnd(session, '停止成功') : stop(session)
  }

  async function offerRecharge({ message }: Refusal) {
    if (await ask(message, { title: '提示', yes: '去充值' })) openRoute('/pages/electric/e_my/reChange')
  }

  /**
   * Gives the message after a failed start as a function, which `useTask` runs once the page is in front. Until the message is
   * closed, the user can't start again.
   */
  function explainFailedStart(fault: unknown) {
    if (fault instanceof Refusal && fault.answer?.error_code == INSUFFICIENT_BALANCE) return () => offerRecharge(fault)
    const message = unansweredText(fault)
    if (!message) throw fault
    return () => showAlert(`${message}\n充电可能已经开始，请先核对终端状态，以免重复启动。`).then(renew)
  }

  /**
   * Tells of a failed stop over any page, because the car goes on charging. Without `progress` the session has ended, and only its
   * order is missing, which the home tab will create.
   */
  function explainFailedStop(fault: unknown) {
    if (inFront() || !progress.value) throw fault
    showFault(fault, reason => showAlert(`${reason}\n充电可能仍在继续，请核对。`))
  }

  return {
    running,
    /** What the page shows while the charger starts or stops, else ''. */
    progress,
    startUp: (charger: Charger, payer: Fields) => run('启动中...', () => start(charger, payer).catch(explainFailedStart)),
    stopCharge: (charger: Charger) => run('停止中...', () => stop(charger).catch(explainFailedStop)),
    stopSession: (record_id: ChargeRecord['record_id']) =>
      run('停止中...', () => stopSession(record_id).catch(explainFailedStop)),
  }
}
