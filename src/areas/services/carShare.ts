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
import type { Partner } from './partners'

/**
 * The car-share's pages rely on the app for the way to a car. On iOS their button opens an address that contains the place. On
 * Android a script that the app injects sends the page's address to the main server at each tap, and the app polls for it.
 */
export function useCarShare(link: string, say: (text: string) => unknown): Partner {
  const { run: showWay } = useTask(async (address: string) => {
    const place = placeIn(address)
    if (!place) return
    try {
      const from = await locate()
      const to = await pointOf(place, provinceOf(place))
      return () => navigate(to, place, from)
    } catch {
      throw new Refusal('获取位置信息失败', say)
    }
  })
  if (system === 'ios') return { link, ownLinks: [{ pattern: /\/#requestNativeMapList\?address=/, open: showWay }] }

  const partner = reactive<Partner>({ ownLinks: [] })
  const hearTaps = useTaps(showWay)
  clientId().then(id => {
    Object.assign(partner, { link, script: tapScript(id) })
    hearTaps(id)
  })
  return partner
}

const placeIn = (address: string) => decoded(/address=([^&]*)/.exec(address)?.[1] ?? '').replace(parkingNote, '')

/** Narrows the search for the place. */
const provinceOf = (place: string) => /^(.*?)省/.exec(place)?.[1]

/** The timestamp makes each tap's address unique, even for the same car. */
const tapScript = (clientId: string) => `
  document.addEventListener('click', ({ target }) => {
    if (!location.href.includes('#/shopDetail') || !target.closest('#app .navigation')) return
    const body = new URLSearchParams({ clientId: '${clientId}', address: location.href + '&tapped=' + Date.now() })
    fetch('${baseUrl}car/CarAddress/setAddress', { method: 'POST', mode: 'no-cors', body })
  })`

/** Polls for taps while the page shows, and reports each once. The first answer may be left from an earlier visit and is ignored. */
function useTaps(tapped: (address: string) => unknown) {
  const ending = useUnmountSignal()
  const inFront = useInFront()
  return async (clientId: string) => {
    let last: string | undefined
    while (!ending.aborted) {
      await pause(300)
      if (!inFront() || document.hidden) continue
      const address = await getAddress(clientId, ending).catch(() => undefined)
      if (address && last !== undefined && address !== last) tapped(address)
      last = address ?? last
    }
  }
}

/** '' if there was no tap; `undefined` if the request failed. */
async function getAddress(clientId: string, signal: AbortSignal) {
  const { status, body } = await askServer(`${baseUrl}car/CarAddress/getAddress`, { fields: { clientId }, signal })
  const { success, data } = body as ApiResponse
  if (status === 200 && success) return textOf(data).replace(/^0$/, '')
}
