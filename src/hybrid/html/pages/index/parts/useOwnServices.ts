import { ref } from 'vue'
import { accepted, Refusal } from '@/api/answers'
import { ajaxRequest } from '@/api/hybridClient'
import type { ApiResponse } from '@/api/records'
import type { Service } from '@/areas/services/records'
import { useLoaded, useTask } from '@/composables/requests'
import { textOf } from '@/shared/texts'

/** The resident's own list. Changes stay on the page until they are saved. */
export function useOwnServices() {
  const isEdit = ref(false)
  const { record, failed, reload } = useLoaded(async signal => {
    const asked = ajaxRequest<ApiResponse & { list?: Service[] }>('base/home/customApplication', 'get', {}, { signal })
    return (accepted(await asked).list ?? []).filter(service => textOf(service?.id))
  }, false)

  const edit = () => void (isEdit.value = true)
  const isOwn = ({ id }: Service) => !!record.value?.some(service => String(service.id) === String(id))
  const add = (service: Service) => void record.value!.push(service)
  const remove = (place: number) => void record.value!.splice(place, 1)

  const { run: save } = useTask(async () => {
    const app_string = record.value!.map(({ id }) => id).join(',')
    const { success } = await ajaxRequest('base/home/editCustom', 'post', { app_string })
    if (!success) throw new Refusal('保存失败，请稍后重试')
    isEdit.value = false
  })

  return { record, failed, reload, isEdit, edit, isOwn, add, remove, save }
}
