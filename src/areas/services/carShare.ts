import { reactive } from 'vue'
import { Refusal } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { askServer } from '@/api/server'
import { useUnmountSignal, useTask } from '@/composables/requests'
import { system } from '@/platform/app'
import { navigate, pointOf } from '@/platform/places/maps'
import { useInFront } from '@/platform/pages'
import { locate } from '@/platform/places/position'
import { clientId } from '@/platform/system/push'
import { baseUrl, parkingNote } from '@/settings'
import { decoded } from '@/shared/addresses'
import { textOf } from '@/shared/texts'
import { pause } from '@/shared/times'
import type { PartnerPage } from './partners'

/**
 * Shows the way to a shared car. The car-sharing company's pages have a button for it, but only the app can open the phone's map.
 * On iOS the button opens an address that contains the destination, and the app intercepts that address. On Android the app injects
 * a script into the page. At each tap on the button the script sends the page's address, which contains the destination, to the
 * main server, and the app polls the server for that address.
 */
export function useCarShare(link: string, say: (text: string) => unknown): PartnerPage {
  const { run: showWay } = useTask(async (address: string) => {
    const destination = destinationIn(address)
    if (!destination) return
    try {
      const from = await locate()
      const to = await pointOf(destination, provinceOf(destination))
      return () => navigate(to, destination, from)
    } catch {
      throw new Refusal('获取位置信息失败', say)
    }
  })
  if (system === 'ios') return { link, linksForApp: [{ pattern: /\/#requestNativeMapList\?address=/, open: showWay }] }

  const partnerPage = reactive<PartnerPage>({ linksForApp: [] })
  const pollTaps = useTapPolling(showWay)
  clientId().then(id => {
    Object.assign(partnerPage, { link, script: tapScript(id) })
    pollTaps(id)
  })
  return partnerPage
}

/** The destination, without the note on free parking that some addresses begin with. */
const destinationIn = (address: string) => decoded(/address=([^&]*)/.exec(address)?.[1] ?? '').replace(parkingNote, '')

/** The province that an address begins with. */
const provinceOf = (address: string) => /^(.*?)省/.exec(address)?.[1]

/** The timestamp makes each tap's address unique, even for the same car. */
const tapScript = (clientId: string) => `
  document.addEventListener('click', ({ target }) => {
    if (!location.href.includes('#/shopDetail') || !target.closest('#app .navigation')) return
    const body = new URLSearchParams({ clientId: '${clientId}', address: location.href + '&tapped=' + Date.now() })
    fetch('${baseUrl}car/CarAddress/setAddress', { method: 'POST', mode: 'no-cors', body })
  })`

/**
 * Polls for taps while the page shows, and calls `onTap` once for each. The first answer is ignored, because it may come from an
 * earlier visit.
 */
function useTapPolling(onTap: (address: string) => unknown) {
  const unmountSignal = useUnmountSignal()
  const inFront = useInFront()
  return async (clientId: string) => {
    let lastAddress: string | undefined
    while (!unmountSignal.aborted) {
      await pause(300)
      if (!inFront() || document.hidden) continue
      const address = await getAddress(clientId, unmountSignal).catch(() => undefined)
      if (address && lastAddress !== undefined && address !== lastAddress) onTap(address)
      lastAddress = address ?? lastAddress
    }
  }
}

/** The address that the last tap has sent: '' if there was no tap, `undefined` if the request failed. */
async function getAddress(clientId: string, signal: AbortSignal) {
  const { status, body } = await askServer(`${baseUrl}car/CarAddress/getAddress`, { fields: { clientId }, signal })
  const { success, data } = body as ApiResponse
  if (status === 200 && success) return textOf(data).replace(/^0$/, '')
}
