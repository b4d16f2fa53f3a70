import { useUnmountSignal } from '@/composables/requests'
import { requestAccess } from '@/platform/calls/capture'
import type { Grant } from '@/platform/system/permissions'
import { tellHint } from './hints'

const outcome = (grant: Grant) =>
  grant === 'granted' ? '已获得授权,可正常使用' : grant === 'denied' ? '未获得授权,无法使用' : '被永久拒绝权限,无法使用'

/** Requests camera and microphone before the first call comes, and tells the worker what was granted. */
export async function useDevicePermissions() {
  const signal = useUnmountSignal()
  const camera = await requestAccess('video')
  const microphone = await requestAccess('audio')
  if (!signal.aborted) tellHint([`相机${outcome(camera)}`, `录音${outcome(microphone)}`])
}
