import { computed, onScopeDispose, ref } from 'vue'
import { Refusal } from '@/api/answers'
import { checkPagePermission, PermissionCode } from '@/api/permissions'
import { RequestFailure } from '@/api/server'
import type { Person } from '@/areas/care/records'
import { metresBetween, pointOf } from '@/areas/care/rules'
import { showWay } from '@/components/showWay'
import { useLoaded } from '@/composables/requests'
import { onResumed, system } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import { onNetwork, networkState, type NetworkState } from '@/platform/network'
import { addressOf } from '@/platform/places/maps'
import { locate, type Point } from '@/platform/places/position'

const positionUnknown = (text: string) =>
  new Refusal(`${text}，请确认已开启位置权限`, reason => showAlert(reason, { title: '提示' }))

/** For the `catch` of a position that the worker hasn't asked for: no message shows. */
const failWithoutMessage = () => Promise.reject(new RequestFailure())

/** The phone's position. Gives `undefined` without the permission, after this has been explained to the worker. */
export async function locateWorker(): Promise<Point | undefined> {
  if (!(await checkPagePermission(PermissionCode.location))) return
  return locate().catch(() => {
    throw positionUnknown(system === 'ios' ? '获取位置失败' : '定位失败')
  })
}

export function useNetworkType() {
  const networkType = ref<NetworkState['type']>()
  const update = ({ type }: NetworkState) => void (networkType.value = type)
  networkState().then(update)
  onNetwork(update)
  return networkType
}

/**
 * The worker's position, its address, and its distance in metres from `target`, where the elder is served. Locates when the page
 * opens, and again each `interval` ms. If neither parameter is given, the page needs the address, so locating fails if the map
 * doesn't answer.
 */
export function useWhereabouts(target?: Point, interval?: number) {
  const currentAddress = ref('')
  /** The worker hasn't asked for the position that is being looked for. */
  let isAutomatic = false
  const { record, loading, reload } = useLoaded(async signal => {
    const point = await (isAutomatic ? locate().catch(failWithoutMessage) : locateWorker())
    if (!point) return
    const geocoding = addressOf(point, signal).then(address => signal.aborted || (currentAddress.value = address))
    if (target || interval) geocoding.catch(() => {})
    else
      await geocoding.catch(fault => {
        // `silent`: the map didn't answer, so a retry may help. Otherwise the map has no address there, or the build has no map.
        if (fault.code === 'silent') throw positionUnknown('解析位置失败')
      })
    return { point }
  }, false)

  function locateAgain() {
    if (loading.value) return
    isAutomatic = true
    reload()
    isAutomatic = false
  }
  const timer = interval && setInterval(locateAgain, interval)
  if (interval) onResumed(locateAgain)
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
export async function showWayToElder({ fwstglxdz, address }: Person, from: Point) {
  const place = pointOf(fwstglxdz)
  if (place) await showWay(place, address ?? '', from)
}
