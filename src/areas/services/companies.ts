import type { Id } from '@/api/records'
import { askOffice } from './administration'

/** A company in the city's directory. */
export interface DirectoryCompany {
  id: Id
  name: string
  /** Date of its foundation. */
  time?: string
  legal_person?: string
}

export interface CompanyDetail extends DirectoryCompany {
  duty_number?: string
  money?: string
  address?: string
  tel?: string
  /** Its business, possibly within `<p>` tags. */
  business?: string
  /** Addresses of its website and of its job offers. */
  official?: string
  recruit?: string
}

interface Found {
  info?: DirectoryCompany[]
}
const companiesIn = ({ info }: Found) => (Array.isArray(info) ? info.filter(company => company?.name) : [])

export const getRecommended = async (signal: AbortSignal) => companiesIn(await askOffice<Found>('company', {}, { signal }))

/** Search while typing. Shows no alert on failure, because the list shows it. */
export const searchCompanies = async (condition: string, signal: AbortSignal) =>
  companiesIn(await askOffice<Found>('fuzzyQuery', { condition }, { method: 'post', say: () => {}, signal }))

export const getCompany = (id: Id, signal: AbortSignal) =>
  askOffice<CompanyDetail>('companyDetail', { id }, { needs: 'name', signal })
