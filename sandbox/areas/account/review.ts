import type { Control } from '../../city/areas'
import { decideSignups } from '../culture/signups'
import { decidePosts } from '../forum/posts'
import { decideExchanges } from '../points/shop'
import { decidePapers } from '../vehicles'
import { bindPhone } from './phones'

/** Decides what `username` has under review: certification, a new phone number, vehicle papers, sign-ups, posts and goods for points. A `reason` refuses it. */
export const review: Control = ({ city, fields: { username, reason } }) => {
  const resident = city.residents.get(username)
  if (!resident) return
  const { profile, application, phoneChange } = resident
  decideSignups(resident, reason)
  decideExchanges(resident, reason)
  decidePapers(resident, reason)
  decidePosts(resident, reason)
  if (profile.certification === 0) {
    profile.certification = reason ? 2 : 1
    Object.assign(application ?? {}, { remark: reason ?? '' })
  }
  if (phoneChange?.status === 0) {
    Object.assign(phoneChange, { status: reason ? -1 : 1, reason: reason ?? '' })
    if (!reason) bindPhone(city, resident, phoneChange.new_mobile)
  }
}
