import { effectScope, onScopeDispose, ref, watch, type EffectScope } from 'vue'
import { useUnmountSignal } from '@/composables/requests'
import { canBeCalled, onConnection, onInvitation, onMessage, signInForCalls, signOutOfCalls } from '@/platform/calls/invitations'
import { onNetwork, state, type NetworkState } from '@/platform/network'
import { read } from '@/platform/storage'
import { useDevices } from './devices'
import { offline, tellHint } from './hints'
import { call, hearInvitation, hearMessage } from './incoming'
import { lineStateTexts } from './lineStates'
import { isOn } from './session'

/** How many pages of running visits are open. */
const visits = ref(0)
let line: EffectScope | undefined

/**
 * Lets the office call the worker while a page of a running visit is open, even below other pages. Requests camera and microphone,
 * and shows "联网中" while there is no network. A call that is on when the last such page closes continues.
 */
export function useOfficeCalls() {
  if (!canBeCalled()) return
  visits.value++
  onScopeDispose(() => visits.value--)
  if (line) return
  line = effectScope(true)
  line.run(() => {
    onInvitation(hearInvitation)
    onMessage(hearMessage)
    onConnection(followLine)
    sayOffline()
    onScopeDispose(signOutOfCalls)
    watch(() => visits.value > 0 || isOn(call.value), endLine, { flush: 'sync' })
  })
  useDevices()
  signInForCalls(read('jk_mobile'))
}

function endLine() {
  line?.stop()
  line = undefined
}

function followLine(now: number, reason: number) {
  if (!isOn(call.value)) return now === 5 && reason !== 6 && tellHint(lineStateTexts(now, reason), 'warn')
  tellHint(lineStateTexts(now, reason))
  if (now === 3) call.value.lineBack()
  else call.value.lineLost()
}

function sayOffline() {
  const left = useUnmountSignal()
  const follow = ({ type }: NetworkState) => (offline.value = type === 'none' && !left.aborted)
  state().then(follow)
  onNetwork(follow)
  onScopeDispose(() => (offline.value = false))
}
