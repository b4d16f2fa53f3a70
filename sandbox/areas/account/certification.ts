/*
 * Takes in photos of papers and applications for certification, and gives a resident their own
 * application back. Applying puts the profile under review and stores the application on the
 * resident, where the insurance office also reads name and card number.
 */
import { done, openToGuests, refused, signedIn, type Endpoints } from '../../city/frame'

export const certification: Endpoints = {
  'home/snapshot/setPic': openToGuests(['img', 'type', 'watermark'], ({ city, fields }) => {
    const picture = Buffer.from(fields.img, 'base64')
    // Node's base64 decoder skips what it can't read instead of throwing, so a broken picture
    // shows by its few bytes.
    if (picture.length < 100) return { code: 0, data: '图片无法识别，请换一张' }
    return { code: 1, data: city.keep(picture, 'papers') }
  }),
  'personal/user/setCertification': signedIn(
    ['true_name', 'creadit_card', 'front_pic', 'back_pic', 'main_pic'],
    ({ resident, fields: { true_name, creadit_card, front_pic, back_pic, main_pic } }) => {
      const { profile } = resident
      // Whoever is under review or certified can't replace their application. Any other state may
      // apply.
      if (profile.certification === 0) return refused('您的实名认证正在审核中，请耐心等待')
      if (profile.certification === 1) return refused('您已通过实名认证')
      // 0: the certification is under review. 1: it goes by identity card.
      Object.assign(profile, { certification: 0, certificate_method: 1 })
      resident.application = { true_name, creadit_card, front_pic, back_pic, main_pic, remark: '' }
      return done()
    },
  ),
  'personal/UserProfile/getUserCertificationInfo': signedIn([], ({ resident }) =>
    resident.application ? done(undefined, resident.application) : refused('没有找到您的认证信息'),
  ),
}
