import { onScopeDispose, ref } from 'vue'
import { join, type Change } from '@/platform/calls/channel'
import { read } from '@/platform/storage'
import { tellHint } from './hints'
import { connectionTexts, errorText, pictureTexts, warningText } from './mediaTexts'

/** States of the connection to the media channel. */
const CONNECTED = 3
const FAILED = 5

/** The video that the worker sends. `bitrate` is in kbit/s. */
const picture = { width: 480, height: 640, frameRate: 15, bitrate: 500 }

/**
 * Joins the media channel of a call until the component unmounts. `onBroken` is called when that fails, or when either side has
 * been gone for too long.
 */
export function useMedia({ channel, voice }: { channel: string; voice: boolean }, onBroken: () => void) {
  const officeJoined = ref(false)
  let timeout: ReturnType<typeof setTimeout> | undefined

  function wait(time: number, then: () => void) {
    clearTimeout(timeout)
    timeout = setTimeout(then, time)
  }

  /** Problems from before the office has joined. The hint "连接成功" replaces the earlier ones, so it repeats these. */
  let earlyProblems: string[] | undefined = []

  function showProblem(text: string, kind: 'warn' | 'error') {
    earlyProblems?.push(text)
    tellHint(earlyProblems ?? text, kind)
  }

  const tellOfficeLost = () => tellHint('对方网络异常', 'warn')

  /** `entered`: the worker is in the channel. `joined`, `left` and `video` tell of the office. */
  function follow(change: Change) {
    if (['joined', 'left', 'connection'].includes(change.what)) officeJoined.value = change.what === 'joined'
    switch (change.what) {
      case 'entered':
        return wait(10_000, () => {
          tellOfficeLost()
          wait(2000, onBroken)
        })
      case 'joined':
        clearTimeout(timeout)
        tellHint(['连接成功', ...(earlyProblems ?? [])])
        return void (earlyProblems = undefined)
      case 'left':
        // After a hang-up (`reason` 0) the office's message ends the call at once. The timeout is for a lost message.
        if (change.reason) tellOfficeLost()
        return wait(10_000, onBroken)
      case 'connection':
        // A restored connection is announced once the office has joined.
        if (change.state === CONNECTED) return
        tellHint(connectionTexts(change.state, change.reason))
        return change.state === FAILED ? onBroken() : wait(30_000, onBroken)
      case 'video':
        return void tellHint(pictureTexts(change.state, change.reason))
      case 'warning':
        return showProblem(warningText(change.code), 'warn')
      case 'error':
        return showProblem(errorText(change.code), 'error')
    }
  }

  wait(10_000, onBroken)
  onScopeDispose(() => clearTimeout(timeout))
  return { officeJoined, ...join({ channel, user: read('jk_mobile'), video: !voice, picture }, follow) }
}
