import { done, driverId, openToGuests, refused, signedIn, type ChargingEndpoints } from '../../city/frame'

/** Sign-in with a code by which the resident grants access to the city account, and whether there is a payment password. */
export const signIn: ChargingEndpoints = {
  'login/empower': openToGuests(['code', 'client_id'], ({ city, fields: { code } }) => {
    const resident = city.grants.get(code)
    if (!resident) return refused('授权码无效或已使用，请重新授权')
    city.grants.delete(code)
    const data = {
      user_id: driverId(resident),
      e_token: city.signInToCharging(resident),
      wallet_pass: !!resident.charging.password,
    }
    return done(data)
  }),
  'user/isPassword': signedIn([], ({ resident }) => done({ is_set_pass: resident.charging.password ? 1 : 0 })),
}
