import { onScopeDispose, ref } from 'vue'
import { join, type Change } from '@/platform/calls/channel'
import { read } from '@/platform/storage'
import { tellHint } from './hints'
import { connectionTexts, errorText, pictureTexts, warningText } from './mediaTexts'

const picture = { width: 480, height: 640, frameRate: 15, bitrate: 500 }

/**
 * Picture and sound of a call that the worker has taken, until the component ends. `broken`: they can't be had, or one of the two
 * is gone for good.
 */
export function useMedia({ channel, voice }: { channel: string; voice: boolean }, broken: () => void) {
  /** The office can be seen and heard. */
  const present = ref(false)
  let patience: ReturnType<typeof setTimeout> | undefined

  function wait(time: number, then: () => void) {
    clearTimeout(patience)
    patience = setTimeout(then, time)
  }

  /** What goes wrong before the office joins is told again then, because a newer hint replaces it at once. */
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
        clearTimeout(patience)
        tellHint(['连接成功', ...(trouble ?? [])])
        return void (trouble = undefined)
      case 'left':
        // A hang-up also comes as a message, which ends the call at once. This counts where that got lost.
        if (change.reason) sayLost()
        return wait(10_000, broken)
      case 'connection':
        // That the connection is back is told as the office joins.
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
  onScopeDispose(() => clearTimeout(patience))
  return { present, ...join({ channel, user: read('jk_mobile'), video: !voice, picture }, follow) }
}
