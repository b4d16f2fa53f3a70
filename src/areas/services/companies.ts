import type { Id } from '@/api/records'
import { askAdministration } from './administration'

/** A company in the city's directory. */
export interface DirectoryCompany {
  id: Id
  name: string
  /** Founding date. */
  time?: string
  legal_person?: string
}

export interface CompanyDetail extends DirectoryCompany {
  /** Tax number. */
  duty_number?: string
  /** Registered capital. */
  money?: string
  address?: string
  tel?: string
  /** What the company does, possibly within `<p>` tags. */
  business?: string
  /** Address of the company's website. */
  official?: string
  /** Address of the company's job offers. */
  recruit?: string
}

interface CompanyList {
  info?: DirectoryCompany[]
}
const companiesIn = ({ info }: CompanyList) => (Array.isArray(info) ? info.filter(company => company?.name) : [])

export const getRecommendedCompanies = async (signal: AbortSignal) =>
  companiesIn(await askAdministration<CompanyList>('company', {}, { signal }))

/** Searches while the user types. A failure causes no alert, because the list of results shows it. */
export const searchCompanies = async (condition: string, signal: AbortSignal) =>
  companiesIn(await askAdministration<CompanyList>('fuzzyQuery', { condition }, { method: 'post', say: () => {}, signal }))

export const getCompany = (id: Id, signal: AbortSignal) =>
  askAdministration<CompanyDetail>('companyDetail', { id }, { needs: 'name', signal })
