import { offerSettings } from '@/api/permissions'
import { showAlert } from '@/platform/dialogs'
import { useInFront } from '@/platform/pages'
import { locate, type Point } from '@/platform/places/position'
import { requestGrants } from '@/platform/system/permissions'
import { explainRefusal } from './refusedPermission'

/** Locates the resident. Without a position it returns `undefined`, and explains why if the page is still in front. */
export function useDriverPosition() {
  const inFront = useInFront()
  return async (): Promise<Point | undefined> => {
    const [grant] = await requestGrants('location')
    if (grant === 'granted')
      return locate().catch(() => {
        if (inFront()) showAlert('获取位置信息失败', { title: '温馨提示' })
        return undefined
      })
    if (!inFront()) return
    if (grant === 'off') offerSettings('手机定位服务未开启,请在设置中开启', { yes: '去设置', page: 'location' })
    else explainRefusal(grant, { willAskAgain: '未获取定位权限', needsSettings: '应用定位权限未开启,请在设置中开启' })
  }
}
