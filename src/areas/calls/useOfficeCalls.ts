import { effectScope, onScopeDispose, watch } from 'vue'
import { useEnding } from '@/composables/requests'
import { canBeCalled, onConnection, onInvitation, onMessage, signInForCalls, signOutOfCalls } from '@/platform/calls/invitations'
import { onNetwork, state, type NetworkState } from '@/platform/network'
import { read } from '@/platform/storage'
import { useDevices } from './devices'
import { offline, tellHint } from './hints'
import { call, hearInvitation, hearMessage } from './incoming'
import { lineStateTexts } from './lineStates'
import { isOn } from './session'

/**
 * For the page of a running visit: from its opening to its end the office can call the worker, whatever page lies over it. It
 * asks for camera and microphone, and says "联网中" over the page, which can be used, for as long as there is no network. A call
 * that is on by then outlasts the visit.
 */
export function useOfficeCalls() {
  if (!canBeCalled()) return
  const line = effectScope(true)
  line.run(() => {
    onInvitation(hearInvitation)
    onMessage(hearMessage)
    onConnection(followLine)
    sayOffline()
    onScopeDispose(signOutOfCalls)
  })
  useDevices()
  signInForCalls(read('jk_mobile'))
  onScopeDispose(() => {
    if (isOn(call.value))
      line.run(() =>
        watch(
          () => isOn(call.value),
          () => line.stop(),
        ),
      )
    else line.stop()
  })
}

function followLine(now: number, reason: number) {
  if (!isOn(call.value)) return now === 5 && reason !== 6 && tellHint(lineStateTexts(now, reason), 'warn')
  tellHint(lineStateTexts(now, reason))
  if (now === 3) call.value.lineBack()
  else call.value.lineLost()
}

function sayOffline() {
  const left = useEnding()
  const follow = ({ type }: NetworkState) => (offline.value = type === 'none' && !left.aborted)
  state().then(follow)
  onNetwork(follow)
  onScopeDispose(() => (offline.value = false))
}
