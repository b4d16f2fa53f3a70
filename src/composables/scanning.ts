import { computed, onMounted, onUnmounted, ref, shallowRef, watch, type Ref } from 'vue'
import { checkPermission } from '@/api/permissions'
import { onPaused, onResumed } from '@/platform/app'
import { scan, type Code } from '@/platform/media/codes'
import { PhoneError } from '@/platform/errors'
import { useInFront } from '@/platform/pages'
import { grantOf } from '@/platform/system/permissions'

/** Whether the calling page is in front and the app in the foreground. */
function useIsVisible() {
  const inFront = useInFront()
  const awake = ref(true)
  onPaused(() => (awake.value = false))
  onResumed(() => (awake.value = true))
  return computed(() => awake.value && inFront())
}

/** Scans codes with the camera while the page is in front. `retry` also requests the permission again. */
export function useScanner(video: Readonly<Ref<HTMLVideoElement | null>>, onCode: (code: Code) => void) {
  const state = ref<'starting' | 'running' | 'refused' | 'unavailable'>('starting')
  const camera = shallowRef<Awaited<ReturnType<typeof scan>>>()
  let scanAbort = new AbortController()
  let hasAsked = false
  let lastCode = ''

  /** A refusal is explained only once. Later starts just check whether the phone's settings have changed. */
  async function isAllowed() {
    if (hasAsked) return ['granted', 'unasked'].includes(await grantOf('camera'))
    hasAsked = true
    return checkPermission('camera')
  }

  function report(code: Code) {
    lastCode = code.text
    onCode(code)
  }

  async function start() {
    stop()
    const { signal } = (scanAbort = new AbortController())
    state.value = 'starting'
    try {
      if (!(await isAllowed())) throw new PhoneError('refused')
      if (signal.aborted) return
      // The last code isn't reported again: after returning from the page that it has opened, the camera still sees it.
      const newCamera = await scan(video.value!, report, signal, lastCode)
      if (signal.aborted) return
      camera.value = newCamera
      state.value = 'running'
    } catch (fault) {
      if (signal.aborted) return
      state.value = fault instanceof PhoneError && fault.code === 'refused' ? 'refused' : 'unavailable'
    }
  }

  function stop() {
    scanAbort.abort()
    camera.value = undefined
  }

  function retry() {
    hasAsked = false
    start()
  }

  const isVisible = useIsVisible()
  onMounted(() => watch(isVisible, on => (on ? start() : stop()), { immediate: true }))
  onUnmounted(stop)
  return { state, camera, retry }
}
