import { effectScope, onScopeDispose, ref, watch, type EffectScope } from 'vue'
import { useUnmountSignal } from '@/composables/requests'
import { canBeCalled, onConnection, onInvitation, onMessage, signInForCalls, signOutOfCalls } from '@/platform/calls/invitations'
import { onNetwork, networkState, type NetworkState } from '@/platform/network'
import { read } from '@/platform/storage'
import { useDevicePermissions } from './devices'
import { offline, tellHint } from './hints'
import { call, hearInvitation, hearMessage } from './incoming'
import { lineStateTexts } from './lineStates'
import { isOn } from './session'

/** How many pages of running visits are open. */
const openVisits = ref(0)
/** The connection to the call service, with all that listens to it. */
let line: EffectScope | undefined

/** States of that connection. */
const SIGNED_IN = 3
const OVER = 5
/** Why it is `OVER`: the app itself has signed out. */
const SIGNED_OUT = 6

/**
 * Lets the office call the worker while a page of a running visit is open, even below other pages. Requests camera and
 * microphone, and shows "联网中" while there is no network. If the last such page closes during a call, the call continues.
 */
export function useOfficeCalls() {
  if (!canBeCalled()) return
  openVisits.value++
  onScopeDispose(() => openVisits.value--)
  if (line) return
  line = effectScope(true)
  line.run(() => {
    onInvitation(hearInvitation)
    onMessage(hearMessage)
    onConnection(followLine)
    showOffline()
    onScopeDispose(signOutOfCalls)
    watch(() => openVisits.value > 0 || isOn(call.value), endLine, { flush: 'sync' })
  })
  useDevicePermissions()
  signInForCalls(read('jk_mobile'))
}

function endLine() {
  line?.stop()
  line = undefined
}

function followLine(lineState: number, reason: number) {
  if (!isOn(call.value)) return lineState === OVER && reason !== SIGNED_OUT && tellHint(lineStateTexts(lineState, reason), 'warn')
  tellHint(lineStateTexts(lineState, reason))
  if (lineState === SIGNED_IN) call.value.lineBack()
  else call.value.lineLost()
}

function showOffline() {
  const signal = useUnmountSignal()
  const follow = ({ type }: NetworkState) => (offline.value = type === 'none' && !signal.aborted)
  networkState().then(follow)
  onNetwork(follow)
  onScopeDispose(() => (offline.value = false))
}
