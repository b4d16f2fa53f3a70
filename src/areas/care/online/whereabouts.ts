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

/** A position that nobody has asked for fails without a message. */
const unheard = () => Promise.reject(new RequestFailure())

/** Where the phone is. Nothing without the permission; the refusal has been explained then. */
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
 * Where the worker is, and how many metres from where the elder is served. The first fix is on its way when the page opens.
 * Without such a place no fix counts while the map doesn't answer, unless fixes come by themselves, `every` so many ms.
 */
export function useWhereabouts(target?: Point, every?: number) {
  const currentAddress = ref('')
  let asked = true
  const { record, loading, reload } = useLoaded(async signal => {
    const point = await (asked ? locateWorker() : locate().catch(unheard))
    if (!point) return
    const named = addressOf(point, signal).then(address => signal.aborted || (currentAddress.value = address))
    if (target || every) named.catch(() => {})
    else
      await named.catch(fault => {
        // The map has no address there, or the build has no map: another try wouldn't help.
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
    /** A new fix; nothing where that failed. */
    async getLocation() {
      const before = record.value
      await reload()
      return record.value === before ? undefined : record.value?.point
    },
  }
}

/** Shows the way to where the elder is served, in the phone's map app. */
export async function leadTo({ fwstglxdz, address }: Person, from: Point) {
  const place = pointOf(fwstglxdz)
  if (place) await showWay(place, address ?? '', from)
}
