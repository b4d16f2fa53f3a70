import { ref } from 'vue'
import { getNetwork } from '@/api/usableNetwork'
import { onResumed } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import { onNetwork } from '@/platform/network'

/** Offline visits are allowed only without a network. Otherwise the worker is told so. */
export async function isWithoutNetwork() {
  const online = await getNetwork()
  if (online) await showAlert('不符合离线服务条件', { title: '提示' })
  return !online
}

/** Follows whether there is a network. */
export function useWithoutNetwork() {
  const isWithout = ref(false)
  const look = async () => void (isWithout.value = !(await getNetwork()))
  look()
  onNetwork(look)
  onResumed(look)
  return isWithout
}
