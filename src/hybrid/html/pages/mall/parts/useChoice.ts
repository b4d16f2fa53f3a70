import { computed, ref, watch } from 'vue'
import type { Id } from '@/api/records'
import type { ChosenPrice, PriceProperty } from '@/areas/mall/records'
import { useManualLoad, useServer } from '@/composables/requests'

type Value = PriceProperty['list'][number]

/** The chosen value of each property of a product, such as size and colour, and the price of that combination. */
export function useChoice(product_id: Id, choices: () => PriceProperty[]) {
  const { get } = useServer()
  const valueByProperty = ref<Record<string, Value>>({})
  const values = computed(() => choices().flatMap(({ format_id }) => valueByProperty.value[format_id] ?? []))
  const isComplete = computed(() => values.value.length === choices().length)
  const valueIds = computed(() => (isComplete.value ? values.value.map(({ value_id }) => value_id).join() : ''))

  const { record, reload } = useManualLoad(async signal => {
    const value_ids = valueIds.value
    const options = { needs: 'price', signal } as const
    return { value_ids, ...(await get<ChosenPrice>('h5/ShoppingMall/getPrice', { product_id, value_ids }, options)) }
  }, false)
  watch(valueIds, value_ids => value_ids && reload())

  return {
    isComplete,
    valueIds,
    valueTexts: computed(() => values.value.map(({ format_value }) => format_value).join(' ')),
    isChosen: ({ format_id }: PriceProperty, value: Value) => valueByProperty.value[format_id]?.value_id === value.value_id,
    choose: ({ format_id }: PriceProperty, value: Value) =>
      (valueByProperty.value = { ...valueByProperty.value, [format_id]: value }),
    /** `undefined` until the choice is complete and its price has loaded. `reload` tries again after a failure. */
    chosenPrice: computed(() => (record.value?.value_ids === valueIds.value ? record.value : undefined)),
    reload,
  }
}
