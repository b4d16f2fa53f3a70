import { unansweredText } from '@/api/answers'
import { storeChange, type Profile } from '@/api/profile'
import { useServer, useTask } from '@/composables/requests'
import { toast } from '@/platform/dialogs'
import { announce } from '@/platform/events'
import { useView } from '@/platform/views'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'

/** Shared by the pages that edit the resident's profile. */

/** What has changed. `userText` is the signature, `userTrueName` the certification, `wallet` a new wallet. */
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
    /** A change of the profile has been saved at the server and stored on the phone. */
    pageflowrefresh: ProfileChange
  }
}

/** Finishes a successful change: stores it, announces it to the pages that show it, and closes the editor. */
export function useSavedChange(what: string) {
  const { close } = useView()
  return (fields: Partial<Profile>, change: ProfileChange) => {
    storeChange(Object.fromEntries(Object.entries(fields).map(([field, text]) => [`jk_${field}`, text])))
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
 * Saves fields of the profile. After a refusal or failure the editor stays open, unchanged. After a lost answer the server may have
 * other values than the phone has stored, so editors then accept the stored text as a change, too.
 */
export function useProfileSaving(what: string) {
  const { post } = useServer()
  let answerLost = false
  const finish = useSavedChange(what)
  const saving = useTask(async (fields: Fields, change: ProfileChange) => {
    const path = 'personal/user_profile/updateUserProfile'
    // Default portraits depend on the gender, so the answer may bring another one.
    const { headimgurl } = await post<Pick<Profile, 'headimgurl'>>(path, fields, { whole: true }).catch(fault => {
      if (unansweredText(fault)) answerLost = true
      throw fault
    })
    return finish(headimgurl ? { ...fields, headimgurl: portraitAddress(headimgurl) } : fields, change)
  }, '保存中...')
  return { ...saving, answerLost: () => answerLost }
}
