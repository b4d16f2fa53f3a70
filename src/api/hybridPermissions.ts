import { checkPermission, permissionsOf } from './permissions'
import { system } from '@/platform/app'

export { checkPermission }

/** Asks for what a menu entry's page will want. The page opens whatever the user answers. */
export function checkPagePermission(codes: string | string[]) {
  const wanted = permissionsOf(codes)
  return checkPermission(...(system === 'android' ? wanted : wanted.filter(permission => permission !== 'microphone')))
}
