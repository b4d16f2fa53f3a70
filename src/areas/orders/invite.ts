import { handleImgUrl } from '@/components/pictures'
import { share, thumbnailOf } from '@/components/share'
import { during } from '@/platform/dialogs'
import { baseUrl } from '@/settings'

type Id = number | string

/** Where friends join a team. */
export const teamLink = (activityId: Id, teamId: Id) =>
  `${baseUrl}static/h5/page/group_activity/activity_team_share.html?activityId=${activityId}&teamId=${teamId}`

/** "邀请好友拼团". */
export async function inviteFriends(team: { activityId: Id; teamId: Id; title: string; content?: string; picture?: string }) {
  const { activityId, teamId, title, content = title } = team
  const address = handleImgUrl(team.picture, 'pictures')
  const picture = address && (await during(thumbnailOf(address)))
  await share({ title, text: content, link: teamLink(activityId, teamId), picture }, 'friends')
}
