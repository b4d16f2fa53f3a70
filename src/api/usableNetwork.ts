import { system } from '@/platform/app'
import { networkState, type NetworkState } from '@/platform/network'
import { write } from '@/platform/storage'

const WEAK = { android: ['none', 'gprs'], ios: ['none', 'gprs', 'edge'] }

/**
 * A missing SIM card doesn't count as a weak network, nor does airplane mode on Android. Otherwise care workers could fake offline
 * visits.
 */
const isUsable = ({ type, sim, radio, airplane }: NetworkState) =>
  type === 'wifi' || !sim || !WEAK[system].includes(radio) || (system === 'android' && airplane)

/** The app's start goes on after this time even if the phone hasn't reported its network. */
const giveUp = () => new Promise<true>(resolve => setTimeout(resolve, 2000, true))

/** Returns whether the network is usable, and stores it: "0" allows only offline work. */
export async function getNetwork() {
  const online = await Promise.race([networkState().then(isUsable), giveUp()]).catch(() => true)
  write('jk_network_state', online ? '1' : '0')
  return online
}
