import { onEvent } from '@/platform/events'
import { onHidden } from '@/platform/pages'
import { useView } from '@/platform/views'

declare module '@/platform/events' {
  interface AppEvents {
    /** Stops the videos of a list whose tab is being left. */
    stopVideo: undefined
  }
}

/** Stops and rewinds a list's videos when its page is hidden. */
export function useStopVideosWhenHidden() {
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
