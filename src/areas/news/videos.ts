import { onEvent } from '@/platform/events'
import { onHidden } from '@/platform/pages'
import { useView } from '@/platform/views'

declare module '@/platform/events' {
  interface AppEvents {
    /** To a list: its videos stop, for its tab gives way. */
    stopVideo: undefined
  }
}

/** The videos of a list stop and go back to their start when its page is left. */
export function useStopVideo() {
  const { element } = useView()
  function stopVideo() {
    for (const video of element.value?.querySelectorAll('video') ?? []) {
      video.pause()
      video.currentTime = 0
    }
  }
  onHidden(stopVideo)
  onEvent('stopVideo', stopVideo)
}
