import type { Id } from '@/api/records'
import { handleImgUrl } from '@/components/pictures'
import { share, thumbnailOf } from '@/components/share'
import { withIndicator } from '@/platform/dialogs'
import { baseUrl } from '@/settings'

const sharePage = (name: string, query: string) => `${baseUrl}static/h5/page/group_activity/${name}_share.html?${query}`

/** Where friends find an offer of group buying. */
export const activityLink = (activityId: Id) => sharePage('activity_index', `activityId=${activityId}`)
/** Where friends join a team. */
export const teamLink = (activityId: Id, teamId: Id) => sharePage('activity_team', `activityId=${activityId}&teamId=${teamId}`)

export interface Invitation {
  title: string
  content?: string
  /** URL, or path at the server for pictures. */
  picture?: string
  link: string
}

export async function inviteFriends({ title, content = title, picture, link }: Invitation) {
  const address = handleImgUrl(picture, 'pictures')
  const thumbnail = address && (await withIndicator(thumbnailOf(address)))
  await share({ title, text: content, link, picture: thumbnail }, 'friends')
}
