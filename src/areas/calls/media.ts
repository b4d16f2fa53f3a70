import { onScopeDispose, ref } from 'vue'
import { join, type Change } from '@/platform/calls/channel'
import { read } from '@/platform/storage'
import { tellHint } from './hints'
import { connectionTexts, errorText, pictureTexts, warningText } from './mediaTexts'

const picture = { width: 480, height: 640, frameRate: 15, bitrate: 500 }

/**
 * Joins the media channel of a call until the component unmounts. `broken` is called when that fails, or when either side has been
 * gone for too long.
 */
export function useMedia({ channel, voice }: { channel: string; voice: boolean }, broken: () => void) {
  /** Whether the office is in the channel. */
  const present = ref(false)
  let timeout: ReturnType<typeof setTimeout> | undefined

  function wait(time: number, then: () => void) {
    clearTimeout(timeout)
    timeout = setTimeout(then, time)
  }

  /** Problems from before the office joins. They are shown again together with "连接成功", which would replace them. */
  let trouble: string[] | undefined = []

  function complain(text: string, kind: 'warn' | 'error') {
    trouble?.push(text)
    tellHint(trouble ?? text, kind)
  }

  const sayLost = () => tellHint('对方网络异常', 'warn')

  function follow(change: Change) {
    if (['joined', 'left', 'connection'].includes(change.what)) present.value = change.what === 'joined'
    switch (change.what) {
      case 'entered':
        return wait(10_000, () => {
          sayLost()
          wait(2000, broken)
        })
      case 'joined':
        clearTimeout(timeout)
        tellHint(['连接成功', ...(trouble ?? [])])
        return void (trouble = undefined)
      case 'left':
        // After a hang-up the office's message ends the call at once. The timeout is for a lost message.
        if (change.reason) sayLost()
        return wait(10_000, broken)
      case 'connection':
        // A restored connection is announced once the office has joined.
        if (change.state === 3) return
        tellHint(connectionTexts(change.state, change.reason))
        return change.state === 5 ? broken() : wait(30_000, broken)
      case 'video':
        return void tellHint(pictureTexts(change.state, change.reason))
      case 'warning':
        return complain(warningText(change.code), 'warn')
      case 'error':
        return complain(errorText(change.code), 'error')
    }
  }

  wait(10_000, broken)
  onScopeDispose(() => clearTimeout(timeout))
  return { present, ...join({ channel, user: read('jk_mobile'), video: !voice, picture }, follow) }
}
