import { ref } from 'vue'
import type { Service } from '@/areas/services/records'
import { useManualLoad, useServer, useTask } from '@/composables/requests'
import { toast } from '@/platform/dialogs'
import { textOf } from '@/shared/texts'

/** The resident's own list of services. Changes stay local until they are saved. */
export function useOwnServices() {
  const { get, post } = useServer()
  const isEdit = ref(false)
  const { record, failed, reload } = useManualLoad(async signal => {
    const { list } = await get<{ list?: Service[] }>('base/home/customApplication', {}, { whole: true, signal })
    return (list ?? []).filter(service => textOf(service?.id))
  }, false)

  const isOwn = ({ id }: Service) => !!record.value?.some(service => String(service.id) === String(id))
  const add = (service: Service) => void record.value!.push(service)

  async function save() {
    const app_string = record.value!.map(({ id }) => id).join(',')
    await post('base/home/editCustom', { app_string }, { say: () => toast('保存失败，请稍后重试') })
  }

  const remove = (index: number) => void record.value!.splice(index, 1)
  /** Starts the editing, or saves the changes and ends it. The start reloads the list, because another phone may have changed it. */
  const { run: edit } = useTask(async () => {
    await (isEdit.value ? save() : reload())
    if (failed.value) return
    isEdit.value = !isEdit.value
  })

  return { record, failed, reload, isEdit, edit, isOwn, add, remove }
}
