import { computed, ref, watch } from 'vue'
import type { Id } from '@/api/records'
import type { ChosenPrice, PriceProperty } from '@/areas/mall/records'
import { useReading, useServer } from '@/composables/requests'

type Value = PriceProperty['list'][number]

/** The chosen value of each property of a product, and the price of that combination. */
export function useChoice(product_id: Id, properties: () => PriceProperty[]) {
  const { get } = useServer()
  const picked = ref<Record<string, Value>>({})
  const chosen = computed(() => properties().flatMap(({ format_id }) => picked.value[format_id] ?? []))
  const isComplete = computed(() => chosen.value.length === properties().length)
  const ids = computed(() => (isComplete.value ? chosen.value.map(({ value_id }) => value_id).join() : ''))

  const { record, reload } = useReading(async signal => {
    const value_ids = ids.value
    const options = { needs: 'price', signal } as const
    return { value_ids, ...(await get<ChosenPrice>('h5/ShoppingMall/getPrice', { product_id, value_ids }, options)) }
  }, false)
  watch(ids, chosen => chosen && reload())

  return {
    isComplete,
    ids,
    texts: computed(() => chosen.value.map(({ format_value }) => format_value).join(' ')),
    isChosen: ({ format_id }: PriceProperty, value: Value) => picked.value[format_id]?.value_id === value.value_id,
    choose: ({ format_id }: PriceProperty, value: Value) => (picked.value = { ...picked.value, [format_id]: value }),
    /** `undefined` while it loads, or if that has failed; `reload` asks again. */
    priced: computed(() => (record.value?.value_ids === ids.value ? record.value : undefined)),
    reload,
  }
}
