import { listOf } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import type { Id } from '@/api/records'
import { askOffice } from './administration'

/** The guide to administrative procedures ("affairs") at the city's offices. */

/** An entry of the guide: a category of affairs, or an office. */
export interface GuideItem {
  id: Id
  title: string
  /** Only categories have one. */
  icon?: string
}

/** An affair in a list. Its name is in `title` or in `business_name`. */
export interface AffairRef {
  id: Id
  title?: string
  business_name?: string
}

export interface AffairGroup {
  title: string
  info: AffairRef[]
}

/** Both the guide and its search results come in these three parts. */
export interface ByPart<R> {
  person?: R[]
  company?: R[]
  department?: R[]
}

export const parts = [
  { value: 'person', text: '个人办事' },
  { value: 'company', text: '企业办事' },
  { value: 'department', text: '服务部门' },
] as const

export interface Affair {
  business_name: string
  right_code: string
  subject_name: string
  type_name: string
  address: string
  telephone: string
  cost: string
  term: string
  /** Markup. */
  legal_basis: string
  /** Markup. */
  service_conditions: string
  /** Markup. */
  declare_material: string
  /** A picture's path. */
  work_flow: string
}

/** Replaces missing parts by empty lists. */
export const inParts = <R>({ person, company, department }: ByPart<R>) => ({
  person: listOf(person),
  company: listOf(company),
  department: listOf(department),
})

export const getGuide = async (signal: AbortSignal) => inParts(await askOffice<ByPart<GuideItem>>('guide', {}, { signal }))

export const getAffair = (id: Id, signal: AbortSignal) => askOffice<Affair>('detail', { id }, { needs: 'business_name', signal })

export const getAffairs = async <R>(id: Id, signal: AbortSignal) =>
  listOf((await askOffice<{ data?: R[] }>('guidelist', { id }, { signal })).data)

export const linkTo = ({ title, business_name }: AffairRef) => ({ text: title ?? business_name ?? '' })

export const openAffair = ({ id }: AffairRef) =>
  openWindow('executive_housekeeper/main_detail', { extras: { pageId: String(id) } })
