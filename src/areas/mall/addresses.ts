import { ref } from 'vue'
import { listOf } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import { hybrid } from '@/api/requests'
import { useManualLoad, useServer } from '@/composables/requests'
import { fire, onEvent } from '@/platform/events'
import { FROM_ORDER, FROM_PRODUCT, type DeliveryAddress } from './records'

type Id = DeliveryAddress['id']

/** Pages that let the buyer pick an address, by the `source` that they open the address book with. */
export const pickingPages: Record<string, string> = {
  [FROM_PRODUCT]: 'mall/good_detail',
  [FROM_ORDER]: 'mall/confirm_order',
}

/** Reloads all pages that show an address. Call this after a change, whose answer may come when its form has closed. */
export function renewAddresses() {
  fire('mall_address/index', 'refresh')
  for (const page of Object.values(pickingPages)) fire(page, 'refreshAddress')
}

export async function askAddresses(signal?: AbortSignal) {
  const options = { needs: true, signal } as const
  return listOf((await hybrid.get<{ list?: DeliveryAddress[] }>('h5/Address/getList', {}, options)).list)
}

export const openAddresses = (source: typeof FROM_PRODUCT | typeof FROM_ORDER) =>
  openWindow('mall_address/index', { extras: { source } })

export const regionOf = ({ province_name, city_name, district_name }: DeliveryAddress) =>
  [province_name, city_name, district_name].join('')

/** `setDefault` comes last: the old default address stays until the new one is saved. */
export async function changeAddress(id: Id, fields: Pick<DeliveryAddress, 'is_default'>) {
  await hybrid.post('h5/Address/edit', { id, ...fields }, { instead: '地址保存失败' })
  if (fields.is_default) await hybrid.get('h5/Address/setDefault', { id })
}

/**
 * The delivery address: the picked one, else the default one, else the first of the address book. `undefined` while it loads, `null`
 * if there is none. It loads at `reload()`, and again after a visit to the address book.
 */
export function useAddress(initialId?: Id) {
  const { get } = useServer()
  const pickedId = ref(initialId)

  async function ask(id: Id | undefined, signal: AbortSignal) {
    const address = await get<DeliveryAddress>('h5/Address/detail', id ? { id } : {}, { signal })
    return address?.id ? address : null
  }

  const { record: address, ...reading } = useManualLoad(async signal => {
    const picked = pickedId.value && (await ask(pickedId.value, signal))
    return picked || (await ask(undefined, signal)) || ((await askAddresses(signal))[0] ?? null)
  }, false)

  onEvent('refreshAddress', choice => {
    pickedId.value = choice?.addressId ?? pickedId.value
    address.value = undefined
    reading.reload()
  })
  return { pickedId, address, ...reading }
}
