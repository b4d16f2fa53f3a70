import { system } from '@/platform/app'
import { state, type NetworkState } from '@/platform/network'
import { write } from '@/platform/storage'
import { getUrlParam, parseUrl } from '@/shared/addresses'
import { checkDate } from '@/shared/texts'
import { checkOpenWallet, checkTrueNameIdentify } from './gates'
import { checkPagePermission, checkPermission } from './permissions'
import { stored } from './server'
import { openSignIn } from './signIn'
import { openTarget, type Target } from './targets'
import { downWgt } from './update'

const WEAK = { android: ['none', 'gprs'], ios: ['none', 'gprs', 'edge'] }

/** Airplane mode and a missing SIM don't count as weak, so that nobody fakes offline work. */
const usable = ({ type, sim, radio, airplane }: NetworkState) =>
  type === 'wifi' || !sim || !WEAK[system].includes(radio) || (system === 'android' && airplane)

/** A phone that says nothing of its network doesn't hold up the start. */
const noAnswer = () => new Promise<true>(resolve => setTimeout(resolve, 2000, true))

/** Records whether the network is usable, and tells it. "0": only offline work is possible. */
export async function getNetwork() {
  const online = await Promise.race([state().then(usable), noAnswer()]).catch(() => true)
  write('jk_network_state', online ? '1' : '0')
  return online
}

/** The helper set of the newer layer. */
export const $common = {
  parseUrl,
  getUrlParam,
  checkDate,
  checkPagePermission,
  checkPermission,
  checkTrueNameIdentify,
  checkOpenWallet,
  getNetwork,
  downWgt,
  /** Whether somebody is signed in; leads to sign-in otherwise. */
  checkToken() {
    if (!stored('jk_user_token')) openSignIn('over')
    return !!stored('jk_user_token')
  },
  /** Opens what waited for the app to stand: the splash advert's target, or a link's. */
  openPage: (target: Target) => openTarget(target, { fromOutside: true }),
}
