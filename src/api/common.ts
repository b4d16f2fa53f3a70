import { system } from '@/platform/app'
import { state, type NetworkState } from '@/platform/network'
import { write } from '@/platform/storage'
import { openTarget, type Target } from './targets'

/** The helper set of the newer layer. */

const WEAK = { android: ['none', 'gprs'], ios: ['none', 'gprs', 'edge'] }

/** "0": only offline work is possible. Airplane mode and a missing SIM don't count, so that nobody fakes offline work. */
const usable = ({ type, sim, radio, airplane }: NetworkState) =>
  type === 'wifi' || !sim || !WEAK[system].includes(radio) || (system === 'android' && airplane)

/** Records whether the network is usable, and tells it. */
export async function getNetwork() {
  const online = usable(await state())
  write('jk_network_state', online ? '1' : '0')
  return online
}

export const $common = {
  getNetwork,
  /** Opens what a menu of the server or a stored page names. */
  openPage: (target: Target) => openTarget(target),
}
