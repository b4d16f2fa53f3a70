import { ref } from 'vue'
import { getNetwork } from '@/api/usableNetwork'
import { onResumed } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import { onNetwork } from '@/platform/network'

/** Offline visits are allowed only without a network. If there is one, this tells the worker and returns `false`. */
export async function checkOffline() {
  const online = await getNetwork()
  if (online) await showAlert('不符合离线服务条件', { title: '提示' })
  return !online
}

/** Whether the phone is without a network, kept up to date. */
export function useWithoutNetwork() {
  const isWithoutNetwork = ref(false)
  const update = async () => void (isWithoutNetwork.value = !(await getNetwork()))
  update()
  onNetwork(update)
  onResumed(update)
  return isWithoutNetwork
}
