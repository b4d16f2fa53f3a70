import { system } from '@/platform/app'
import { ask, showAlert, toast } from '@/platform/dialogs'
import { openSettings, requestGrants, type Permission } from '@/platform/system/permissions'

/** Requests the phone's permissions and explains refusals. */

interface Words {
  /** Code of the permission in the menus that the server sends. */
  code?: string
  /** Android's name. If missing, Android needs no permission. */
  name?: string
  /** The name on iOS. If missing, iOS needs no permission. */
  refused?: string
  /** Title of the explanation in the hybrid layer. */
  wish?: string
}

const permissionEnum: Record<Permission, Words> = {
  location: {
    code: '1',
    name: '定位',
    refused: '定位服务未开启，请进入系统[设置]>[隐私]>[定位服务]中打开开关，并允许使用定位服务',
    wish: 'MorvaneAPP想访问你的地理位置',
  },
  phone: { code: '2', name: '拨打电话' },
  camera: {
    code: '3',
    name: '相机',
    refused: '相机权限未开启，请进入系统[设置]>[隐私]开启相机权限',
    wish: 'MorvaneAPP想访问你的相机',
  },
  sms: { code: '4', name: '短信' },
  contacts: { code: '5', name: '通讯录' },
  microphone: {
    code: '6',
    name: '录音',
    refused: '麦克风权限未开启，请进入系统[设置]>[隐私]开启麦克风权限',
    wish: 'MorvaneAPP想访问你的麦克风',
  },
  album: { refused: '相册权限未开启，请进入系统[设置]>[隐私]开启相册权限', wish: 'MorvaneAPP想访问你的相册' },
  notices: {
    refused: '推送服务未开启，请进入系统[设置]>[隐私]中打开开关，并允许使用推送服务',
    wish: 'MorvaneAPP想使用推送',
  },
}

const TITLE = '温馨提示'
const LOCATION_OFF = '手机定位服务未开启,请进入系统[设置]>[隐私]中打开定位服务开关，允许使用定位服务'
const LOCATION_REFUSED = '应用定位权限未开启，请进入系统[设置]>[Morvane]>[位置]中打开开关，允许使用定位服务'

/** In the order of their codes, whatever the order of the list. */
const permissionsOf = (codes: string | string[]) =>
  (Object.keys(permissionEnum) as Permission[]).filter(permission => {
    const { code } = permissionEnum[permission]
    return code && codes.includes(code)
  })

/** Requests the permission if the platform requires it, and explains a refusal. */
export async function checkPermission(...permissions: Permission[]) {
  if (system === 'android') return checkOnAndroid(permissions.filter(permission => permissionEnum[permission].name))
  const first = permissions.find(permission => permissionEnum[permission].refused)
  return !first || checkOnIos(first, permissionEnum[first])
}

/** Requests all permissions of a menu entry. Its page opens even if they are refused. */
export function checkEntryPermissions(codes: string | string[]) {
  const wanted = permissionsOf(codes)
  return checkPermission(...(system === 'android' ? wanted : wanted.filter(permission => permission !== 'microphone')))
}

/** The same for pages of the newer layer, which name permissions by their codes: the first of them alone is asked for. */
export async function checkPagePermission(codes: string | string[]) {
  if (system === 'android') return checkOnAndroid(permissionsOf(codes).slice(0, 1))
  const first = permissionsOf(codes).find(permission => permissionEnum[permission].refused)
  if (!first) return true
  const { refused } = permissionEnum[first]
  return checkOnIos(first, { wish: TITLE, refused: first === 'location' ? LOCATION_REFUSED : refused })
}

/** If several were refused, the last is named, preferably one that was refused for good. */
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

async function checkOnIos(permission: Permission, { refused = '', wish }: Words) {
  const [grant] = await requestGrants(permission)
  if (grant === 'granted') return true
  if (permission === 'location' && grant === 'off') await explain(LOCATION_OFF)
  else if (permission === 'location' && grant === 'restricted') await explain('定位权限被禁止')
  else await offerSettings(refused, { title: wish })
  return false
}

const explain = (text: string) => showAlert(text, { title: TITLE })

/** Explains which permission is missing, and offers to open the phone's settings. */
export async function offerSettings(text: string, { title = TITLE, yes = '立即开启', page = 'app' as 'app' | 'location' } = {}) {
  if ((await ask(text, { title, yes })) && !(await openSettings(page))) toast('请在手机的系统设置中开启')
}
