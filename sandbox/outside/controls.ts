import type { City } from '../city/city'

/**
 * By these a test or a person arranges the city, at /phone/control/ of the outside host:
 *
 * - `newcomer?like=13800000001` makes an account with the data that this one began with, or without `like` an empty one,
 *   signs it in, and answers {username, password, uid, user_token};
 * - `expire?username=` ends the account's sessions and the SMS codes sent to that number;
 * - `version?newer=1&gray=1` offers a newer version and has the city mourn; what is left out is off.
 */
export const controls: Record<string, (city: City, given: URLSearchParams) => object> = {
  newcomer(city, given) {
    const resident = city.moveIn(undefined, given.get('like') ?? undefined)
    return {
      username: resident.profile.username,
      password: resident.password,
      uid: resident.id,
      user_token: city.signIn(resident),
    }
  },
  expire(city, given) {
    const number = given.get('username') ?? ''
    city.endSessions(number)
    city.codes.end(number)
    return {}
  },
  version(city, given) {
    city.newerVersion = given.get('newer') === '1'
    city.mourning = given.get('gray') === '1'
    return {}
  },
}
