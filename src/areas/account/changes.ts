import type { ApiResponse } from '@/api/records'
import type { Profile } from './records'
import { refused, useTask } from '@/components/requests'
import { toast } from '@/platform/dialogs'
import { fire } from '@/platform/events'
import { write } from '@/platform/storage'
import { useView } from '@/platform/views'
import { absolute } from '@/shared/addresses'
import { _baseUrl, ajaxRequest } from '@/api/getApiToken'

/** What the pages that change one's own profile have in common. */

export type ProfileChange =
  | { userImg: string }
  | { userName: string }
  | { userText: true }
  | { userTrueName: true }
  | { gender: string }
  | { eMail: string }
  | { city: string }

declare module '@/platform/events' {
  interface AppEvents {
    /** A change of the profile has been saved, and the store holds it. */
    pageflowrefresh: ProfileChange
  }
}

/** Ends a successful change: the store keeps it, the pages beneath show it, the editor closes. */
export function useChanged(what: string) {
  const { close } = useView()
  return (kept: Partial<Profile>, change: ProfileChange) => {
    for (const [field, text] of Object.entries(kept)) write(`jk_${field}`, String(text))
    fire('my/user', 'pageflowrefresh', change)
    fire('my/my', 'pageflowrefresh', change)
    toast(`${what}修改成功`)
    close()
  }
}

export const portraitAddress = (path: string) => absolute(path, _baseUrl)

type Fields = Partial<Record<'nickname' | 'signature' | 'sex' | 'email' | 'city' | 'address', string>>

/** Saves fields of the profile; refused or failed, the editor stays as it is. */
export function useProfileSaving(what: string) {
  const changed = useChanged(what)
  return useTask(async (fields: Fields, change: ProfileChange) => {
    const answer = await ajaxRequest<ApiResponse & Pick<Profile, 'headimgurl'>>(
      'personal/user_profile/updateUserProfile',
      'post',
      fields,
    )
    if (!answer) return
    if (!answer.success) return refused(answer)
    // Who has no portrait of their own gets another with another gender.
    const { headimgurl } = answer
    changed(headimgurl ? { ...fields, headimgurl: portraitAddress(headimgurl) } : fields, change)
  }, '保存中...')
}
