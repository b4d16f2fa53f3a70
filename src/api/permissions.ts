import { system } from '@/platform/app'
import { ask, showAlert, toast } from '@/platform/dialogs'
import { openSettings, requestGrants, type Permission } from '@/platform/system/permissions'

/** Requests the phone's permissions and explains refusals. */

/** Codes of permissions in the menus that the server sends, in the order in which the app requests them. */
export const PermissionCode = {
  location: '1',
  phone: '2',
  camera: '3',
  sms: '4',
  contacts: '5',
  microphone: '6',
} satisfies Partial<Record<Permission, string>>

interface Texts {
  /** Name in the message on Android. If missing, Android needs no permission. */
  name?: string
  /** Message after a refusal on iOS. If missing, iOS needs no permission. */
  iosMessage?: string
  /** Title of that message. `checkPagePermission` shows another. */
  iosTitle?: string
}

const permissionEnum: Record<Permission, Texts> = {
  location: {
    name: '定位',
    iosMessage: '定位服务未开启，请进入系统[设置]>[隐私]>[定位服务]中打开开关，并允许使用定位服务',
    iosTitle: 'MorvaneAPP想访问你的地理位置',
  },
  phone: { name: '拨打电话' },
  camera: {
    name: '相机',
    iosMessage: '相机权限未开启，请进入系统[设置]>[隐私]开启相机权限',
    iosTitle: 'MorvaneAPP想访问你的相机',
  },
  sms: { name: '短信' },
  contacts: { name: '通讯录' },
  microphone: {
    name: '录音',
    iosMessage: '麦克风权限未开启，请进入系统[设置]>[隐私]开启麦克风权限',
    iosTitle: 'MorvaneAPP想访问你的麦克风',
  },
  album: { iosMessage: '相册权限未开启，请进入系统[设置]>[隐私]开启相册权限', iosTitle: 'MorvaneAPP想访问你的相册' },
  notices: {
    iosMessage: '推送服务未开启，请进入系统[设置]>[隐私]中打开开关，并允许使用推送服务',
    iosTitle: 'MorvaneAPP想使用推送',
  },
}

const TITLE = '温馨提示'
const LOCATION_OFF = '手机定位服务未开启,请进入系统[设置]>[隐私]中打开定位服务开关，允许使用定位服务'
const LOCATION_REFUSED = '应用定位权限未开启，请进入系统[设置]>[Morvane]>[位置]中打开开关，允许使用定位服务'

const permissionsOf = (codes: string | string[]): Permission[] =>
  (Object.keys(PermissionCode) as (keyof typeof PermissionCode)[]).filter(name => codes.includes(PermissionCode[name]))

/** Requests the permissions that the platform requires, on iOS only the first one, and explains a refusal. */
export async function checkPermission(...permissions: Permission[]) {
  if (system === 'android') return checkOnAndroid(permissions.filter(permission => permissionEnum[permission].name))
  const first = permissions.find(permission => permissionEnum[permission].iosMessage)
  return !first || checkOnIos(first, permissionEnum[first])
}

/** For the hybrid layer: requests the permissions of a menu entry. Its page opens even if they are refused. */
export function checkEntryPermissions(codes: string | string[]) {
  const wanted = permissionsOf(codes)
  return checkPermission(...(system === 'android' ? wanted : wanted.filter(permission => permission !== 'microphone')))
}

/** For the newer layer. Takes values of `PermissionCode`, requests only the first permission, and explains a refusal. */
export async function checkPagePermission(codes: string | string[]) {
  if (system === 'android') return checkOnAndroid(permissionsOf(codes).slice(0, 1))
  const first = permissionsOf(codes).find(permission => permissionEnum[permission].iosMessage)
  if (!first) return true
  const iosMessage = first === 'location' ? LOCATION_REFUSED : permissionEnum[first].iosMessage
  return checkOnIos(first, { iosTitle: TITLE, iosMessage })
}

/** If several were refused, the message names the last one, preferably one that was refused for good. */
async function checkOnAndroid(permissions: Permission[]) {
  const grants = await requestGrants(...permissions).catch(() => undefined)
  if (!grants) {
    await explain('系统出错，请重试')
    return false
  }
  const refused = permissions[grants.lastIndexOf('blocked')] ?? permissions[grants.lastIndexOf('denied')]
  if (refused) await offerSettings(`应用${permissionEnum[refused].name}权限未开启,请在设置中开启`)
  return !refused
}

async function checkOnIos(permission: Permission, { iosMessage = '', iosTitle }: Texts) {
  const [grant] = await requestGrants(permission)
  if (grant === 'granted') return true
  if (permission === 'location' && grant === 'off') await explain(LOCATION_OFF)
  else if (permission === 'location' && grant === 'restricted') await explain('定位权限被禁止')
  else await offerSettings(iosMessage, { title: iosTitle })
  return false
}

const explain = (text: string) => showAlert(text, { title: TITLE })

/** Explains which permission is missing, and offers to open the phone's settings. */
export async function offerSettings(text: string, { title = TITLE, yes = '立即开启', page = 'app' as 'app' | 'location' } = {}) {
  if ((await ask(text, { title, yes })) && !(await openSettings(page))) toast('请在手机的系统设置中开启')
}
