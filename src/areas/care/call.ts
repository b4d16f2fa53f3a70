import { checkPagePermission, PermissionCode } from '@/api/permissions'
import { dialNumber } from '@/components/callNumber'
import { system } from '@/platform/app'
import { ask } from '@/platform/dialogs'

/** Dials the number once the worker has confirmed it. iOS asks for that by itself. */
export async function call(number: string) {
  const agreed = system === 'ios' || (await ask(`确定拨打电话：${number}`, { title: '温馨提示' }))
  if (agreed && (await checkPagePermission(PermissionCode.phone))) dialNumber(number)
}
