import { listOf } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import type { Id } from '@/api/records'
import { askAdministration } from './administration'

/** The guide to administrative procedures ("affairs") at the city's offices. */

/** An entry of the guide: a category of affairs, or an office. */
export interface GuideItem {
  id: Id
  title: string
  /** Only categories have an icon. */
  icon?: string
}

/** A procedure in a list. Its name is in `title` or in `business_name`. */
export interface AffairRef {
  id: Id
  title?: string
  business_name?: string
}

export interface AffairGroup {
  title: string
  info: AffairRef[]
}

/** The guide has three parts, and so have its search results. */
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

/** Details of a procedure. */
export interface Affair {
  business_name: string
  right_code: string
  subject_name: string
  type_name: string
  address: string
  telephone: string
  cost: string
  term: string
  /** HTML. */
  legal_basis: string
  /** HTML. */
  service_conditions: string
  /** HTML. */
  declare_material: string
  /** A picture's path. */
  work_flow: string
}

/** Replaces missing parts by empty lists. */
export const withAllParts = <R>({ person, company, department }: ByPart<R>) => ({
  person: listOf(person),
  company: listOf(company),
  department: listOf(department),
})

export const getGuide = async (signal: AbortSignal) =>
  withAllParts(await askAdministration<ByPart<GuideItem>>('guide', {}, { signal }))

export const getAffair = (id: Id, signal: AbortSignal) =>
  askAdministration<Affair>('detail', { id }, { needs: 'business_name', signal })

/** Loads a category's procedures (`AffairRef`), or an office's procedures in groups (`AffairGroup`). */
export const getAffairs = async <R>(id: Id, signal: AbortSignal) =>
  listOf((await askAdministration<{ data?: R[] }>('guidelist', { id }, { signal })).data)

/** A procedure as a row of a `LinkList`. */
export const linkTo = ({ title, business_name }: AffairRef) => ({ text: title ?? business_name ?? '' })

export const openAffair = ({ id }: AffairRef) =>
  openWindow('executive_housekeeper/main_detail', { extras: { pageId: String(id) } })
