/*
 * Lets a resident enter a friend's invitation code once, and counts whom they have invited. The
 * link is the code itself: the guest stores it, and the count looks for residents who hold it.
 */
import { done, signedIn, type Endpoints } from '../../city/frame'
import { heyin } from '../../city/residents'

declare module '../../city/residents' {
  interface Resident {
    /** Number of invited people who aren't among the city's residents. */
    invited: number
  }
}

export const countInvitedBefore = (like: string) => (like === heyin ? 6 : 0)

/**
 * Refusals have the same form as the success below, with `success` and `msg`.
 */
const refusal = (msg: string) => ({ success: false, msg })

export const invitations: Endpoints = {
  'login/front_user/bindUserInvitation': signedIn(['other_invitation'], ({ city, resident, fields }) => {
    const code = fields.other_invitation
    if (resident.codes.other_invitation) return refusal('您已经填写过邀请码')
    if (code === resident.codes.invitation) return refusal('邀请码不能填写自己的哦~')
    if (![...city.residents.values()].some(({ codes }) => codes.invitation === code))
      return refusal('邀请码不存在，请核对后再填写')
    // Stored after all checks, so a wrong code can be corrected, but an accepted one is final.
    resident.codes.other_invitation = code
    return { success: true, msg: '填写成功，谢谢您和朋友一起来' }
  }),
  'my/notify/invitationTime': signedIn([], ({ city, resident }) => {
    // The set counts a resident once, even if the map holds them under several keys.
    const all = [...new Set(city.residents.values())]
    const invitedResidents = all.filter(({ codes }) => codes.other_invitation === resident.codes.invitation)
    return done({ count: resident.invited + invitedResidents.length })
  }),
}
