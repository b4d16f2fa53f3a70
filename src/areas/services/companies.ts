import type { Id } from '@/api/records'
import { askOffice } from './administration'

/** A company in the city's directory. */
export interface DirectoryCompany {
  id: Id
  name: string
  /** Since when it exists. */
  time?: string
  legal_person?: string
}

export interface CompanyDetail extends DirectoryCompany {
  duty_number?: string
  money?: string
  address?: string
  tel?: string
  /** What it does; may come in a paragraph's tags. */
  business?: string
  /** Addresses of its website and of the page where it looks for people. */
  official?: string
  recruit?: string
}

interface Found {
  info?: DirectoryCompany[]
}
const companiesIn = ({ info }: Found) => (Array.isArray(info) ? info.filter(company => company?.name) : [])

export const getRecommended = async (signal: AbortSignal) => companiesIn(await askOffice<Found>('company', {}, { signal }))

/** While one types; a failure is shown where the companies would stand. */
export const searchCompanies = async (condition: string, signal: AbortSignal) =>
  companiesIn(await askOffice<Found>('fuzzyQuery', { condition }, { method: 'post', say: () => {}, signal }))

export const getCompany = (id: Id, signal: AbortSignal) =>
  askOffice<CompanyDetail>('companyDetail', { id }, { needs: 'name', signal })
