/*
 * Lets signed-in residents read and edit their own profile, portrait and password. The handlers
 * work directly on the `Resident` that `signedIn` passes in, so an edit shows in the next
 * `getselfprofile`. Checks come before the writes, so a refused request changes nothing.
 */
import type { Profile, SelfProfile } from '@/api/profile'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'

/**
 * Limits `updateUserProfile` to these fields: a request that also sends `score` or `certification`
 * leaves those as they are.
 */
const editable = ['nickname', 'signature', 'sex', 'email', 'city', 'address'] as const satisfies (keyof Profile)[]
const forbiddenWords = /赌博|傻瓜|笨蛋/

export const profile: Endpoints = {
  // `proof` is a certification by bank card or face check, `application` one by identity card.
  'personal/user_profile/getselfprofile': signedIn([], ({ resident }): SelfProfile => ({
    ...done(),
    certification: resident.profile.certification,
    is_zhyl_attendant: resident.careWorker ? 1 : 0,
    grid_administrators_id: resident.gridAdministrator,
    data: { ...resident.profile, real_name: resident.proof?.name ?? resident.application?.true_name },
  })),
  'personal/user_profile/updateUserProfile': signedIn([], ({ resident, fields }) => {
    if (forbiddenWords.test(fields.nickname ?? '')) return refused('昵称含有敏感词', 20024)
    // A field that wasn't sent is skipped, but an empty string is written and so clears the old
    // value.
    for (const name of editable) if (fields[name] !== undefined) resident.profile[name] = fields[name]
    return done(undefined, { headimgurl: resident.profile.headimgurl })
  }),
  'personal/user_profile/updateUserHeadimgurl': signedIn(['headimg'], ({ city, resident, fields }) => {
    // Node skips characters that aren't base64 instead of throwing, so a bad upload shows up as
    // too few bytes.
    const picture = Buffer.from(fields.headimg, 'base64')
    if (picture.length < 100) return refused('图片无法识别，请换一张')
    const path = city.keep(picture, 'portraits')
    resident.profile.headimgurl = `/${path}`
    return done(undefined, { path })
  }),
  'personal/user/changePassword': signedIn(['password', 'new_password'], ({ resident, fields }) => {
    if (fields.password !== resident.password) return refused('原始密码错误')
    // Spaces at the ends don't count towards the 6, but an accepted password is stored with them.
    if (fields.new_password.trim().length < 6) return refused('新的密码不能少于6位')
    resident.password = fields.new_password
    return done()
  }),
  // The numbers of the linked accounts (water, gas, housing fund), and the invitation codes.
  'home/water/info_new': signedIn([], ({ resident }) => ({ code: 0, data: resident.codes })),
}
