import { computed, onScopeDispose, ref } from 'vue'
import { Refusal } from '@/api/answers'
import { checkPagePermission } from '@/api/permissions'
import { RequestFailure } from '@/api/server'
import type { Person } from '@/areas/care/records'
import { metresBetween, pointOf } from '@/areas/care/rules'
import { showWay } from '@/components/showWay'
import { useLoaded } from '@/composables/requests'
import { onResumed, system } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import { onNetwork, state, type NetworkState } from '@/platform/network'
import { addressOf } from '@/platform/places/maps'
import { locate, type Point } from '@/platform/places/position'

const unknown = (text: string) => new Refusal(`${text}，请确认已开启位置权限`, reason => showAlert(reason, { title: '提示' }))

/** Silences the failure of a position that the worker hasn't asked for. */
const silently = () => Promise.reject(new RequestFailure())

/** The phone's position. Gives `undefined` without the permission, after this has been explained to the worker. */
export async function locateWorker(): Promise<Point | undefined> {
  if (!(await checkPagePermission('1'))) return
  return locate().catch(() => {
    throw unknown(system === 'ios' ? '获取位置失败' : '定位失败')
  })
}

export function useNetworkType() {
  const networkType = ref<NetworkState['type']>()
  const note = ({ type }: NetworkState) => void (networkType.value = type)
  state().then(note)
  onNetwork(note)
  return networkType
}

/**
 * The worker's position, its address, and its distance in metres from `target`, where the elder is served. Locates when the page
 * opens, and again `every` so many ms. Without either parameter the address is needed, so locating fails if the map doesn't answer.
 */
export function useWhereabouts(target?: Point, every?: number) {
  const currentAddress = ref('')
  let asked = true
  const { record, loading, reload } = useLoaded(async signal => {
    const point = await (asked ? locateWorker() : locate().catch(silently))
    if (!point) return
    const named = addressOf(point, signal).then(address => signal.aborted || (currentAddress.value = address))
    if (target || every) named.catch(() => {})
    else
      await named.catch(fault => {
        // Other faults are final: the map has no address there, or the build has no map.
        if (fault.code === 'silent') throw unknown('解析位置失败')
      })
    return { point }
  }, false)

  function relocate() {
    if (loading.value) return
    asked = false
    reload()
    asked = true
  }
  const timer = every && setInterval(relocate, every)
  if (every) onResumed(relocate)
  onScopeDispose(() => clearInterval(timer))

  return {
    currentPoint: computed(() => record.value?.point),
    currentAddress,
    distance: computed(() => (record.value && target ? metresBetween(record.value.point, target) : 0)),
    locating: loading,
    /** Locates again. Gives `undefined` if that fails. */
    async getLocation() {
      const before = record.value
      await reload()
      return record.value === before ? undefined : record.value?.point
    },
  }
}

/** Shows the route to the elder in the phone's map app. */
export async function leadTo({ fwstglxdz, address }: Person, from: Point) {
  const place = pointOf(fwstglxdz)
  if (place) await showWay(place, address ?? '', from)
}
