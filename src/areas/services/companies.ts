import { Refusal } from '@/api/answers'
import { myAnotherAjax } from '@/api/hybridClient'
import type { ApiResponse } from '@/api/records'
import { tell } from '@/platform/dialogs'
import type { Fields } from '@/platform/network'

/** A company in the city's directory. */
export interface DirectoryCompany {
  id: number | string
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

export const NO_ANSWER = '网络错误，请重新尝试'

/** What this office knows stands beside `success`. It never says why it knows nothing. */
async function askOffice<A>(question: string, method: 'get' | 'post', fields: Fields, say: (text: string) => unknown) {
  const answer = await myAnotherAjax<A & ApiResponse>(`administration/administration/${question}`, method, fields)
  if (!answer?.success) throw new Refusal(NO_ANSWER, say)
  return answer
}

interface Found {
  info?: DirectoryCompany[]
}
const companiesIn = ({ info }: Found) => (Array.isArray(info) ? info.filter(company => company?.name) : [])

export const getRecommended = async () => companiesIn(await askOffice<Found>('company', 'get', {}, tell))

/** While one types; a failure is shown where the companies would stand. */
export const searchCompanies = async (condition: string) => ({
  condition,
  companies: companiesIn(await askOffice<Found>('fuzzyQuery', 'post', { condition }, () => {})),
})

export async function getCompany(id: number | string) {
  const company = await askOffice<CompanyDetail>('companyDetail', 'get', { id }, tell)
  if (!company.name) throw new Refusal(NO_ANSWER, tell)
  return company
}
