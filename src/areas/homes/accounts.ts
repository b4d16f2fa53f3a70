import { listOf, unlessDone } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import type { ApiResponse } from '@/api/records'
import { hybrid } from '@/api/requests'
import { useTask } from '@/composables/requests'
import { toast } from '@/platform/dialogs'
import { fire } from '@/platform/events'
import { find, useView } from '@/platform/views'
import { textOf } from '@/shared/texts'
import type { BoundAccount } from './records'
import type { Supply } from './supplies'

export async function accountsOf({ type }: Supply, signal?: AbortSignal) {
  const fields = { type, page: 1, pageSize: 50 }
  return listOf(await hybrid.get<BoundAccount[]>('my/number/getCode', fields, { signal }))
}

/** Message for a refused request, such as "绑定失败：该户号已绑定". */
export const failureText =
  (what: string) =>
  ({ error_msg }: ApiResponse) =>
    [`${what}失败`, textOf(error_msg)].filter(Boolean).join('：')

/** Saves a new customer number, or with an `id` changes one. Then opens the list and closes the form. */
export function useSaving(supply: Supply) {
  const { close } = useView()
  return useTask(async (account: Omit<BoundAccount, 'id'> & Partial<BoundAccount>) => {
    const [action, what] = account.id === undefined ? ['bind', '绑定'] : ['edit', '修改']
    const isSaved = async () =>
      (await accountsOf(supply)).some(
        ({ id, code, group }) =>
          (account.id === undefined || id == account.id) && code == account.code && group === account.group,
      )
    const fields = account.id === undefined ? { ...account, type: supply.type } : account
    await hybrid
      .get(`my/number/${action}`, { ...fields }, { instead: failureText(what) })
      .catch(unlessDone(isSaved))
      // The number may have been saved although the answer was lost.
      .finally(() => fire(supply.list.page, 'refreshList'))
    return async () => {
      toast(`${what}成功`)
      if (!find(supply.list.page)) await openWindow(supply.list.page)
      close()
    }
  })
}
