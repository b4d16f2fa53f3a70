import { doubtOf } from '@/api/answers'
import { storeChange, type Profile } from '@/api/profile'
import { useServer, useTask } from '@/composables/requests'
import { toast } from '@/platform/dialogs'
import { announce } from '@/platform/events'
import { useView } from '@/platform/views'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'

/** What the pages that change one's own profile have in common. */

export type ProfileChange =
  | { userImg: string }
  | { userName: string }
  | { userText: true }
  | { userTrueName: true }
  | { gender: string }
  | { eMail: string }
  | { city: string }
  | { wallet: true }

declare module '@/platform/events' {
  interface AppEvents {
    /** A change of the profile has been saved, and the store holds it. */
    pageflowrefresh: ProfileChange
  }
}

/** Ends a successful change: the store keeps it, the pages that show it hear of it, and the editor closes. */
export function useChanged(what: string) {
  const { close } = useView()
  return (kept: Partial<Profile>, change: ProfileChange) => {
    storeChange(Object.fromEntries(Object.entries(kept).map(([field, text]) => [`jk_${field}`, text])))
    announce('pageflowrefresh', change)
    return () => {
      toast(`${what}修改成功`)
      close()
    }
  }
}

export const portraitAddress = (path: string) => absolute(path, baseUrl)

type Fields = Partial<Record<'nickname' | 'signature' | 'sex' | 'email' | 'city' | 'address', string>>

/**
 * Saves fields of the profile; refused or failed, the editor stays as it is. `isKept` tells whether the server still has what the
 * store has: after a lost answer nobody knows, and the earlier text can be sent again.
 */
export function useProfileSaving(what: string) {
  const { post } = useServer()
  let isKept = true
  const changed = useChanged(what)
  const saving = useTask(async (fields: Fields, change: ProfileChange) => {
    const path = 'personal/user_profile/updateUserProfile'
    // Who has no portrait of their own gets another with another gender.
    const { headimgurl } = await post<Pick<Profile, 'headimgurl'>>(path, fields, { whole: true }).catch(fault => {
      if (doubtOf(fault)) isKept = false
      throw fault
    })
    return changed(headimgurl ? { ...fields, headimgurl: portraitAddress(headimgurl) } : fields, change)
  }, '保存中...')
  return { ...saving, isKept: () => isKept }
}
